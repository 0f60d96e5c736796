import { join } from "node:path";
import { createServer } from "vite";
import { build } from "../build";
import { Failure, runTask } from "../failure";
import { openEditorWindow } from "../open-window";
import { ROOT_FOLDER } from "../root-folder";

/** Vite's server reloads the page when its files change. Changes to the host and the bridge need a restart. */
await runTask(async () => {
  await build(["desktop runtime", "editor host", "editor bridge", "game runtime"]);
  const server = await createServer({ configFile: join(ROOT_FOLDER, "apps/editor/vite.page.config.ts") });
  await server.listen();
  const address = server.resolvedUrls?.local[0];
  if (!address) throw new Failure("The development server has no address.");
  process.exitCode = await openEditorWindow({ HALVANE_PAGE_URL: address });
  await server.close();
});

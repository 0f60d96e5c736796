import { build } from "../build";
import { runTask } from "../failure";
import { openEditorWindow } from "../open-window";

await runTask(async () => {
  await build();
  process.exitCode = await openEditorWindow();
});

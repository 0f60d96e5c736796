import { build } from "../build";
import { runTask } from "../failure";
import { prepareRuntimeRelease } from "../runtime-release";

await runTask(async () => {
  await build();
  await prepareRuntimeRelease();
});

import { runBenches } from "../../bench/bench";
import { build } from "../build";
import { prepareDesktopRuntime } from "../desktop-runtime";
import { runTask } from "../failure";

await runTask(async () => {
  await build();
  await prepareDesktopRuntime();
  await runBenches(process.argv[3]);
});

import { runBenches } from "../../bench/bench";
import { ensureBrowser } from "../browser";
import { build } from "../build";
import { runTask } from "../failure";

await runTask(async () => {
  await build();
  ensureBrowser();
  await runBenches(process.argv[3]);
});

import { build } from "../build";
import { runTask } from "../failure";

await runTask(build);

import { build } from "../build";
import { runTask } from "../failure";
import { isEditorOpen } from "../one-at-a-time.mjs";
import { openEditorWindow } from "../open-window";

await runTask(async () => {
  if (!(await isEditorOpen())) await build();
  process.exitCode = await openEditorWindow();
});

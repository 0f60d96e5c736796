/*
 * Checks what `showItemInFolder` passes to Windows Explorer, with a faked platform and a mocked
 * `runProgram`, so that no program starts.
 */
import { afterEach, expect, it, vi } from "vitest";
import { runProgram } from "./run-program";
import { shell } from "./shell";

vi.mock("./run-program", () => ({ runProgram: vi.fn(async () => ({ code: 0, output: "" })) }));

afterEach(() => vi.restoreAllMocks());

it("adds no arguments to Windows Explorer if a path contains a quote", () => {
  vi.spyOn(process, "platform", "get").mockReturnValue("win32");
  vi.spyOn(process.stderr, "write").mockReturnValue(true);
  shell.showItemInFolder(String.raw`C:\game\assets\hero.png",/root,"C:\evil`);
  // No waiting is needed, because `reveal` runs synchronously up to its `runProgram` call or the
  // error before it.
  expect(runProgram).not.toHaveBeenCalled();
  shell.showItemInFolder(String.raw`C:\game\assets\hero.png`);
  expect(runProgram).toHaveBeenCalledWith("explorer.exe", [String.raw`/select,"C:\game\assets\hero.png"`]);
});

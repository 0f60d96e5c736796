import { expect, test } from "vitest";
import { failureMessage } from "./failure-message";

test.each([
  [
    new Error("Error invoking remote method 'project:save': HalvError: No project is open."),
    "No project is open.",
  ],
  [
    new Error("Error invoking remote method 'assets:import': RangeError [ERR_FS_FILE_TOO_LARGE]: Too long."),
    "Too long.",
  ],
  [new Error("Error: as the author typed it"), "Error: as the author typed it"],
  ["plain text", "plain text"],
  [new Error(""), "Nothing was saved."],
])('shows "%s" as "%s"', (failure, text) => {
  expect(failureMessage(failure, "Nothing was saved.")).toBe(text);
});

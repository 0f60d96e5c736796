import { expect, it } from "vitest";
import { flattenCommands } from "./command-rows";
import { commandStarts, cursorAt, cursorRow, stepFrom } from "./list-cursor";

const rows = flattenCommands([
  { type: "stopBgm" },
  { type: "loop", maximumIterations: 1, commands: [{ type: "breakLoop" }, { type: "exitEvent" }] },
  { type: "saveBgm" },
]);
const starts = commandStarts(rows);

it("goes through nested commands and over markers, and stops at both ends", () => {
  const way = [0];
  for (let steps = 0; steps < 5; steps += 1) way.push(stepFrom(way.at(-1)!, 1, rows));
  expect(way).toEqual([0, 1, 2, 3, 5, 5]);
  expect(stepFrom(5, -Infinity, rows)).toBe(0);
});

it("stays with its command when the list changes, and in the list when that is gone", () => {
  const inLoop = cursorAt(3, starts);
  expect(cursorRow(inLoop, starts, rows.length)).toBe(3);
  const shorter = flattenCommands([{ type: "stopBgm" }, { type: "saveBgm" }]);
  expect(cursorRow(inLoop, commandStarts(shorter), shorter.length)).toBe(1);
  expect(cursorRow(cursorAt(5, starts), [0, 1], 2)).toBe(1);
  expect(cursorRow(inLoop, [], 0)).toBe(0);
});

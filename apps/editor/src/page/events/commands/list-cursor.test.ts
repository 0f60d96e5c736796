import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { continueIdentity } from "./command-identity";
import { flattenCommands } from "./command-rows";
import { commandStarts, cursorAt, cursorRow, followCommand, stepFrom } from "./list-cursor";

const rows = flattenCommands([
  { type: "stopBgm" },
  { type: "loop", maximumIterations: 1, commands: [{ type: "breakLoop" }, { type: "exitEvent" }] },
  { type: "saveBgm" },
]);
const starts = commandStarts(rows);

it("moves the cursor through nested commands, skips markers and stops at both ends", () => {
  const way = [0];
  for (let steps = 0; steps < 5; steps += 1) way.push(stepFrom(way.at(-1)!, 1, rows));
  expect(way).toEqual([0, 1, 2, 3, 5, 5]);
  expect(stepFrom(5, -Infinity, rows)).toBe(0);
});

it("moves the cursor with its command, or to the next one when the command is deleted", () => {
  const [a, b, c, d, written] = Array.from({ length: 5 }, (): EventCommand => ({ type: "exitEvent" }));
  const commands = [a!, b!, c!, d!];
  const cursor = { index: 2, offset: 0, command: c!, commands };
  const placeIn = (...list: EventCommand[]) => followCommand(cursor, list).index;
  expect(placeIn(c!, a!, b!, d!)).toBe(0);
  expect(placeIn(c!, d!)).toBe(0);
  expect(placeIn(a!, d!)).toBe(1);
  expect(placeIn(d!)).toBe(0);
  continueIdentity(c!, written!);
  expect(placeIn(b!, d!, written!)).toBe(2);
});

it("keeps the cursor within the rows of its command and the list", () => {
  const inLoop = cursorAt(3, starts);
  expect(cursorRow(inLoop, starts, rows.length)).toBe(3);
  const shorter = flattenCommands([{ type: "stopBgm" }, { type: "saveBgm" }]);
  expect(cursorRow(inLoop, commandStarts(shorter), shorter.length)).toBe(1);
  expect(cursorRow(cursorAt(5, starts), [0, 1], 2)).toBe(1);
  expect(cursorRow(inLoop, [], 0)).toBe(0);
});

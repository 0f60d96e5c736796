import { NEW_DIALOGUE } from "@halvane/shared/events/placeholder-message";
import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { commandEdits } from "./command-edits";

const says = (text: string): EventCommand => ({ type: "showText", speaker: "", text });
const placed = says(NEW_DIALOGUE);

it.each<[before: EventCommand[], index: number, after: string]>([
  [[placed], 1, "added"],
  [[placed], 0, "added"],
  [[placed, says("Hello")], 2, "Hello added"],
  [[says("Hello"), placed, says("Bye")], 1, "Hello added Bye"],
  [[{ ...placed, speaker: "Aya" } as EventCommand], 1, "New dialogue added"],
])("replaces a placeholder message with the first command: %j", (before, index, after) => {
  const commands = [...before];
  const edits = commandEdits("command", (_label, change) => change(commands));
  edits.add(index, says("added"));
  expect(commands.map((command) => command.type === "showText" && command.text).join(" ")).toBe(after);
});

it("removes a new door's self switch when a transfer is added, but not when other commands are", () => {
  const opens: EventCommand = { type: "setSelfSwitch", key: "A", value: true };
  const leads: EventCommand = { type: "transferPlayer", mapId: "cellar", x: 1, y: 1 };
  const after = (commands: EventCommand[], added: EventCommand) => {
    commandEdits("command", (_label, change) => change(commands)).add(commands.length, added);
    return commands;
  };
  expect(after([opens], leads)).toEqual([leads]);
  expect(after([opens], says("Creak"))).toEqual([opens, says("Creak")]);
  expect(after([opens, says("Creak")], leads)).toEqual([says("Creak"), leads]);
  expect(after([says("Once"), opens], leads)).toEqual([says("Once"), opens, leads]);
});

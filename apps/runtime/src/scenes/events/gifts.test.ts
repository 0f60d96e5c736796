import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it, vi } from "vitest";
import { starter, startField } from "../../fixtures/event-field";

const HERB = starter.database.items.find(({ id }) => id === "item-herb")!.name;
const give = (amount: number): EventCommand => ({ type: "giveItem", itemId: "item-herb", amount });
const text: EventCommand = { type: "showText", speaker: "", text: "Herbs!" } as EventCommand;

it.each<[what: string, commands: EventCommand[], notices: string[]]>([
  ["a silent chest", [give(1), give(3)], [`Received ${HERB}.`, `Received 3 × ${HERB}.`]],
  ["a chest whose author tells of it himself", [text, give(1)], []],
])("the game tells what is in %s", async (_what, commands, notices) => {
  const { scene, debug } = await startField({});
  vi.spyOn(scene.ui, "showText").mockResolvedValue(undefined);
  const showToast = vi.spyOn(scene.ui, "showToast");
  await debug.runCommands(commands);
  expect(showToast.mock.calls.map(([notice]) => notice)).toEqual(notices);
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { commandLists, nameLookup } from "./command-records";
import { describeCommand } from "./describe-command";
import { describeInside } from "./describe-inside";

const leader = { kind: "leader" } as const;

it.each<[EventCommand, string]>([
  [{ type: "showText", speaker: "Maro", text: "Hi" }, "Maro: Hi"],
  [{ type: "setTimeOfDay", time: 0.9999, durationMs: 0 }, "Time of day: 00:00"],
  [{ type: "setTimeOfDay", time: 0.255, durationMs: 0 }, "Time of day: 06:07"],
  [{ type: "playSound", assetId: "a", volume: 0.125 }, "a at 13%"],
  [{ type: "changeGold", operation: "subtract", amount: 30 }, "Gold -30"],
  [{ type: "changeGold", operation: "set", amount: 30 }, "Gold = 30"],
  [
    { type: "changeStats", target: leader, stat: "attack", operation: "add", amount: -2 },
    "The leader attack +-2",
  ],
  [{ type: "saveGame", slot: 0 }, "Save to slot 1"],
  [{ type: "openShop", title: "Market", itemIds: ["a"] }, "Market (1 items)"],
  [{ type: "eraseEvent" }, "Erase this event"],
  [{ type: "setCameraTarget", target: { kind: "event", eventId: "e" } }, "Camera follows e"],
  [{ type: "setCameraTarget", target: { kind: "this-event" } }, "Camera follows this event"],
  [
    {
      type: "setMoveRoute",
      target: { kind: "player" },
      steps: [{ type: "walking", enabled: true }],
      repeat: true,
      skipIfBlocked: true,
      waitForCompletion: false,
    },
    "The player · 1 step · repeating",
  ],
  [
    { type: "changeMapTile", layerId: "l", x: 1, y: 2, tileId: -1, collides: false },
    "Tile (1, 2) on l = -1 · walkable",
  ],
  [{ type: "addActor", actorId: "a" }, "Add a to the party"],
  [{ type: "addActor", actorId: "a", leavesPlace: true }, "Add a to the party · removes this event"],
  [{ type: "comment", text: "" }, "(empty comment)"],
])("summarizes %o as %s", (command, summary) => {
  expect(describeCommand(command)).toBe(summary);
});

it("shows records by name, and marks missing ones", () => {
  const project = createSmallProject();
  const nameOf = nameLookup(commandLists(project));
  const { id, name } = project.database.items[0]!;
  const give = (itemId: string): EventCommand => ({ type: "giveItem", itemId, amount: 2 });
  expect(describeCommand(give(id), nameOf)).toBe(`${name} × 2`);
  expect(describeCommand(give("item-gone"), nameOf)).toBe("item-gone (missing) × 2");
});

it("says whether the event waits for a walk or the camera", () => {
  const walk = (waitForCompletion: boolean, repeat = false): EventCommand => ({
    type: "setMoveRoute",
    target: { kind: "player" },
    steps: [{ type: "move", direction: "north", distance: 2 }],
    repeat,
    skipIfBlocked: true,
    waitForCompletion,
  });
  const zoom: EventCommand = { type: "setCameraZoom", zoom: 1, durationMs: 600, waitForCompletion: true };
  const commands = [walk(false), walk(true), walk(true, true), zoom];
  const inside = commands.map((command) => describeInside(command, (_, id) => id));
  expect(inside).toEqual(["north 2", "event waits · north 2", "north 2", "event waits"]);
});

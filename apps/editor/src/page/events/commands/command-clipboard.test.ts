import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { GameMap } from "@halvane/shared/model/maps";
import { expect, it } from "vitest";
import { copyOfEvent, newEvent } from "../event-records";
import { commandsToPaste, copyCommands } from "./command-clipboard";

const [village] = createSmallProject().maps;
const [someone] = village!.events;

/** Builds a map from the ids and names of its events and layers. */
const mapWith = (events: Record<string, string>, layers: Record<string, string>): GameMap => ({
  ...village!,
  events: Object.entries(events).map(([id, name]) => ({ ...someone!, id, name })),
  layers: Object.entries(layers).map(([id, name]) => ({ ...village!.layers[0]!, id, name })),
});

it("retargets pasted commands to events and layers of the same name on the map", () => {
  const about = (eventId: string, layerId: string): EventCommand[] => {
    const target = { kind: "event", eventId } as const;
    const isOpen = { type: "self-switch", key: "A", value: true, eventId } as const;
    return [
      {
        type: "setMoveRoute",
        target,
        steps: [],
        repeat: false,
        skipIfBlocked: true,
        waitForCompletion: true,
      },
      { type: "setSelfSwitch", key: "A", value: true, eventId },
      {
        type: "whileLoop",
        condition: isOpen,
        maximumIterations: 2,
        commands: [{ type: "setCameraTarget", target }],
      },
      { type: "changeMapTile", layerId, x: 1, y: 1, tileId: 0 },
    ];
  };
  const commands = about("mara", "bridges");
  const home = mapWith({ mara: "Mara", bell: "Bell" }, { bridges: "Bridges" });
  copyCommands(commands, home);
  expect(commandsToPaste(home)).toEqual(commands);
  const namesakes = { twin: "Mara", other: "Mara", mara: "Bell" };
  expect(commandsToPaste(mapWith(namesakes, { planks: "Bridges" }))).toEqual(about("twin", "planks"));
  expect(commandsToPaste(mapWith({ twin: "Mia" }, { planks: "Planks" }))).toEqual(commands);
  expect(commandsToPaste(undefined)).toEqual(commands);
  expect(commands).toEqual(about("mara", "bridges"));

  const unnamed = newEvent();
  for (const { name } of [unnamed, copyOfEvent(unnamed, { ...village!, events: [unnamed] })]) {
    copyCommands(commands, mapWith({ mara: name }, { bridges: "Layer 3" }));
    expect(commandsToPaste(mapWith({ twin: name }, { planks: "Layer 3" }))).toEqual(commands);
  }
});

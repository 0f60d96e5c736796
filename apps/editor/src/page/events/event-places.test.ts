import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { GameMap } from "@halvane/shared/model/maps";
import { expect, it } from "vitest";
import { eventChoices, layerChoices } from "./event-places";

const [map] = createSmallProject().maps;
const [event] = map!.events;
const [layer] = map!.layers;

const names = (choices: { name: string }[]) => choices.map(({ name }) => name);

it("lists each event id once, with enough detail to tell events apart", () => {
  const door = { ...event!, id: "stamp-door", name: "Door", x: 1, y: 2 };
  const street = (name: string, ...events: GameMap["events"]): GameMap => ({ ...map!, name, events });
  const maps = [
    street(
      "High Street",
      door,
      { ...door, id: "stamp-door-2", x: 5 },
      { ...door, id: "stove", name: "Stove" },
    ),
    street("Lantern Row", door),
    street("Mill Lane", { ...door, name: "Gate" }),
  ];
  expect(eventChoices(maps)).toEqual([
    { id: "stamp-door", name: "Door (High Street, x 1, y 2 or Lantern Row) or Gate (Mill Lane)" },
    { id: "stamp-door-2", name: "Door (High Street, x 5, y 2)" },
    { id: "stove", name: "Stove (High Street)" },
  ]);
  expect(names(eventChoices(["A", "B", "C", "D"].map((name) => street(name, door))))).toEqual([
    "Door (4 maps)",
  ]);
});

it("names the maps of a layer, unless every map has it", () => {
  const withLayers = (name: string, layers: Record<string, string>): GameMap => ({
    ...map!,
    name,
    layers: Object.entries(layers).map(([id, layerName]) => ({ ...layer!, id, name: layerName })),
  });
  const maps = [
    withLayers("Village", { ground: "Ground", details: "Scenery", "layer-1": "Foreground" }),
    withLayers("Cave", { ground: "Ground", details: "Details", "layer-2": "Foreground" }),
    withLayers("Cave Copy", { ground: "Ground", details: "Details", "layer-2": "Foreground" }),
  ];
  const told = ["Ground", "Scenery or Details", "Foreground (Village)", "Foreground (Cave or Cave Copy)"];
  expect(names(layerChoices(maps))).toEqual(told);
});

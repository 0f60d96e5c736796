import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
import { layGround } from "../lay-ground";
import { drawLine, drawRectangle, fill } from "./area-tools";
import { activeMap } from "./edit-active-map";

const store = useEditorStore.getState;
const GROUND = "layer-ground";
const tilesets = createStarterTilesets();
const tilesetOf = (word: string) => tilesets.find(({ id }) => id === `tileset-${word}`)!;
const named = ({ tiles }: Tileset, name: string) => tiles.find((tile) => tile.name === name)!.id;

/** A map of 6 × 6 cells with a new map's ground, or with rows of the given tile names. */
function open(tileset: Tileset, row?: string[]) {
  const bundle = createSmallProject();
  const map = layGround(createMap("Room", 6, 6, tileset.id, "map-room"), tileset, undefined);
  const [ground] = map.layers;
  if (row) ground!.data = ground!.data.map((_, index) => named(tileset, row[index % row.length]!));
  bundle.manifest.settings.startingMapId = map.id;
  bundle.maps.push(map);
  bundle.tilesets.push(tileset);
  store().loadProject({ rootPath: "/room", bundle, recoveryAvailable: false });
}

const ground = () => activeMap()!.layers[0]!.data;
const blocked = () => activeMap()!.collision.flatMap((isBlocked, index) => (isBlocked ? [index] : []));

it.each<[string, string, string[] | undefined, string, number]>([
  ["a new room", "interior", undefined, "Kitchen Floor 1", 36],
  ["a new cave", "dungeon", undefined, "Temple Floor 1", 36],
  [
    "a floor of several tiles up to its edge",
    "interior",
    ["Wood Floor 1", "Wood Floor 3", "Wood Floor 2", "Stone Floor 1", "Stone Floor 2", "Stone Floor 3"],
    "Kitchen Floor 1",
    18,
  ],
  ["a floor that has the chosen tile here and there", "interior", undefined, "Material wood 0", 36],
])("fills %s with one press", (_, word, row, chosen, cells) => {
  const tileset = tilesetOf(word);
  open(tileset, row);
  const tileId = named(tileset, chosen);
  fill({ x: 0, y: 0 }, 0, { layerId: GROUND, tileId });
  expect(ground().filter((id) => id === tileId)).toHaveLength(cells);
});

it("fills tiles with nearby ids up to the tolerance", () => {
  const tileset = tilesetOf("interior");
  open(tileset, ["Wood Floor 1", "Dark Wood Floor 1", "Stone Floor 1"]);
  const chosen = named(tileset, "Kitchen Floor 1");
  fill({ x: 0, y: 0 }, 1, { layerId: GROUND, tileId: chosen });
  expect(ground().slice(0, 3)).toEqual([chosen, chosen, named(tileset, "Stone Floor 1")]);
});

it("blocks cells with walls and opens them again, and adds no undo step if nothing changes", () => {
  const tileset = tilesetOf("village");
  open(tileset);
  const wall = { layerId: "layer-details", tileId: named(tileset, "Plaster Wall 1") };
  drawLine({ x: 0, y: 0 }, { x: 2, y: 0 }, wall);
  drawRectangle({ x: 4, y: 0 }, { x: 5, y: 0 }, true, wall);
  expect(blocked()).toEqual([0, 1, 2, 4, 5]);
  drawLine({ x: 0, y: 0 }, { x: 2, y: 0 }, wall);
  expect(store().historyPast).toHaveLength(2);
  drawRectangle({ x: 1, y: 0 }, { x: 4, y: 0 }, true, { ...wall, tileId: -1 });
  expect(blocked()).toEqual([0, 5]);
  store().undo();
  expect(blocked()).toEqual([0, 1, 2, 4, 5]);
});

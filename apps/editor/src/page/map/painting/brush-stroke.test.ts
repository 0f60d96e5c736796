import { createDefaultTileset } from "@halvane/shared/content/new-project/default-tileset";
import {
  createContourTileset,
  GRASS_TILE,
  PATH_TILE,
  pathEdge,
} from "@halvane/shared/fixtures/contour-tileset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import { beforeEach, describe, expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
import { type BrushSettings, BrushStroke } from "./brush-stroke";
import { activeMap } from "./edit-active-map";

const store = useEditorStore.getState;
const PENCIL: BrushSettings = {
  tool: "pencil",
  brushSize: 1,
  layerId: "layer-ground",
  tileId: PATH_TILE,
  regionId: 3,
};

beforeEach(() => {
  const bundle = createSmallProject();
  const tileset = createContourTileset();
  const map = createMap("Field", 8, 8, tileset.id, "map-field");
  bundle.manifest.settings.startingMapId = map.id;
  bundle.maps.push(map);
  bundle.tilesets.push(tileset);
  store().loadProject({ rootPath: "/field", bundle, recoveryAvailable: false });
});

const groundAt = (x: number, y: number) => activeMap()!.layers[0]!.data[y * 8 + x];

describe("a stroke of the brush", () => {
  it("rounds the edges of a stroke and undoes it in one step, even if it was committed in two parts", () => {
    const before = activeMap();
    const stroke = new BrushStroke();
    stroke.paint({ x: 2, y: 2 }, PENCIL);
    stroke.commit();
    stroke.paint({ x: 3, y: 2 }, PENCIL);
    // The cell still shows grass, with an edge next to the first path cell.
    expect(groundAt(3, 2)).toBeLessThan(pathEdge(0, 0));
    stroke.commit();
    expect([groundAt(2, 2), groundAt(3, 2)]).toEqual([pathEdge(16, 0), pathEdge(8, 1)]);
    expect(store().historyPast.map((step) => step.label)).toEqual(["Paint tile"]);
    store().undo();
    expect(activeMap()).toBe(before);
  });

  it("paints only cells on the map, and blocks or opens all cells of a stroke, depending on the first one", () => {
    const stroke = new BrushStroke();
    const collision = { ...PENCIL, tool: "collision", brushSize: 3 } as const;
    stroke.paint({ x: 7, y: 0 }, collision);
    stroke.paint({ x: 7, y: 1 }, collision);
    stroke.commit();
    const blockedRows = () => [...Array(8).keys()].filter((y) => activeMap()!.collision[y * 8 + 7]);
    expect(blockedRows()).toEqual([0, 1, 2, 3]);
    expect(activeMap()!.collision.filter(Boolean)).toHaveLength(4);
    const nextPress = new BrushStroke();
    nextPress.paint({ x: 7, y: 1 }, collision);
    nextPress.commit();
    expect(blockedRows()).toEqual([0]);
    const mending = new BrushStroke();
    for (const y of [3, 2, 1, 0]) mending.paint({ x: 7, y }, { ...collision, brushSize: 1 });
    mending.commit();
    expect(blockedRows()).toEqual([0, 1, 2, 3]);
  });

  it("doesn't paint on a locked layer or add an undo step, but still paints regions", () => {
    store().mutateBundle("Toggle layer lock", (bundle) => {
      bundle.maps.at(-1)!.layers[0]!.locked = true;
    });
    const stroke = new BrushStroke();
    stroke.paint({ x: 1, y: 1 }, PENCIL);
    stroke.commit();
    expect(store().historyPast).toHaveLength(1);
    stroke.paint({ x: 1, y: 1 }, { ...PENCIL, tool: "region" });
    stroke.commit();
    expect(activeMap()!.regions[9]).toBe(3);
  });

  it("adds no undo step if the cells already have the tile", () => {
    const paint = (...cells: number[]) => {
      const stroke = new BrushStroke();
      for (const x of cells) stroke.paint({ x, y: 2 }, PENCIL);
      stroke.commit();
    };
    paint(2, 3);
    // The cells now have edge tiles, which differ from the chosen tile.
    paint(2, 3, 2);
    expect(store().historyPast).toHaveLength(1);
    paint(3, 4);
    expect(store().historyPast).toHaveLength(2);
  });

  it("joins a wall again after a piece is erased or painted over, unless the author chooses the pieces", () => {
    const masks = [0, 16, 24, 8, 255];
    const walls = [0, 1, 2, 3].flatMap((texture) =>
      masks.map((autotileMask, piece) => ({
        ...createDefaultTileset().tiles[0]!,
        id: texture * masks.length + piece,
        autotileGroup: "wall",
        autotileMask,
        tags: ["phase-group:wall", `texture-${texture}`],
      })),
    );
    const [END, MIDDLE, OTHER_END, WHOLE] = [1, 2, 3, 4];
    const FLOOR = walls.length;
    const WINDOW = FLOOR + 1;
    store().mutateBundle("Add", (bundle) => {
      const map = bundle.maps.at(-1)!;
      bundle.tilesets.find(({ id }) => id === map.tilesetId)!.tiles = [
        ...walls,
        { ...createDefaultTileset().tiles[0]!, id: FLOOR },
        { ...createDefaultTileset().tiles[0]!, id: WINDOW, category: "structure" },
      ];
      map.layers[0]!.data.fill(-1);
    });
    const paint = (tool: BrushSettings["tool"], x: number, choosesPieces = false, tileId = WHOLE) => {
      const stroke = new BrushStroke();
      stroke.paint({ x, y: 3 }, { ...PENCIL, tool, tileId, choosesPieces });
      stroke.commit();
      return [1, 2, 3, 4, 5].map((column) => groundAt(column, 3)! % masks.length);
    };
    for (const x of [1, 2, 3, 4]) paint("terrain", x);
    const wall = [END, MIDDLE, MIDDLE, MIDDLE, OTHER_END];
    expect(paint("terrain", 5)).toEqual(wall);
    expect(paint("eraser", 3)).toEqual([END, OTHER_END, -1, END, OTHER_END]);
    expect(paint("pencil", 3, true)).toEqual([END, OTHER_END, WHOLE, END, OTHER_END]);
    paint("eraser", 3);
    expect(paint("pencil", 3)).toEqual(wall);
    const withWindow = wall.with(2, WINDOW % masks.length);
    expect(paint("terrain", 3, false, WINDOW)).toEqual(withWindow);
    expect(paint("terrain", 3)).toEqual(wall);
    expect(paint("terrain", 3, false, FLOOR)).toEqual([END, OTHER_END, FLOOR % masks.length, END, OTHER_END]);
  });

  it("drops the stroke if the map has changed since it began", () => {
    const stroke = new BrushStroke();
    stroke.paint({ x: 1, y: 1 }, PENCIL);
    store().mutateMap("Rename", "map-field", (map) => ({ ...map, name: "Changed" }));
    stroke.commit();
    expect([activeMap()!.name, groundAt(1, 1)]).toEqual(["Changed", GRASS_TILE]);
  });
});

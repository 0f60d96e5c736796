import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { type Cell, isSameCell, mapIndex } from "@halvane/shared/maps/cells";
import { createMap } from "@halvane/shared/maps/create-map";
import { addMapLayer } from "@halvane/shared/maps/layers";
import type { CellRect } from "@halvane/shared/maps/map-points";
import { plainTile } from "@halvane/shared/maps/plain-tiles";
import { continuesJoined } from "@halvane/shared/maps/terrain/paint-autotile";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { beforeEach, expect, it } from "vitest";
import { commandsToPaste, copyCommands } from "../events/commands/command-clipboard";
import { newCommonEvent } from "../events/common/new-common-event";
import { newEvent } from "../events/event-records";
import { addMapCopy } from "../store/add-map-copy";
import { useEditorStore } from "../store/editor-store";
import { resetViewState } from "../view-state/create-view-state";
import { useWorkbench } from "../workbench/workbench-store";
import { copyOnShow, copySelection, cutOnShow, cutSelection, pasteClip } from "./clipboard";
import { useMapEditor } from "./map-editor-state";
import { drawRectangle } from "./painting/area-tools";
import { activeMap } from "./painting/edit-active-map";
import { clearSelection, eventOnShow, hasSelection } from "./selection";
import { placeStamp, stampsOf } from "./stamps/place-stamp";
import { layersAboveGround } from "./stamps/placed-stamps";

const store = useEditorStore.getState;
const set = useMapEditor.setState;
const village = createStarterTilesets().find(({ id }) => id === "tileset-village")!;
const WALL = village.tiles.find(({ name }) => name === "Plaster Wall 1")!.id;
const ROAD = village.tiles.find(({ name }) => name === "Village Road")!.id;
const OAK = village.tiles.find(({ name }) => name === "Oak 1")!.id;
const HOUSE = { mapId: "map-green", x: 1, y: 1, width: 3, height: 3 };

/** A lawn with a house of four wall cells. The first one isn't blocked. */
beforeEach(() => {
  const bundle = createSmallProject();
  const green = createMap("Green", 8, 8, village.id, "map-green");
  bundle.manifest.settings.startingMapId = green.id;
  bundle.maps.push(green, { ...createMap("Moor", 8, 8, village.id, "map-moor") });
  bundle.tilesets.push(village);
  store().loadProject({ rootPath: "/green", bundle, recoveryAvailable: false });
  resetViewState();
  drawRectangle({ x: 1, y: 1 }, { x: 2, y: 2 }, true, { layerId: "layer-details", tileId: WALL });
  store().mutateMap("Open", green.id, (map) => ({ ...map, collision: map.collision.with(9, false) }));
  set({ tool: "marquee", selection: HOUSE, copiedPiece: null, copiedEvent: null });
});

const cellsOf = (wanted: (index: number) => unknown) =>
  [...Array(64).keys()].filter((index) => wanted(index)).join(" ");
const state = () => {
  const { layers, collision } = activeMap()!;
  return {
    grass: cellsOf((index) => layers[0]!.data[index]! >= 0).split(" ").length,
    walls: cellsOf((index) => layers[1]!.data[index] === WALL),
    closed: cellsOf((index) => collision[index]),
  };
};

it("moves a house to the pointer with its collision, even if Cut is pressed twice quickly", () => {
  expect(state()).toEqual({ grass: 64, walls: "9 10 17 18", closed: "10 17 18" });
  cutSelection();
  cutSelection();
  clearSelection();
  expect(state()).toEqual({ grass: 64, walls: "", closed: "" });
  set({ pointer: { x: 4, y: 4 } });
  pasteClip();
  expect(state()).toEqual({ grass: 64, walls: "36 37 44 45", closed: "37 44 45" });
  for (let step = 0; step < 2; step += 1) store().undo();
  expect(state()).toEqual({ grass: 64, walls: "9 10 17 18", closed: "10 17 18" });
});

it.each<[string, Partial<ReturnType<typeof useMapEditor.getState>>, string]>([
  [
    "to the pointer, even if the copied area is still selected",
    { pointer: { x: 2, y: 1 } },
    "9 10 11 17 18 19",
  ],
  [
    "to the corner of another selected area",
    { pointer: { x: 6, y: 6 }, selection: { ...HOUSE, x: 5, y: 5 } },
    "9 10 17 18 45 46 53 54",
  ],
  [
    "to the corner of the selected area, from a menu",
    { selection: { ...HOUSE, x: 5, y: 5 } },
    "9 10 17 18 45 46 53 54",
  ],
  ["only with a pointer or another selected area", {}, "9 10 17 18"],
  ["only if the selected area is still on the map", { selection: { ...HOUSE, x: 9, y: 9 } }, "9 10 17 18"],
])("pastes a copy %s", (_, changes, walls) => {
  copySelection();
  set(changes);
  const steps = store().historyPast.length;
  pasteClip();
  expect(state().walls).toBe(walls);
  expect(store().historyPast).toHaveLength(steps + (walls === "9 10 17 18" ? 0 : 1));
  expect(useMapEditor.getState().selection).toMatchObject({ width: 3, height: 3 });
});

it.each([
  ["opens a map's edge where it is pasted further inside, except for its walls", { x: 3, y: 4 }, "35 43"],
  ["keeps a map's edge blocked where it is pasted at another edge", { x: 7, y: 4 }, "39 47 55"],
])("%s", (_, pointer, closed) => {
  // The whole edge is blocked. Its first cell has a wall, and the author uses the road in the second one as a wall.
  store().mutateMap("Block", "map-moor", (map) => ({
    ...map,
    collision: map.collision.map((_, cell) => cell % 8 === 7),
  }));
  store().setMap("map-moor");
  drawRectangle({ x: 7, y: 0 }, { x: 7, y: 0 }, true, { layerId: "layer-details", tileId: WALL });
  store().mutateMap("Pave", "map-moor", (map) => {
    const [ground, ...above] = map.layers;
    return { ...map, layers: [{ ...ground!, data: ground!.data.with(15, ROAD) }, ...above] };
  });
  set({ selection: { mapId: "map-moor", x: 7, y: 0, width: 1, height: 3 } });
  copySelection();
  store().mutateMap("Open", "map-moor", (map) => ({ ...map, collision: map.collision.map(() => false) }));
  set({ pointer });
  pasteClip();
  expect(state().closed).toBe(closed);
});

it("pastes an area several times, deletes only the last copy, and repeats an undone paste", () => {
  copySelection();
  for (const pointer of [
    { x: 4, y: 1 },
    { x: 5, y: 5 },
    { x: 6, y: 6 },
  ]) {
    set({ pointer });
    pasteClip();
  }
  // The next copy is pasted where the author points, even inside the last pasted area.
  expect(state().walls).toBe("9 10 12 13 17 18 20 21 45 46 53 54 55 62 63");
  clearSelection();
  expect(state().walls).toBe("9 10 12 13 17 18 20 21 45 46 53");
  for (let step = 0; step < 2; step += 1) store().undo();
  expect(state().walls).toBe("9 10 12 13 17 18 20 21 45 46 53 54");
  set({ pointer: { x: 1, y: 5 } });
  pasteClip();
  store().undo();
  set({ pointer: null });
  pasteClip();
  expect(state().walls).toBe("9 10 12 13 17 18 20 21 41 42 45 46 49 50 53 54");
});

it("cuts and pastes a barrel without the wall behind it", () => {
  const { mapStamps } = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, developer: "Test" });
  const barrel = mapStamps.find(({ name, tilesetId }) => name === "Barrel" && tilesetId === village.id)!;
  store().mutateBundle("Add", (bundle) => {
    bundle.mapStamps.push(barrel);
  });
  const barrelsAt = () =>
    barrel.cells.map(({ tileId }) =>
      activeMap()!
        .layers.flatMap(({ data }) => cellsOf((index) => data[index] === tileId))
        .join(""),
    );
  placeStamp(barrel, { x: 2, y: 1 });
  expect(barrelsAt()).toEqual(["10", "18"]);
  set({ selection: { ...HOUSE, x: 2, y: 1, width: 1, height: 2 } });
  cutSelection();
  expect(state()).toEqual({ grass: 64, walls: "9 10 17 18", closed: "10 17 18" });
  expect(barrelsAt()).toEqual(["", ""]);
  set({ pointer: { x: 1, y: 1 } });
  pasteClip();
  expect(state()).toEqual({ grass: 64, walls: "9 10 17 18", closed: "10 17 18" });
  expect(barrelsAt()).toEqual(["9", "17"]);
});

it("moves furniture of a supplied map with all cells that it blocks there", () => {
  const [barrel] = openLawn("Barrel");
  placeStamp(barrel!, { x: 2, y: 2 });
  store().mutateMap("Block", "map-moor", (map) => ({ ...map, collision: map.collision.with(18, true) }));
  set({ selection: { mapId: "map-moor", x: 2, y: 2, width: 1, height: 2 } });
  cutSelection();
  expect(state().closed).toBe("");
  set({ pointer: { x: 4, y: 4 } });
  pasteClip();
  expect(state().closed).toBe("36 44");
});

/** Adds the village's stamps to the project and opens an empty lawn. */
function openLawn(...names: string[]) {
  const { mapStamps } = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, developer: "Test" });
  const stamps = names.map(
    (wanted) => mapStamps.find(({ name, tilesetId }) => name === wanted && tilesetId === village.id)!,
  );
  store().mutateBundle("Add", (bundle) => {
    bundle.mapStamps.push(...stamps);
  });
  store().setMap("map-moor");
  return stamps;
}

it("copies no half barrels from a full yard, but the piece still fits where it was cut", () => {
  const [barrel] = openLawn("Barrel");
  const foot = barrel!.cells.find(({ y }) => y === 1)!.tileId;
  const shown = () => {
    const { layers } = activeMap()!;
    const tiles = cellsOf((index) => layers.slice(1).some(({ data }) => data[index]! >= 0));
    return {
      tiles,
      feet: cellsOf((index) => layers.some(({ data }) => data[index] === foot)),
      closed: state().closed,
    };
  };
  // The second barrel's top and the third one's foot are in the area.
  for (const corner of [
    { x: 1, y: 1 },
    { x: 2, y: 2 },
    { x: 3, y: 0 },
  ])
    placeStamp(barrel!, corner);
  const selection = { mapId: "map-moor", x: 1, y: 1, width: 3, height: 2 };
  const before = shown();
  expect(before).toEqual({ tiles: "3 9 11 17 18 26", feet: "11 17 26", closed: "11 17 26" });
  set({ selection });
  cutSelection();
  expect(shown()).toEqual({ tiles: "3 11 18 26", feet: "11 26", closed: "11 26" });
  set({ pointer: { x: 1, y: 1 } });
  pasteClip();
  expect(shown()).toEqual(before);
  set({ pointer: { x: 4, y: 5 } });
  pasteClip();
  expect(shown()).toEqual({
    tiles: "3 9 11 17 18 26 44 52",
    feet: "11 17 26 52",
    closed: "11 17 26 52",
  });
  // The barrel that reaches into the pasted area stays whole.
  set({ pointer: { x: 3, y: 6 } });
  pasteClip();
  expect(shown()).toEqual({
    tiles: "3 9 11 17 18 26 44 51 52 59",
    feet: "11 17 26 52 59",
    closed: "11 17 26 52 59",
  });
  store().undo();
  // An author can still copy a part of something that is alone in the area.
  set({ selection: { ...selection, x: 3, y: 1, width: 1, height: 1 }, pointer: { x: 7, y: 7 } });
  copySelection();
  pasteClip();
  expect(shown().feet).toBe("11 17 26 52 63");
  set({ selection: { ...selection, y: 2, width: 2, height: 1 }, pointer: { x: 5, y: 7 } });
  copySelection();
  pasteClip();
  expect(shown().feet).toBe("11 17 26 52 61 63");
});

it.each([
  ["a road over a pond", "Pond bean", { x: 5, y: 1 }],
  ["a hole into a house", "Cottage", { x: 1, y: 1 }],
])("pastes %s", (_, name, pointer) => {
  const [stamp] = openLawn(name);
  placeStamp(stamp!, { x: 0, y: 0 });
  set({ selection: { mapId: "map-moor", x: 6, y: 6, width: 2, height: 2 }, pointer });
  copySelection();
  pasteClip();
  const { layers, collision, width } = activeMap()!;
  const pasted = [0, 1, width, width + 1].map((cell) => pointer.y * width + pointer.x + cell);
  expect(pasted.filter((index) => collision[index])).toEqual([]);
  expect(pasted.filter((index) => layers.slice(1).some(({ data }) => data[index]! >= 0))).toEqual([]);
});

it("copies a lamp without the roof behind it", () => {
  const [cottage] = openLawn("Cottage");
  placeStamp(cottage!, { x: 0, y: 0 });
  store().mutateMap("Add", "map-moor", (map) =>
    addMapLayer(map, { id: "lamps", name: "Lamps", role: "foreground" }),
  );
  drawRectangle({ x: 2, y: 1 }, { x: 2, y: 1 }, true, { layerId: "lamps", tileId: OAK });
  set({ selection: { mapId: "map-moor", x: 2, y: 1, width: 1, height: 1 }, pointer: { x: 7, y: 7 } });
  copySelection();
  pasteClip();
  const pasted = activeMap()!
    .layers.slice(1)
    .map(({ data }) => data[63]!);
  expect(pasted.filter((tileId) => tileId >= 0)).toEqual([OAK]);
});

it.each([
  ["a house in front of the trees that reach into the area", [-1, 0, -2, 2], "Cottage", "Cottage"],
  ["a house behind a tree that stands in front of it", [3], "Cottage", "Oak"],
  ["a tree behind one that stands in front of it", [3], "Maple", "Oak"],
])("pastes %s", (_, tops, name, inFront) => {
  const [oak, copied] = openLawn("Oak", name);
  placeStamp(copied!, { x: 0, y: 0 });
  set({ selection: { mapId: "map-moor", x: 0, y: 0, width: 6, height: 5 }, pointer: { x: 2, y: 1 } });
  copySelection();
  store().setMap("map-green");
  for (const y of tops) placeStamp(oak!, { x: 0, y });
  pasteClip();
  const map = activeMap()!;
  const [stamp, top] = inFront === "Oak" ? [oak!, { x: 0, y: 3 }] : [copied!, { x: 2, y: 1 }];
  const covered = stamp.cells.filter(({ x, y }) => {
    const index = mapIndex(map, top.x + x, top.y + y);
    const shown = layersAboveGround(map).findLast(({ data }) => data[index]! >= 0);
    return !stamp.cells.some((cell) => isSameCell(cell, { x, y }) && cell.tileId === shown?.data[index]);
  });
  expect(covered).toEqual([]);
  // Players still walk below the treetops, also after the house is deleted.
  const treetop = oak!.cells.filter(({ layer }) => layer === "foreground").map(({ tileId }) => tileId);
  const details = map.layers.filter(({ role }) => role === "details").flatMap(({ data }) => data);
  expect(details.filter((tileId) => treetop.includes(tileId))).toEqual([]);
});

it("names an event that a house hides when it is placed or pasted, but not the event at its door", () => {
  openLawn("Cottage");
  store().mutateBundle("Close the roof", ({ mapStamps }) => {
    for (const stamp of mapStamps) stamp.collisionCells = stamp.cells.map(({ x, y }) => ({ x, y }));
  });
  const events = [
    { ...newEvent({ x: 1, y: 1 }), name: "Edgar" },
    { ...newEvent({ x: 2, y: 4 }), name: "Door" },
    { ...newEvent({ x: 6, y: 1 }), name: "Mira" },
  ];
  store().mutateMap("Add", "map-moor", (map) => ({ ...map, events }));
  placeStamp(stampsOf(activeMap()!).find(({ name }) => name === "Cottage")!, { x: 0, y: 0 });
  const said = () => store().output.at(-1)?.message;
  expect(said()).toMatch(/^The event "Edgar" is now covered/);
  set({ selection: { mapId: "map-moor", x: 0, y: 0, width: 5, height: 5 }, pointer: { x: 5, y: 0 } });
  copySelection();
  pasteClip();
  expect(said()).toMatch(/^The event "Mira" is now covered/);
});

it("pastes a house with the banner on its wall in front of a tree", () => {
  const [oak, cottage, banner] = openLawn("Oak", "Cottage", "Red banner");
  placeStamp(cottage!, { x: 0, y: 0 });
  placeStamp(banner!, { x: 1, y: 2 });
  set({ selection: { mapId: "map-moor", x: 0, y: 0, width: 6, height: 5 }, pointer: { x: 2, y: 1 } });
  copySelection();
  store().setMap("map-green");
  placeStamp(oak!, { x: 0, y: 2 });
  pasteClip();
  const map = activeMap()!;
  const shown = banner!.cells.map(({ x, y }) => {
    const index = mapIndex(map, 3 + x, 3 + y);
    return layersAboveGround(map).findLast(({ data }) => data[index]! >= 0)?.data[index];
  });
  expect(shown).toEqual(banner!.cells.map(({ tileId }) => tileId));
});

it("keeps the walls of a pasted house visible while the foreground is hidden", () => {
  const [oak, cottage] = openLawn("Oak", "Cottage");
  placeStamp(cottage!, { x: 0, y: 0 });
  set({ selection: { mapId: "map-moor", x: 0, y: 0, width: 6, height: 5 }, pointer: { x: 2, y: 1 } });
  copySelection();
  store().setMap("map-green");
  placeStamp(oak!, { x: 0, y: 2 });
  store().mutateMap("Hide", "map-green", (map) => ({
    ...map,
    layers: map.layers.map((layer) => ({ ...layer, visible: layer.role !== "foreground" })),
  }));
  pasteClip();
  const shown = activeMap()!.layers.flatMap(({ visible, data }) => (visible ? data : []));
  const walls = cottage!.cells.filter(({ layer }) => layer === "details");
  expect(walls.filter(({ tileId }) => !shown.includes(tileId))).toEqual([]);
});

it.each([copySelection, cutSelection])("pastes a house back behind a tree that covers its wall", (take) => {
  const [oak, cottage] = openLawn("Oak", "Cottage");
  placeStamp(cottage!, { x: 2, y: 1 });
  placeStamp(oak!, { x: 0, y: 2 });
  const { layers } = activeMap()!;
  set({ selection: { mapId: "map-moor", x: 2, y: 1, width: 6, height: 5 }, pointer: { x: 2, y: 1 } });
  take();
  pasteClip();
  expect(activeMap()!.layers).toEqual(layers);
});

it.each<[string, () => unknown, Partial<CellRect & { top: number }>, Cell, number]>([
  ["copies a tree that is mostly in the area as a whole", copySelection, {}, { x: 1, y: 5 }, 32],
  [
    "copies a whole tree if half of it is in the area, with its trunk",
    copySelection,
    { y: 2 },
    { x: 1, y: 6 },
    32,
  ],
  [
    "copies no tree if only its crown is in the area",
    copySelection,
    { y: 0, width: 8, height: 2 },
    { x: 0, y: 5 },
    16,
  ],
  ["completes a copied tree that the map's edge cuts off", copySelection, { top: -1 }, { x: 1, y: 5 }, 28],
  ["keeps both trees whole where they overlap", copySelection, {}, { x: 1, y: 2 }, 32],
  ["cuts no tree that reaches out of the area", cutSelection, {}, { x: 1, y: 5 }, 16],
  [
    "moves parts of trees if the area has nothing else",
    cutSelection,
    { x: 3, width: 3, height: 1 },
    { x: 1, y: 5 },
    16,
  ],
])("%s", (_, take, { top = 0, ...part }, pointer, tileCount) => {
  const [oak, barrel] = openLawn("Oak", "Barrel");
  placeStamp(oak!, { x: 0, y: top });
  placeStamp(barrel!, { x: 5, y: 1 });
  set({ selection: { mapId: "map-moor", x: 0, y: top + 1, width: 6, height: 3, ...part } });
  take();
  set({ pointer });
  pasteClip();
  const tiles = activeMap()!.layers.flatMap(({ data }) => data);
  expect(tiles.filter((tile) => oak!.cells.some(({ tileId }) => tileId === tile))).toHaveLength(tileCount);
});

it.each([copySelection, cutSelection])("takes a part of a long fence exactly as selected", (take) => {
  const [fence] = openLawn("Fence");
  for (const x of [0, 3]) placeStamp(fence!, { x, y: 0 });
  set({ selection: { mapId: "map-moor", x: 2, y: 0, width: 3, height: 1 } });
  take();
  set({ pointer: { x: 2, y: 2 } });
  pasteClip();
  expect(state().closed).toBe(`0 1 ${take === copySelection ? "2 3 4 " : ""}5 18 19 20`);
});

it("ends the walls around a cut part of a room, and leaves no seam when it is pasted back", () => {
  const bundle = createProjectBundle({
    ...DEFAULT_PROJECT_OPTIONS,
    template: "blank",
    genrePackId: "fantasy",
  });
  const inn = bundle.maps.find(({ name }) => name === "The Green Man")!;
  store().loadProject({ rootPath: "/inn", bundle, recoveryAvailable: false });
  store().setMap(inn.id);
  const corner = { x: 3, y: 8 };
  const selection = { ...corner, mapId: inn.id, width: 6, height: 3 };
  set({ tool: "marquee", selection, pointer: corner });
  clearSelection();
  const { layers: deleted } = activeMap()!;
  store().undo();
  set({ selection });
  cutSelection();
  expect(activeMap()!.layers).toEqual(deleted);
  // The piece still fits after another deletion.
  set({ selection: { ...selection, x: 0, y: 0 } });
  clearSelection();
  store().undo();
  pasteClip();
  expect(activeMap()!.layers).toEqual(inn.layers);
  copySelection();
  clearSelection();
  pasteClip();
  expect(activeMap()!.layers).toEqual(inn.layers);
  // The inn's back wall continues up into the dark.
  set({ selection: { mapId: inn.id, x: 5, y: 1, width: 1, height: 1 } });
  clearSelection();
  const { tiles } = bundle.tilesets.find(({ id }) => id === inn.tilesetId)!;
  const ends = [4, 6].map((x) => activeMap()!.layers[1]!.data[mapIndex(inn, x, 1)]);
  expect(ends.map((end) => tiles.find(({ id }) => id === end)!.autotileMask)).toEqual([11, 22]);
});

it.each([
  ["the walls where it is pasted", 7],
  ["the map's edge", 0],
])("joins a wall with %s", (_, x) => {
  const bundle = createProjectBundle({
    ...DEFAULT_PROJECT_OPTIONS,
    template: "blank",
    genrePackId: "fantasy",
  });
  const kitchen = bundle.mapStamps.find(({ name }) => name === "Cottage Kitchen")!;
  const tileset = bundle.tilesets.find(({ id }) => id === kitchen.tilesetId)!;
  const { width, height } = kitchen;
  bundle.maps.push(createMap("Hut", width + 2, height + 2, tileset.id, "map-hut"));
  store().loadProject({ rootPath: "/hut", bundle, recoveryAvailable: false });
  store().setMap("map-hut");
  placeStamp(kitchen, { x: 1, y: 1 });
  set({ tool: "marquee", selection: { mapId: "map-hut", x: 1, y: 2, width: 1, height: height - 2 } });
  copySelection();
  set({ pointer: { x, y: 2 } });
  pasteClip();

  const hut = activeMap()!;
  const { id, data } = hut.layers.find(({ id }) => id === "layer-details")!;
  const joined = Array.from({ length: height - 2 }, (_, row) => {
    const cell = { x, y: row + 2 };
    const tile = tileset.tiles.find((tile) => tile.id === data[mapIndex(hut, cell.x, cell.y)])!;
    return continuesJoined(hut, id, cell, tile, tileset);
  });
  expect(joined).toEqual(Array(height - 2).fill(true));
  pasteClip();
  expect(activeMap()).toBe(hut);
});

it("ends the walls of a dark map's room on both sides where it is pasted beside another room", () => {
  const options = { ...DEFAULT_PROJECT_OPTIONS, template: "blank", genrePackId: "fantasy" } as const;
  const bundle = createProjectBundle(options);
  const forge = bundle.maps.find(({ name }) => name === "Greenhollow Forge")!;
  const tileset = bundle.tilesets.find(({ id }) => id === forge.tilesetId)!;
  bundle.maps.push(createMap("House", 23, 10, tileset.id, "map-house"));
  store().loadProject({ rootPath: "/house", bundle, recoveryAvailable: false });
  store().setMap(forge.id);
  set({ tool: "marquee", selection: { mapId: forge.id, x: 1, y: 1, width: 11, height: 8 } });
  copySelection();
  store().setMap("map-house");
  for (const x of [1, 11]) {
    set({ pointer: { x, y: 1 } });
    pasteClip();
  }

  const house = activeMap()!;
  const { id, data } = house.layers.find(({ id }) => id === "layer-details")!;
  const isJoined = [1, 11, 21].map((x) => {
    const tile = tileset.tiles.find((tile) => tile.id === data[mapIndex(house, x, 4)])!;
    return continuesJoined(house, id, { x, y: 4 }, tile, tileset);
  });
  expect(isJoined).toEqual([true, true, true]);
});

it("leaves walls as they are beside windows, behind furniture and toward the dark", () => {
  const options = { ...DEFAULT_PROJECT_OPTIONS, template: "small-adventure", developer: "Test" };
  for (const genrePackId of ["fantasy", "modern"]) {
    const bundle = createProjectBundle({ ...options, genrePackId });
    const inside = bundle.maps.find(({ name }) => ["The Green Man", "The Flats"].includes(name))!;
    bundle.maps.push({ ...inside, id: "map-same", events: [] });
    store().loadProject({ rootPath: "/flats", bundle, recoveryAvailable: false });
    for (const x of [1, 4, 7]) {
      store().setMap(inside.id);
      set({ tool: "marquee", selection: { mapId: inside.id, x, y: 1, width: 6, height: 7 } });
      copySelection();
      store().setMap("map-same");
      set({ pointer: { x, y: 1 } });
      pasteClip();
      expect(activeMap()!.layers).toEqual(inside.layers);
    }
  }
});

it("keeps the wall around a window that is pasted into it", () => {
  const options = { ...DEFAULT_PROJECT_OPTIONS, template: "blank", genrePackId: "modern" } as const;
  const bundle = createProjectBundle(options);
  const tileset = bundle.tilesets.find(({ name }) => name === "Flat Interior")!;
  const tileCalled = (name: string) => tileset.tiles.find((tile) => tile.name === name)!.id;
  const salon = createMap("Salon", 12, 6, tileset.id, "map-salon");
  bundle.maps.push(salon);
  store().loadProject({ rootPath: "/salon", bundle, recoveryAvailable: false });
  store().setMap(salon.id);
  const layerId = "layer-details";
  drawRectangle({ x: 0, y: 0 }, { x: 11, y: 1 }, true, { layerId, tileId: tileCalled("Plaster Wall 47") });
  drawRectangle({ x: 2, y: 1 }, { x: 2, y: 1 }, true, { layerId, tileId: tileCalled("Window") });
  const wall = activeMap()!.layers[1]!.data;
  set({ tool: "marquee", selection: { mapId: salon.id, x: 2, y: 1, width: 2, height: 3 } });
  copySelection();
  for (const x of [6, 8]) {
    set({ pointer: { x, y: 1 } });
    pasteClip();
  }
  const changed = activeMap()!.layers[1]!.data.flatMap((tile, cell) => (tile === wall[cell] ? [] : [cell]));
  expect(changed).toEqual([mapIndex(salon, 6, 1), mapIndex(salon, 8, 1)]);
});

it.each([
  ["replaced", WALL],
  ["erased", -1],
])("copies and deletes a cottage with a part that its author has %s", (_, tileId) => {
  const { mapStamps } = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, developer: "Test" });
  const cottage = mapStamps.find(({ name, tilesetId }) => name === "Cottage" && tilesetId === village.id)!;
  store().mutateBundle("Add", (bundle) => {
    bundle.mapStamps.push(cottage);
  });
  store().setMap("map-moor");
  placeStamp(cottage, { x: 0, y: 0 });
  drawRectangle({ x: 1, y: 4 }, { x: 1, y: 4 }, true, { layerId: "layer-details", tileId });
  const area = { mapId: "map-moor", x: 0, y: 0, width: 5, height: 5 };
  const tilesIn = (left: number, top: number) =>
    activeMap()!
      .layers.slice(1)
      .map(({ data }) =>
        Array.from({ length: 25 }, (_, cell) => data[(top + Math.floor(cell / 5)) * 8 + left + (cell % 5)]),
      );
  const custom = tilesIn(0, 0);
  set({ selection: area });
  cutSelection();
  expect(tilesIn(0, 0).flat()).toEqual(Array(50).fill(-1));
  set({ pointer: { x: 3, y: 3 } });
  pasteClip();
  expect(tilesIn(3, 3)).toEqual(custom);
});

it("keeps locked walls blocked, and pastes no collision for walls on a locked layer", () => {
  store().mutateMap("Lock", "map-green", (map) => ({
    ...map,
    layers: map.layers.map((layer, depth) => ({ ...layer, locked: depth === 1 })),
  }));
  copySelection();
  set({ pointer: { x: 4, y: 4 } });
  pasteClip();
  expect(state()).toEqual({ grass: 64, walls: "9 10 17 18", closed: "10 17 18" });
  set({ selection: { ...HOUSE, x: 4, y: 4 }, pointer: null });
  copySelection();
  set({ pointer: { x: 2, y: 1 } });
  pasteClip();
  expect(state()).toEqual({ grass: 64, walls: "9 10 17 18", closed: "10 17 18" });
  set({ selection: HOUSE });
  clearSelection();
  expect(state()).toEqual({ grass: 55, walls: "9 10 17 18", closed: "10 17 18" });
});

it("ignores the selection on other maps and while a different tool is chosen", () => {
  for (const hide of [() => set({ tool: "pencil" }), () => store().setMap("map-moor")]) {
    set({ tool: "marquee" });
    hide();
    const map = activeMap();
    expect(hasSelection()).toBe(false);
    cutSelection();
    clearSelection();
    expect(activeMap()).toBe(map);
  }
  set({ tool: "marquee" });
  store().setMap("map-green");
  expect(hasSelection()).toBe(true);
});

it("pastes an event at the pointer, also on another map, and updates its references to itself", () => {
  const guard = { ...newEvent({ x: 3, y: 3 }), name: "Guard" };
  guard.pages[0]!.commands.push({ type: "eraseEvent", eventId: guard.id });
  store().mutateMap("Add", "map-green", (map) => ({ ...map, events: [guard] }));
  store().setInspectorSelection({ type: "event", mapId: "map-green", id: guard.id });
  set({ tool: "select" });
  cutOnShow();
  // Cut does nothing while the inspector is closed, because nothing shows that the event is selected.
  expect(activeMap()!.events).toEqual([guard]);
  useWorkbench.getState().setShowInspector(true);
  copyOnShow();
  set({ pointer: { x: 3, y: 3 } });
  pasteClip();
  cutOnShow();
  store().setMap("map-moor");
  set({ pointer: { x: 12, y: 0 } });
  pasteClip();
  const [green, moor] = ["map-green", "map-moor"].map(
    (wanted) => store().openedProject!.bundle.maps.find(({ id }) => id === wanted)!.events,
  );
  expect(green!.map(({ name, x, y }) => [name, x, y])).toEqual([["Guard", 3, 3]]);
  expect(moor!.map(({ name, x, y }) => [name, x, y])).toEqual([["Guard Copy", 7, 0]]);
  const pasted = moor![0]!;
  expect(pasted.pages[0]!.commands).toEqual([{ type: "eraseEvent", eventId: pasted.id }]);
  expect(eventOnShow()).toBe(pasted);
  // Each copy goes to a free cell: on the same cell, one event would hide the other.
  pasteClip();
  pasteClip();
  expect(activeMap()!.events.map(({ x, y }) => [x, y])).toEqual([
    [7, 0],
    [6, 0],
    [5, 0],
  ]);

  copyOnShow();
  store().setMap("map-green");
  pasteClip();
  const ids = store().openedProject!.bundle.maps.flatMap(({ events }) => events.map(({ id }) => id));
  expect(new Set(ids).size).toBe(ids.length);
});

it("gives each pasted event a new name, and matches the events in its commands by name on another map", () => {
  const guard = { ...newEvent({ x: 3, y: 3 }), name: "Guard" };
  const [mara, twin] = ["mara", "twin"].map((id, x) => ({ ...newEvent({ x, y: 0 }), id, name: "Mara" }));
  const bell = { ...newEvent({ x: 2, y: 0 }), id: "bell", name: "Bell" };
  guard.pages[0]!.commands = [
    { type: "eraseEvent", eventId: "mara" },
    { type: "eraseEvent", eventId: "bell" },
    { type: "eraseEvent", eventId: guard.id },
  ];
  store().mutateMap("Add", "map-green", (map) => ({ ...map, events: [guard, mara!, bell] }));
  store().mutateMap("Add", "map-moor", (map) => ({ ...map, events: [{ ...twin!, id: "twin" }] }));
  store().setInspectorSelection({ type: "event", mapId: "map-green", id: guard.id });
  useWorkbench.getState().setShowInspector(true);
  set({ selection: null, pointer: { x: 5, y: 5 } });
  copyOnShow();
  for (let count = 0; count < 2; count += 1) pasteClip();
  cutOnShow();
  for (let count = 0; count < 2; count += 1) pasteClip();
  expect(activeMap()!.events.map(({ name }) => name)).toEqual([
    "Guard",
    "Mara",
    "Bell",
    "Guard Copy",
    "Guard Copy 2",
    "Guard Copy 3",
  ]);
  const named = () =>
    activeMap()!
      .events.at(-1)!
      .pages[0]!.commands.map((command) => "eventId" in command && command.eventId);
  expect(named().slice(0, 2)).toEqual(["mara", "bell"]);
  store().setMap("map-moor");
  pasteClip();
  expect(named()).toEqual(["twin", "bell", activeMap()!.events.at(-1)!.id]);
});

it("keeps the id of a cut event once, although a duplicate of its map has an event with the same id", () => {
  const guard = { ...newEvent({ x: 3, y: 3 }), id: "guard" };
  store().mutateMap("Add", "map-green", (map) => ({ ...map, events: [guard] }));
  const duplicate = addMapCopy(activeMap()!);
  store().setInspectorSelection({ type: "event", mapId: "map-green", id: guard.id });
  useWorkbench.getState().setShowInspector(true);
  set({ selection: null, pointer: { x: 5, y: 5 } });
  const pasteOn = (mapId: string) => {
    store().setMap(mapId);
    pasteClip();
    return activeMap()!.events.map(({ id }) => id === guard.id);
  };
  cutOnShow();
  expect(pasteOn("map-green")).toEqual([true]);
  expect(pasteOn("map-green")).toEqual([true, false]);
  expect(pasteOn(duplicate.id)).toEqual([true, false]);
  expect(pasteOn("map-moor")).toEqual([false]);

  store().setMap(duplicate.id);
  store().setInspectorSelection({ type: "event", mapId: duplicate.id, id: guard.id });
  copyOnShow();
  const { bundle } = store().openedProject!;
  const others = bundle.maps.filter(({ id }) => id !== duplicate.id);
  store().loadProject({ rootPath: "/copy", bundle: { ...bundle, maps: others }, recoveryAvailable: false });
  set({ pointer: { x: 5, y: 5 } });
  expect(pasteOn("map-moor"), "in a copy of the project, the original map has the event").toEqual([
    false,
    false,
  ]);
});

it("says when a paste changes nothing, and adds no undo step", () => {
  const steps = store().historyPast.length;
  const said = () => store().output.at(-1)?.message;
  pasteClip();
  expect(said()).toMatch(/^Nothing has been copied yet/);
  copyOnShow();
  set({ pointer: { x: 1, y: 1 } });
  pasteClip();
  expect(said()).toBe("The map already matches what you copied.");
  expect(store().historyPast).toHaveLength(steps);
});

it("pastes a large area from another tileset", () => {
  const outdoor = createStarterTilesets().find(({ id }) => id === "tileset-outdoor")!;
  const size = 400;
  const forest = createMap("Forest", size, size, village.id, "map-forest");
  forest.layers[1]!.data.fill(OAK);
  store().mutateBundle("Add", (bundle) => {
    bundle.tilesets.push(outdoor);
    bundle.maps.push(forest, createMap("Field", size, size, outdoor.id, "map-field"));
  });
  store().setMap("map-forest");
  set({ selection: { mapId: "map-forest", x: 0, y: 0, width: size, height: size } });
  copySelection();
  store().setMap("map-field");
  set({ pointer: { x: 0, y: 0 } });
  pasteClip();
  expect(activeMap()!.layers[1]!.data.filter((tileId) => tileId === OAK)).toHaveLength(size * size);
});

it("leaves out walls that the map's tileset doesn't have, and blocks nothing in their place", () => {
  const outdoor = createStarterTilesets().find(({ id }) => id === "tileset-outdoor")!;
  const names = new Set(village.tiles.map(({ name }) => name));
  const floor = outdoor.tiles.find(({ name, autotileGroup }) => names.has(name) && !autotileGroup)!.id;
  const water = outdoor.tiles.find(({ name }) => name === "Still Water 1")!.id;
  store().mutateBundle("Add", (bundle) => {
    bundle.tilesets.push(outdoor);
    bundle.maps.push(createMap("Field", 8, 8, outdoor.id, "map-field"));
  });
  drawRectangle({ x: 3, y: 1 }, { x: 3, y: 3 }, true, { layerId: "layer-ground", tileId: floor });
  // Treetops above a wall and above the grass.
  store().mutateMap("Add treetops", "map-green", (map) =>
    addMapLayer(map, {
      id: "layer-treetops",
      name: "Treetops",
      role: "foreground",
      data: map.collision.map((_, cell) => (cell === 10 || cell === 25 ? OAK : -1)),
    }),
  );
  copySelection();
  store().setMap("map-field");
  drawRectangle({ x: 4, y: 6 }, { x: 4, y: 6 }, true, { layerId: "layer-ground", tileId: water });
  expect(state().closed).toBe("52");
  set({ pointer: { x: 4, y: 4 } });
  pasteClip();
  expect(state()).toEqual({ grass: 64, walls: "", closed: "52" });
  expect(cellsOf((index) => activeMap()!.layers[0]!.data[index] === floor)).toBe("38 46 54");
  expect(cellsOf((index) => activeMap()!.layers[2]!.data[index] === OAK)).toBe("37 52");
});

it("never calls a different common event with the same number in another project or by another author", () => {
  const withCommonEvents = (...names: string[]) => {
    const bundle = createSmallProject();
    for (const name of names) bundle.commonEvents.push({ ...newCommonEvent(bundle.commonEvents), name });
    return bundle;
  };
  const called = () =>
    activeMap()!.events.map(({ pages }) =>
      pages[0]!.commands.map((command) => {
        if (command.type !== "callCommonEvent") return command.type;
        const { commonEvents } = store().openedProject!.bundle;
        return commonEvents.find(({ id }) => id === command.commonEventId)?.name ?? command.commonEventId;
      }),
    );
  const first = withCommonEvents("Chime", "Chime", "警報", "Common Event 5");
  const mapId = first.maps[0]!.id;
  const event = newEvent({ x: 3, y: 3 });
  event.pages[0]!.commands = first.commonEvents.map(({ id }) => ({
    type: "callCommonEvent",
    commonEventId: id,
  }));
  first.maps[0]!.events = [event];
  store().loadProject({ rootPath: "/first", bundle: first, recoveryAvailable: false });
  store().setInspectorSelection({ type: "event", mapId, id: event.id });
  useWorkbench.getState().setShowInspector(true);
  set({ selection: null, pointer: { x: 4, y: 4 } });
  copyOnShow();
  pasteClip();
  const names = first.commonEvents.map(({ name }) => name);
  expect(called()).toEqual([names, names]);

  const pasteInto = (rootPath: string, bundle: ProjectBundle) => {
    store().loadProject({ rootPath, bundle, recoveryAvailable: false });
    set({ pointer: { x: 4, y: 4 } });
    pasteClip();
  };
  pasteInto("/copy", first);
  expect(activeMap()!.events[1]!.pages[0]!.commands).toEqual(event.pages[0]!.commands);

  // Another author has added three events at the same time as this one, whose events got new ids when they were saved.
  const merged = withCommonEvents("Chime", "Chime", "Bell", "Common Event 5");
  const [before, added] = [first.commonEvents.slice(0, 2), first.commonEvents.slice(2)];
  for (const others of merged.commonEvents.slice(2)) others.commands = [{ type: "exitEvent" }];
  const renumbered = added.map((own, index) => ({ ...own, id: `common-event-own${index}` }));
  merged.commonEvents.push(...renumbered);
  merged.maps[0]!.events = [];
  pasteInto("/first", merged);
  expect(activeMap()!.events[0]!.pages[0]!.commands).toMatchObject(
    [...before, ...renumbered].map(({ id }) => ({ commonEventId: id })),
  );

  const second = withCommonEvents("Lift", "Chime", "Gate", "Common Event 5");
  second.commonEvents.at(-1)!.commands = [{ type: "exitEvent" }];
  second.maps[0]!.events = [];
  pasteInto("/second", second);
  const missing = ["common-event-4.-", "common-event-5.Common-Event-5"];
  expect(called()).toEqual([[names[0], "Chime", "Chime", ...missing]]);

  // The same commands, copied from one common event into another.
  const pasted = activeMap()!.events[0]!.pages[0]!.commands;
  store().loadProject({ rootPath: "/first", bundle: first, recoveryAvailable: false });
  copyCommands(event.pages[0]!.commands, undefined);
  store().loadProject({ rootPath: "/second", bundle: second, recoveryAvailable: false });
  expect(commandsToPaste(undefined)).toEqual(pasted);
});

it("pastes events and areas into another project, also one with other tilesets", () => {
  const openOther = (rootPath: string) => {
    const bundle = createSmallProject();
    const tiles = village.tiles.map((tile) => ({ ...tile, id: tile.id + 1 }));
    bundle.tilesets.push({ ...village, id: "tileset-other", tiles });
    bundle.maps = [createMap("Other", 8, 8, "tileset-other", "map-other")];
    store().loadProject({ rootPath, bundle, recoveryAvailable: false });
    set({ pointer: { x: 4, y: 4 } });
    pasteClip();
  };
  copySelection();
  openOther("/area");
  expect(cellsOf((index) => activeMap()!.layers[1]!.data[index] === WALL + 1)).toBe("36 37 44 45");

  const guard = { ...newEvent({ x: 3, y: 3 }), name: "Guard" };
  store().mutateMap("Add", "map-other", (map) => ({ ...map, events: [guard] }));
  store().setInspectorSelection({ type: "event", mapId: "map-other", id: guard.id });
  useWorkbench.getState().setShowInspector(true);
  set({ selection: null });
  copyOnShow();
  openOther("/event");
  expect(activeMap()!.events).toMatchObject([{ name: "Guard", x: 4, y: 4 }]);
});

it("pastes no unrelated tiles if the tileset has a different picture in another project", () => {
  const tiles = village.tiles.map(({ id }) => plainTile(id));
  const moon = { ...village, assetId: "asset-moon", tiles };
  cutSelection();
  store().mutateBundle("Change tileset image", ({ tilesets }) => {
    tilesets[tilesets.findIndex(({ id }) => id === moon.id)] = moon;
  });
  set({ pointer: { x: 1, y: 1 } });
  pasteClip();
  expect(state().walls, "in this project, the map still has the tiles with these ids").toBe("9 10 17 18");

  const bundle = createSmallProject();
  bundle.tilesets.push(moon);
  bundle.maps = [createMap("Moon", 8, 8, village.id, "map-moon")];
  store().loadProject({ rootPath: "/moon", bundle, recoveryAvailable: false });
  const before = state();
  set({ pointer: { x: 4, y: 4 } });
  pasteClip();
  expect(state()).toEqual(before);
  expect(store().output.at(-1)?.message).toMatch(/its tileset doesn't have the copied tiles/);
});

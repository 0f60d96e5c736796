import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { createContourTileset } from "@halvane/shared/fixtures/contour-tileset";
import type { Cell } from "@halvane/shared/maps/cells";
import { createMap } from "@halvane/shared/maps/create-map";
import type { CellRect } from "@halvane/shared/maps/map-points";
import { plainTile } from "@halvane/shared/maps/plain-tiles";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { beforeEach, describe, expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { resetViewState } from "../view-state/create-view-state";
import { copySelection, pasteClip } from "./clipboard";
import { copyPiece } from "./copied-piece";
import { useMapEditor } from "./map-editor-state";
import { activeMap } from "./painting/edit-active-map";
import { pieceForTileset } from "./piece-for-tileset";
import { placeStamp } from "./stamps/place-stamp";

/** A tileset with a tile for each "terrain name". Tiles without a text are numbered. */
const tilesetOf = (id: string, ...texts: string[]): Tileset => ({
  ...createContourTileset(),
  id,
  tiles: texts.map((text, tileId) => {
    const [terrain, name] = text.split(" ");
    return { ...plainTile(tileId), ...(terrain && name && { terrain, name }) };
  }),
});

it.each([
  ["by name", ["oak Oak", "pine Pine"], ["pine Pine", "fir Fir", "oak Oak"], [2, 0]],
  [
    "by terrain if different objects have the same name",
    ["shop Door", "house Door"],
    ["house Door", "shop Door"],
    [1, 0],
  ],
  [
    "by id if several tiles have the same name and terrain",
    ["grass Grass", "grass Grass"],
    ["grass Grass", "grass Grass"],
    [0, 1],
  ],
  ["by id between the author's own tilesets", ["wall Wall", ""], ["", ""], [0, 1]],
])("finds tiles %s", (_, here, there, expected) => {
  const [from, to] = [tilesetOf("here", ...here), tilesetOf("there", ...there)];
  const map = createMap("Map", 2, 1, from.id, "map");
  map.layers[1]!.data = [0, 1];
  const piece = copyPiece(map, { mapId: map.id, x: 0, y: 0, width: 2, height: 1 })!;
  expect(pieceForTileset(piece, from, to, [])!.cells.layers["layer-details"]).toEqual(expected);
});

describe("pasting from a field into a village of the same genre pack", () => {
  const store = useEditorStore.getState;
  const project = () => store().openedProject!.bundle;
  const WHOLE_MAP = { x: 0, y: 0, width: 9, height: 9 };

  beforeEach(() => {
    const bundle = createProjectBundle({
      ...DEFAULT_PROJECT_OPTIONS,
      template: "blank",
      genrePackId: "fantasy",
    });
    for (const name of ["field", "village"])
      bundle.maps.push(createMap(name, 9, 9, `tileset-fantasy-${name}`, `map-${name}`));
    store().loadProject({ rootPath: "/fantasy", bundle, recoveryAvailable: false });
    resetViewState();
  });

  function place(name: string, mapId: string, ...corners: Cell[]) {
    store().setMap(mapId);
    const { tilesetId } = activeMap()!;
    const stamp = project().mapStamps.find((other) => other.name === name && other.tilesetId === tilesetId)!;
    for (const corner of corners) placeStamp(stamp, corner);
  }

  function paste(area: CellRect, pointer: Cell = area) {
    store().setMap("map-field");
    useMapEditor.setState({ tool: "marquee", selection: { mapId: "map-field", ...area } });
    copySelection();
    store().setMap("map-village");
    useMapEditor.setState({ pointer });
    pasteClip();
  }

  it("pastes a house on the ground that is there", () => {
    const cells = () => [activeMap()!.collision, ...activeMap()!.layers.map(({ data }) => data)];
    place("Garden Cottage", "map-field", { x: 1, y: 1 });
    place("Garden Cottage", "map-village", { x: 1, y: 1 });
    const placed = cells();
    store().undo();
    const grass = cells();
    for (const area of [{ x: 1, y: 1, width: 7, height: 6 }, WHOLE_MAP]) {
      paste(area);
      expect(cells()).toEqual(placed);
      store().undo();
    }
    // The village has no tiles for the field's grass.
    paste({ x: 0, y: 8, width: 9, height: 1 });
    expect(cells()).toEqual(grass);
  });

  it("pastes a wood without holes in its trees, and changes nothing the second time", () => {
    const tilesAboveGround = () => {
      const { layers, tilesetId } = activeMap()!;
      const { tiles } = project().tilesets.find(({ id }) => id === tilesetId)!;
      const names = new Map(tiles.map(({ id, name }) => [id, name]));
      const above = layers.filter(({ role }) => role !== "ground");
      return layers[0]!.data.map((_, cell) => above.flatMap(({ data }) => names.get(data[cell]!) ?? []));
    };
    place("Oak", "map-field", { x: 1, y: 1 }, { x: 2, y: 2 }, { x: 3, y: 1 }, { x: 2, y: 3 });
    const wood = tilesAboveGround();
    expect(activeMap()!.layers.length).toBeGreaterThan(3);
    // The trees' tops are outside the copied area.
    paste({ ...WHOLE_MAP, y: 2, height: 7 });
    expect(tilesAboveGround()).toEqual(wood);
    store().undo();
    paste(WHOLE_MAP);
    expect(tilesAboveGround()).toEqual(wood);
    const pasted = activeMap();
    pasteClip();
    expect(activeMap()).toBe(pasted);
  });

  it("leaves no invisible wall where a tree from the map's edge is pasted", () => {
    place("Oak", "map-village", { x: 2, y: 2 });
    const expected = activeMap()!.collision;
    store().undo();
    place("Oak", "map-field", { x: 0, y: 0 });
    store().mutateMap("Block", "map-field", (map) => ({
      ...map,
      collision: map.collision.map((isBlocked, cell) => isBlocked || cell < 9),
    }));
    paste({ x: 0, y: 0, width: 6, height: 6 }, { x: 2, y: 2 });
    expect(activeMap()!.collision).toEqual(expected);
  });
});

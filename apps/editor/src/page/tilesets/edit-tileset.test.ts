import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { tileRect } from "@halvane/shared/maps/sheet-geometry";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { MapStampSchema } from "@halvane/shared/model/map-stamps";
import { expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { changeGeometry, changeImage } from "./edit-tileset";
import { mapsShowingMore, seenOnSheet } from "./missing-tiles";

const store = useEditorStore.getState;

it("lets maps follow a new tile size, unless their cells had another size than the tiles", () => {
  const bundle = createSmallProject();
  const [tileset] = bundle.tilesets;
  const [village, cave] = bundle.maps;
  cave!.tileWidth = 99;
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const cells = () => store().openedProject!.bundle.maps.map((map) => [map.tileWidth, map.tileHeight]);
  const before = cells();
  // "32" is typed digit by digit.
  for (const width of [3, 32]) {
    changeGeometry(tileset!.id, "tileWidth", "Change tileset tile width", width);
  }
  changeGeometry(tileset!.id, "tileHeight", "Change tileset tile height", 48);
  expect(cells()).toEqual([[32, 48], before[1]]);
  expect(village!.tilesetId).toBe(tileset!.id);
  for (let step = 0; step < 3; step += 1) store().undo();
  expect(cells()).toEqual(before);
});

it("cuts a sheet by its own breadth, also into other tiles", () => {
  const bundle = createSmallProject();
  const [tileset] = bundle.tilesets;
  const { tileWidth, tileHeight, tiles } = tileset!;
  const sheet = (name: string, columns: number, rows: number) =>
    importedAsset({ name, relativePath: `${name}.png`, type: "image" }, "tilesets", {
      width: columns * tileWidth,
      height: rows * tileHeight,
    });
  const [broad, narrow] = [sheet("broad", tiles.length, 1), sheet("narrow", 1, 1)];
  bundle.assets.push(broad, narrow);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const current = () => store().openedProject!.bundle.tilesets[0]!;
  const choose = ({ id, metadata }: Asset) => {
    changeImage(current(), id);
    const { width, height } = metadata;
    const missing = mapsShowingMore(store().openedProject!.bundle.maps, current(), {
      width: width!,
      height: height!,
    });
    return { columns: current().columns, isBlackSomewhere: missing.length > 0 };
  };
  changeImage(current(), undefined);
  expect(choose(broad)).toEqual({ columns: tiles.length, isBlackSomewhere: false });
  expect(choose(narrow)).toEqual({ columns: 1, isBlackSomewhere: true });
  choose(broad);
  // "32" is typed digit by digit.
  for (const width of [3, 32]) changeGeometry(tileset!.id, "tileWidth", "Change tileset tile width", width);
  expect(current().columns).toBe(Math.floor(broad.metadata.width! / 32));
});

/** What each cell of the project's maps shows: a place on the sheet. */
const seenOnMaps = ({ maps, tilesets }: ProjectBundle) => {
  const places = new Map(
    tilesets[0]!.tiles.map(({ id, atlasIndex = id }) => [id, tileRect(tilesets[0]!, atlasIndex)]),
  );
  return maps.map(({ layers }) => layers.map(({ data }) => data.map((tileId) => places.get(tileId))));
};

it("maps look as before when the columns come into use that another program has added to the sheet", () => {
  const bundle = createSmallProject();
  const tileset = bundle.tilesets[0]!;
  const { id, tileWidth, tileHeight, columns } = tileset;
  const size = { width: (columns + 2) * tileWidth, height: 3 * tileHeight };
  const sheet = importedAsset({ name: "sheet", relativePath: "sheet.png", type: "image" }, "tilesets", size);
  tileset.assetId = sheet.id;
  // Shipped tilesets have thousands of tiles, which an own sheet has no pictures for.
  for (let id = 8; id < 32; id += 1) tileset.tiles.push({ ...tileset.tiles[0]!, id });
  bundle.assets.push(sheet);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const before = seenOnMaps(bundle);
  const project = () => store().openedProject!.bundle;
  const setColumns = (value: number) => changeGeometry(id, "columns", "Change tileset columns", value);

  // Less, or more than there is, would take pictures away.
  for (const wanted of [1, columns - 1]) setColumns(wanted);
  expect(project()).toBe(bundle);
  setColumns(99);
  expect(project().tilesets[0]!.columns).toBe(columns + 2);
  expect(seenOnMaps(project())).toEqual(before);
  const ids = project().tilesets[0]!.tiles.map((tile) => tile.id);
  const places = project().tilesets[0]!.tiles.map(({ atlasIndex }) => atlasIndex);
  expect(new Set(ids).size).toBe(ids.length);
  expect(new Set(places).size).toBe(ids.length);
  expect(ids.length).toBe(tileset.tiles.length + 3 * 2);
  // The sheet may grow downwards as well.
  const offered = seenOnSheet(project().tilesets[0]!, [], { ...size, height: 5 * tileHeight });
  expect(offered.tileset.tiles).toHaveLength(5 * (columns + 2));
  store().undo();
  expect(project()).toEqual(bundle);

  // Taken back over there.
  setColumns(columns + 2);
  store().mutateBundle("Crop", ({ assets }) => {
    assets.at(-1)!.metadata.width = columns * tileWidth;
  });
  setColumns(columns);
  expect(project().tilesets[0]!.columns).toBe(columns);
  expect(seenOnMaps(project())).toEqual(before);
});

it("offers to paint with what the sheet has a picture of", () => {
  const { tilesets } = createSmallProject();
  const tileset = tilesets[0]!;
  const stamp = (id: string, tileIds: number[]) =>
    MapStampSchema.parse({
      id,
      name: id,
      category: "Things",
      tilesetId: tileset.id,
      width: tileIds.length,
      height: 1,
      cells: tileIds.map((tileId, x) => ({ x, y: 0, layer: "ground", tileId })),
    });
  const stamps = [stamp("bush", [0, 1]), stamp("house", [1, tileset.tiles.at(-1)!.id])];
  const twoTiles = { width: 2 * tileset.tileWidth, height: tileset.tileHeight };
  expect(seenOnSheet({ ...tileset, columns: 2 }, stamps, twoTiles)).toMatchObject({
    tileset: { tiles: tileset.tiles.slice(0, 2) },
    stamps: [stamps[0]],
  });
  expect(seenOnSheet(tileset, stamps, undefined).tileset).toBe(tileset);
});

import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Asset } from "@halvane/shared/model/assets";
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
    changeGeometry(
      store().openedProject!.bundle.tilesets[0]!,
      "tileWidth",
      "Change tileset tile width",
      width,
    );
  }
  changeGeometry(store().openedProject!.bundle.tilesets[0]!, "tileHeight", "Change tileset tile height", 48);
  expect(cells()).toEqual([[32, 48], before[1]]);
  expect(village!.tilesetId).toBe(tileset!.id);
  for (let step = 0; step < 3; step += 1) store().undo();
  expect(cells()).toEqual(before);
});

it("cuts a sheet by its own breadth, also into other tiles, unless the author has set the columns himself", () => {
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
  for (const width of [3, 32]) changeGeometry(current(), "tileWidth", "Change tileset tile width", width);
  expect(current().columns).toBe(Math.floor(broad.metadata.width! / 32));
  changeGeometry(current(), "columns", "Change tileset columns", 5);
  changeGeometry(current(), "tileWidth", "Change tileset tile width", tileWidth);
  expect(choose(broad).columns).toBe(5);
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

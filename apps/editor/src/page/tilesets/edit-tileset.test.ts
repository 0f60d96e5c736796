/*
 * Tests how edits of a tileset's image, cut and tiles affect its maps, stamps and validation
 * issues. Most tests load a project into the editor's store, call the same functions as the page,
 * and compare the bundle that the store then holds. The store is shared between tests, so a test
 * that uses it has to load its own project first. An edit puts a new bundle into the store, so the
 * helpers are functions that read the state again at each call, while a value kept in a constant
 * stays as it was.
 */
import { readFile } from "node:fs/promises";
import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { expandGenrePack } from "@halvane/shared/content/packs/expand-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { resizeMapAnchored } from "@halvane/shared/maps/resize-map";
import { tileRect } from "@halvane/shared/maps/sheet-geometry";
import { groundsOf } from "@halvane/shared/maps/terrain/grounds";
import type { Asset } from "@halvane/shared/model/assets";
import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { MapStampSchema } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import { type Tileset, TilesetSchema } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { compatibleStamps } from "../map/stamps/place-stamp";
import { useEditorStore } from "../store/editor-store";
import { changeGeometry, changeImage, tileEditor } from "./edit-tileset";
import { assignmentsOnSheet, mapsWithMissingTiles, withoutMissingTiles } from "./missing-tiles";

const store = useEditorStore.getState;

it("resizes map cells with the tile size, unless the map's cells already had a different size", () => {
  const bundle = createSmallProject();
  const [tileset] = bundle.tilesets;
  const [village, cave] = bundle.maps;
  // Only the width differs, but a map has to match in both directions to follow its tileset.
  cave!.tileWidth = 99;
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const cells = () => store().openedProject!.bundle.maps.map((map) => [map.tileWidth, map.tileHeight]);
  const before = cells();
  // "32" is typed digit by digit.
  for (const width of [3, 32]) {
    // At 3, the matching map gets cells 3 wide too. If it didn't follow this step, it would no
    // longer match the tileset when 32 arrives.
    changeGeometry(tileset!.id, "tileWidth", "Change tileset tile width", width);
  }
  changeGeometry(tileset!.id, "tileHeight", "Change tileset tile height", 48);
  // The second map keeps its height as well as its width of 99.
  expect(cells()).toEqual([[32, 48], before[1]]);
  expect(village!.tilesetId).toBe(tileset!.id);
  // There were three edits, 3, 32 and 48, and each is a step of its own. The maps' cells return in
  // the same steps as the tileset.
  for (let step = 0; step < 3; step += 1) store().undo();
  expect(cells()).toEqual(before);
});

it("reports each edited tile with a wrong value, until it is corrected", () => {
  const bundle = createSmallProject();
  const [tileset] = bundle.tilesets;
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  // Object keys are strings, and the editor looks up numeric tile ids in a set, hence the
  // conversion. The change runs once for each chosen tile, which picks its own region by id.
  const setRegions = (regions: Record<number, number>) =>
    tileEditor(tileset!, Object.keys(regions).map(Number))("Change tile region", (tile) => {
      tile.region = regions[tile.id]!;
    });
  const faultyTiles = () =>
    store().validationIssues.flatMap(({ location }) => /tiles\.(\d+)\.region/.exec(location)?.[1] ?? []);
  setRegions({ 0: 7, 2: 999 });
  expect(faultyTiles()).toEqual(["2"]);
  // Tile 2 isn't part of this edit, and only changed tiles are validated again, so its earlier
  // issue has to be kept while the one for tile 0 is added.
  setRegions({ 0: 999 });
  expect(faultyTiles()).toEqual(["0", "2"]);
  setRegions({ 0: 7, 2: 7 });
  expect(faultyTiles()).toEqual([]);
  // The issues have to follow an undo as well, which brings back both wrong regions at once.
  store().undo();
  expect(faultyTiles()).toEqual(["0", "2"]);
});

it("uses all columns of a sheet, even after the tile size has changed", () => {
  const bundle = createSmallProject();
  const [tileset] = bundle.tilesets;
  const { tileWidth, tileHeight, tiles } = tileset!;
  const sheet = (name: string, columns: number, rows: number) =>
    importedAsset({ name, relativePath: `${name}.png`, type: "image" }, "tilesets", {
      width: columns * tileWidth,
      height: rows * tileHeight,
    });
  // The broad sheet has all tiles in one row. The narrow one has room for a single tile, so maps
  // that use others lose their pictures.
  const [broad, narrow] = [sheet("broad", tiles.length, 1), sheet("narrow", 1, 1)];
  bundle.assets.push(broad, narrow);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const current = () => store().openedProject!.bundle.tilesets[0]!;
  const choose = ({ id, metadata }: Asset) => {
    changeImage(tileset!.id, id);
    const { width, height } = metadata;
    const missing = mapsWithMissingTiles(store().openedProject!.bundle.maps, current(), {
      width: width!,
      height: height!,
    });
    return { columns: current().columns, isBlackSomewhere: missing.length > 0 };
  };
  // Starts without a picture, because choosing the image that is already set does nothing.
  changeImage(tileset!.id, undefined);
  expect(choose(broad)).toEqual({ columns: tiles.length, isBlackSomewhere: false });
  expect(choose(narrow)).toEqual({ columns: 1, isBlackSomewhere: true });
  choose(broad);
  // At 3, the columns are counted anew but no tiles are added, as 3 is below the smallest size for
  // that. The count still equals the sheet's, so 32 counts again instead of keeping it as the
  // author's number.
  for (const width of [3, 32]) changeGeometry(tileset!.id, "tileWidth", "Change tileset tile width", width);
  // Rounded down, since a column that is only partly on the sheet can't be used.
  expect(current().columns).toBe(Math.floor(broad.metadata.width! / 32));
});

it("cuts an imported sheet for the tileset that the guide adds with a text editor", async () => {
  const guide = await readFile(new URL("../../../../../docs/how-to.md", import.meta.url), "utf8");
  // The test depends on the guide's formatting: the line of JSON has to stand between backticks
  // after a comma and begin with `schemaVersion`.
  const line = /`, (\{ "schemaVersion".*\})`/.exec(guide)![1]!;
  const bundle = createSmallProject();
  const tileset = TilesetSchema.parse(JSON.parse(line));
  const size = { width: 16 * tileset.tileWidth, height: 16 * tileset.tileHeight };
  const file = { name: "desert", relativePath: "desert.png", type: "image" } as const;
  const sheet = importedAsset(file, "tilesets", size);
  bundle.tilesets.push(tileset);
  bundle.assets.push(sheet);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  changeImage(tileset.id, sheet.id);
  const cut = store().openedProject!.bundle.tilesets.at(-1)!;
  // The columns come from the sheet's width and the missing tiles are added: 16 × 16 = 256.
  expect(cut).toMatchObject({ assetId: sheet.id, columns: 16, tiles: { length: 256 } });
});

/** Returns the position on the sheet that each cell of the project's maps shows. */
const seenOnMaps = ({ maps, tilesets }: ProjectBundle) => {
  // A tile without `atlasIndex` lies at the place that equals its id. A cell whose id has no tile
  // gives undefined. Comparing places instead of ids lets a tileset renumber its places without
  // failing the test, as long as the pictures stay.
  const places = new Map(
    tilesets[0]!.tiles.map(({ id, atlasIndex = id }) => [id, tileRect(tilesets[0]!, atlasIndex)]),
  );
  return maps.map(({ layers }) => layers.map(({ data }) => data.map((tileId) => places.get(tileId))));
};

it("keeps the look of maps when the tileset gets more columns", () => {
  const bundle = createSmallProject();
  const tileset = bundle.tilesets[0]!;
  const { id, tileWidth, tileHeight, columns } = tileset;
  // Two columns wider than the tileset, with three rows, so there is something to gain.
  const size = { width: (columns + 2) * tileWidth, height: 3 * tileHeight };
  const sheet = importedAsset({ name: "sheet", relativePath: "sheet.png", type: "image" }, "tilesets", size);
  tileset.assetId = sheet.id;
  // Shipped tilesets have thousands of tiles, and the author's own sheet has no pictures for them.
  for (let id = 8; id < 32; id += 1) tileset.tiles.push({ ...tileset.tiles[0]!, id });
  bundle.assets.push(sheet);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const before = seenOnMaps(bundle);
  const project = () => store().openedProject!.bundle;
  const setColumns = (value: number) => changeGeometry(id, "columns", "Change tileset columns", value);

  // Fewer columns would hide tiles, so the change is ignored.
  for (const wanted of [1, columns - 1]) setColumns(wanted);
  // The same object, not just an equal one: an ignored change must not reach the store.
  expect(project()).toBe(bundle);
  // The number is limited to the sheet, so 99 ends at `columns + 2`.
  setColumns(99);
  expect(project().tilesets[0]!.columns).toBe(columns + 2);
  expect(seenOnMaps(project())).toEqual(before);
  const ids = project().tilesets[0]!.tiles.map((tile) => tile.id);
  const places = project().tilesets[0]!.tiles.map(({ atlasIndex }) => atlasIndex);
  expect(new Set(ids).size).toBe(ids.length);
  // After the change, the list is in the order of the sheet: the tile at position n has
  // `atlasIndex` n.
  expect(places).toEqual(ids.map((_, place) => place));
  // Two new columns in three rows add 6 tiles. The tiles that lie beyond the sheet are kept.
  expect(ids.length).toBe(tileset.tiles.length + 3 * 2);
  // The sheet may also get more rows.
  const offered = withoutMissingTiles(project().tilesets[0]!, [], { ...size, height: 5 * tileHeight });
  expect(offered.tileset.tiles).toHaveLength(5 * (columns + 2));
  store().undo();
  expect(project()).toEqual(bundle);

  // Another program crops the sheet to its old size.
  setColumns(columns + 2);
  store().mutateBundle("Crop", ({ assets }) => {
    assets.at(-1)!.metadata.width = columns * tileWidth;
  });
  // The limits are the tileset's columns and the sheet's, whichever is smaller. Now that the sheet
  // is the narrower one, the number may go down, but not below what the sheet holds.
  setColumns(columns);
  expect(project().tilesets[0]!.columns).toBe(columns);
  expect(seenOnMaps(project())).toEqual(before);
});

it("offers only tiles with a picture for painting", () => {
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
  // The house also needs the last tile, which isn't on a sheet of two tiles. One missing tile is
  // enough to withhold the whole stamp.
  const stamps = [stamp("bush", [0, 1]), stamp("house", [1, tileset.tiles.at(-1)!.id])];
  const twoTiles = { width: 2 * tileset.tileWidth, height: tileset.tileHeight };
  expect(withoutMissingTiles({ ...tileset, columns: 2 }, stamps, twoTiles)).toMatchObject({
    tileset: { tiles: tileset.tiles.slice(0, 2) },
    stamps: [stamps[0]],
  });
  // Without a known sheet size, no tile counts as missing, and the tileset itself is returned.
  expect(withoutMissingTiles(tileset, stamps, undefined).tileset).toBe(tileset);
});

it("assigns an autotile layout only to tiles on the sheet, after a small sheet has replaced a large one", () => {
  const places = Array.from({ length: 100 }, (_, id) => ({ id, name: `Tile ${id}`, color: "#808080" }));
  const tileset = TilesetSchema.parse({
    ...createSmallProject().tilesets[0],
    ...{ tileWidth: 32, tileHeight: 32, columns: 10, tiles: places },
  });
  // 10 columns × 5 rows, while the tileset still lists 100 tiles.
  const fiftyTiles = { width: 320, height: 160 };
  const assignedFrom = (first: number) =>
    assignmentsOnSheet("blob47", tileset.tiles[first]!, tileset, fiftyTiles);
  // The 47 variants take the indexes 3 to 49, and 49 is the last place on the sheet. From 4 they
  // would need index 50, and then none is assigned rather than a part.
  expect(assignedFrom(3).at(-1)).toEqual({ tileIndex: 49, mask: 255 });
  expect(assignedFrom(4)).toEqual([]);
});

const project = () => store().openedProject!.bundle;

/** Opens a project as if it were read from the disk. */
function open(bundle: ProjectBundle) {
  // The trip through JSON drops undefined properties and separates objects that were shared in
  // memory, so the tests see only what a saved project keeps.
  const read = ProjectBundleSchema.parse(JSON.parse(JSON.stringify(bundle)));
  store().loadProject({ rootPath: "/willow", bundle: read, recoveryAvailable: false });
}

/**
 * Opens maps of the sample game with several sheets to choose from. `redrawn` has the size of the village's sheet.
 */
function openSampleWithSheets() {
  // Keeps a single tileset with its maps and stamps, so `maps[0]` and the compared stamp lists
  // belong to it. The imported sheets get fixed ids.
  const sample = createSampleProjectBundle();
  const tilesets = sample.tilesets.filter(({ id }) => id === "tileset-village");
  const maps = sample.maps.filter(({ tilesetId }) => tilesetId === "tileset-village");
  const assets = sample.assets.filter(({ category }) => category === "tilesets");
  const mapStamps = sample.mapStamps.filter(({ tilesetId }) => tilesetId === "tileset-village");
  const bundle = { ...createSmallProject(), tilesets, maps, assets, mapStamps };
  const pack = expandGenrePack(PACKS[0]!);
  const imported = (name: string, size: { width: number; height: number }) => ({
    ...importedAsset({ name, relativePath: `assets/${name}.png`, type: "image" }, "tilesets", size),
    id: `asset-${name}`,
  });
  const village = bundle.assets.find(({ id }) => id === "asset-tileset-village")!;
  const { width, height } = village.metadata;
  const bought = imported("bought", { width: 640, height: 400 });
  const redrawn = imported("redrawn", { width: width!, height: height! });
  const packed = pack.assets.find(({ id }) => id === "asset-tileset-fantasy-crypt")!;
  const strip = imported("strip", { width: 8, height: 80 });
  open({ ...bundle, assets: [...bundle.assets, bought, redrawn, strip, packed] });
  return { village, bought, redrawn, strip, packed };
}

it("gives each picture its own tiles, including the author's edits", () => {
  const { village, bought, redrawn, strip, packed } = openSampleWithSheets();
  const tileset = () => project().tilesets.find(({ id }) => id === "tileset-village")!;
  const show = (asset: Asset | undefined) => changeImage(tileset().id, asset?.id);
  const shipped = tileset();
  const shippedOnes = () => tileset().tiles.slice(0, shipped.tiles.length);
  const houses = () => compatibleStamps(project(), shipped.id);
  const opened = project();

  show(bought);
  // The width is set first and the height second, as two edits, so the tileset passes through a
  // state with tiles that aren't square.
  for (const field of ["tileWidth", "tileHeight"] as const) changeGeometry(shipped.id, field, "Cut", 16);
  const offered = () => withoutMissingTiles(tileset(), [], { width: 640, height: 400 }).tileset.tiles;
  const tiles = offered();
  // Each tile is a plain one whose id is its place, so no name from the village is left on the
  // bought sheet.
  expect(tiles.map(({ id, name }) => [id, name])).toEqual(tiles.map((_, id) => [id, `Tile ${id}`]));
  // 640 / 16 = 40 columns and 400 / 16 = 25 rows.
  expect(tiles).toHaveLength(1000);
  expect(new Set(groundsOf(tileset()))).toHaveProperty("size", tileset().tiles.length);
  // Tile 7 is now the last one that differs from a plain tile, so the tiles 0 to 7 have to be
  // stored for this sheet: the 8 counted near the end of the test.
  tileEditor(tileset(), [7])("Rename tile", (tile) => {
    tile.name = "Fence";
  });
  const fenced = offered();

  // The stamps were drawn with the village's picture, so they aren't offered for another one.
  expect(houses()).toEqual([]);

  // The strip is narrower than one tile until the tile size is changed.
  show(strip);
  // With a width of 8 the strip has one column, and with a height of 8 it has 80 / 8 = 10 rows.
  for (const field of ["tileWidth", "tileHeight"] as const) changeGeometry(shipped.id, field, "Cut", 8);
  expect(
    withoutMissingTiles(tileset(), [], { width: 8, height: 80 }).tileset.tiles.map(({ id }) => id),
  ).toEqual(Array.from({ length: 10 }, (_, id) => id));

  show(packed);
  // The packed sheet brings its own cut. The size of 8 that was set for the strip must not carry
  // over.
  expect(tileset()).toMatchObject({ tileWidth: 32, columns: 32 });
  expect(tileset().tiles.slice(0, 500)).toEqual(
    expandGenrePack(PACKS[0]!)
      .tilesets.find(({ assetId }) => assetId === packed.id)!
      .tiles.slice(0, 500),
  );
  // A different asset, but of the village's size, so the shipped tiles have to fit it again.
  show(redrawn);
  expect(shippedOnes()).toEqual(shipped.tiles);
  // The author opens the project again the next day.
  open(project());
  show(bought);
  // The cut of 16 and the renamed fence return together, although other pictures and a reopened
  // project came in between.
  expect(offered()).toEqual(fenced);
  show(undefined);
  show(village);
  expect(shippedOnes()).toEqual(shipped.tiles);
  expect(store().validationIssues.filter(({ id }) => id.startsWith("map-tile"))).toEqual([]);

  // The stamps were only hidden, not deleted, and are offered again with the village's picture.
  expect(houses()).toEqual(opened.mapStamps);
  // Tiles that can be derived again aren't stored.
  expect(Object.entries(tileset().leftSheets!).map(([path, { tiles }]) => [path, tiles.length])).toEqual([
    [strip.path, 1],
    [bought.path, 8],
  ]);

  openSampleWithSheets();
  // Removing the picture changes the look of the maps too, so it gives the same message. Each
  // choice is undone before the next one, so that both start from the opened project.
  for (const picture of [undefined, bought]) {
    show(picture);
    expect(store().output.at(-1)!.message).toMatch(/^2 maps look different now/);
    store().undo();
  }
  expect(project().tilesets).toEqual(opened.tilesets);
  expect(project().maps).toEqual(opened.maps);
});

it("restores tiles, maps and stamps when the author tries other pictures and returns to the first one", () => {
  const { village, bought, redrawn, packed } = openSampleWithSheets();
  const id = "tileset-village";
  const tileset = () => project().tilesets.find((candidate) => candidate.id === id)!;
  const shipped = tileset();
  const grown = { ...village.metadata, height: village.metadata.height! + 2 * shipped.tileHeight };
  // Has the path of `bought` under a different id. Left sheets are stored by path, so the two
  // assets share an entry.
  const copy = { ...bought, id: "asset-copy" };
  // Each case replaces a few fields of the shipped tileset, and the result has to survive the
  // whole round of pictures.
  const cases: [string, Partial<Tileset>][] = [
    ["as it is shipped", {}],
    ["cut otherwise", { margin: 2 }],
    ["without a picture", { assetId: undefined }],
    // Earlier versions of the editor kept the shipped tiles when the author chose a different sheet.
    [
      "a bought sheet that its author has worked with",
      {
        assetId: bought.id,
        columns: 20,
        tiles: shipped.tiles.map((tile) => (tile.id === 3 ? { ...tile, name: "Mine" } : tile)),
      },
    ],
  ];
  // The author has inverted the collision of every seventh cell by hand.
  store().mutateMap("Mark", project().maps[0]!.id, (map) => ({
    ...map,
    collision: map.collision.map((isClosed, index) => isClosed !== (index % 7 === 0)),
  }));
  const begun = project();
  for (const [name, changes] of cases) {
    open({ ...begun, assets: [...begun.assets, copy], tilesets: [{ ...shipped, ...changes }] });
    const { maps, mapStamps } = project();
    // `leftSheets` is left out of the comparison, because it may grow with each picture that is
    // tried.
    const { leftSheets: _, ...before } = tileset();
    for (const picture of [redrawn, packed, bought, copy, undefined, village]) {
      changeImage(id, picture?.id);
      // Reopens the project after each choice, so a return can't depend on anything that is only
      // in memory.
      open(project());
    }
    // Goes back to the picture with which the case began, which is none in one case and the bought
    // sheet in another.
    changeImage(id, before.assetId);
    const { leftSheets: __, ...after } = tileset();
    expect(after, name).toEqual(before);
    expect(project().maps, name).toEqual(maps);
    expect(compatibleStamps(project(), id), name).toEqual(mapStamps);
  }

  // The map may be resized while the tileset has a different picture.
  open(begun);
  const resize = (map: GameMap) => resizeMapAnchored(map, map.width + 3, map.height - 2, "bottom-right");
  // The expected map is resized with its own picture on display. Resizing it under the bought
  // sheet and then returning must give the same result.
  const resized = resize(project().maps[0]!);
  changeImage(id, bought.id);
  store().mutateMap("Resize", resized.id, resize);
  changeImage(id, village.id);
  expect(project().maps[0]).toEqual(resized);

  // Another program has added rows to the shipped picture.
  open({
    ...begun,
    assets: begun.assets.map((asset) => (asset.id === village.id ? { ...asset, metadata: grown } : asset)),
  });
  for (const asset of [bought, village]) changeImage(id, asset.id);
  expect(tileset().tiles.slice(0, shipped.tiles.length)).toEqual(shipped.tiles);
  // The two added rows get tiles of their own, so the count equals all places on the taller sheet.
  expect(tileset().tiles).toHaveLength((grown.height / 32) * shipped.columns);
});

it("updates collision with the tiles, except where the author has set it by hand", () => {
  const { bought, village } = openSampleWithSheets();
  const marks = () => project().maps.map(({ collision }) => collision);
  const before = marks();
  // With the new picture, no tile is blocked. A door that the author has opened must still be open when the old
  // picture returns.
  for (const asset of [bought, village]) changeImage("tileset-village", asset.id);
  expect(marks()).toEqual(before);

  const bundle = createSmallProject();
  const [map] = bundle.maps;
  const { id: wall } = bundle.tilesets[0]!.tiles[0]!;
  const [ground] = map!.layers;
  // The first four cells show the wall, and the others hold -1, which no tile explains.
  ground!.data = ground!.data.map((_, index) => (index < 4 ? wall : -1));
  map!.collision = map!.collision.map((_, index) => index === 1 || index === 5);
  open(bundle);
  const setKind = (collisionKind: "blocked" | "passable") =>
    tileEditor(project().tilesets[0]!, [wall])("Change tile collision", (tile) => {
      tile.collisionKind = collisionKind;
    });
  // Turns the marks into the indexes of closed cells, which are easier to compare.
  const closed = () => marks()[0]!.flatMap((isClosed, index) => (isClosed ? index : []));
  setKind("passable");
  // A passable tile doesn't open the cells 1 and 5, which were closed by hand.
  expect(closed()).toEqual([1, 5]);
  setKind("blocked");
  // The cells 0, 2 and 3 follow the wall, 1 was closed already, and 5 stays closed although it
  // doesn't show the wall.
  expect(closed()).toEqual([0, 1, 2, 3, 5]);
  // One undo is enough, because the tile and the collision of its maps change in the same step.
  store().undo();
  expect(closed()).toEqual([1, 5]);
});

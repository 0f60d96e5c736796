import { type SheetSize, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { cutClip } from "@halvane/shared/assets/asset-setup";
import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset, AssetMetadata } from "@halvane/shared/model/assets";
import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { fitRecords } from "./fit-records";

const store = useEditorStore.getState;

const FRAME = { frameWidth: 32, frameHeight: 48 };
const SHEET = { role: "sprite-sheet", width: 96, height: 192, ...FRAME, columns: 3, rows: 4 } as const;
const ONE_FRAME = { width: 64, height: 64, frameWidth: 64, frameHeight: 64, columns: 1, rows: 1 };
const OWN = {
  fox: SHEET,
  uncutFox: SHEET,
  pole: { ...SHEET, width: 32, columns: 1 },
  tree: { ...ONE_FRAME, role: "object", originX: 31, originY: 60 },
  tiles: { ...ONE_FRAME, role: "tileset" },
  face: { role: "portrait", width: 64, height: 64 },
} satisfies Record<string, AssetMetadata>;

/** The fox walks in frames 3 to 5, the second row of its sheet. */
function openOwnPictures(others: Pick<ProjectBundle, "assets" | "animations">) {
  const bundle: ProjectBundle = { ...createSmallProject(), ...others };
  const own = Object.entries(OWN).map(([name, metadata]) =>
    importedAsset({ name, relativePath: `assets/${name}.png`, type: "image" }, "sprites", metadata),
  );
  const walk = {
    action: "walk",
    direction: "west",
    firstFrame: 3,
    lastFrame: 5,
    framesPerSecond: 8,
  } as const;
  bundle.animations = [...others.animations, cutClip(own[0]!, walk, []) as AnimationClip];
  bundle.assets = [...others.assets, ...own];
  return open(bundle);
}

/** A few sheets of the sample game with their clips. */
function shippedSheets() {
  const { assets, animations } = createSampleProjectBundle();
  const some = assets.filter(({ metadata }) => metadata.columns).filter((_, index) => index % 20 === 0);
  const ids = new Set(some.map(({ id }) => id));
  return { assets: some, animations: animations.filter(({ assetId }) => ids.has(assetId)) };
}

/** Opens a project as if it were read from the disk. */
function open(bundle: ProjectBundle): ProjectBundle {
  const opened = ProjectBundleSchema.parse(JSON.parse(JSON.stringify(bundle)));
  store().loadProject({ rootPath: "/willow", bundle: opened, recoveryAvailable: false });
  return opened;
}

const project = () => store().openedProject!.bundle;
const recordOf = (id: string) => project().assets.find((asset) => asset.id === id)!;
const named = (wanted: keyof typeof OWN) => project().assets.find(({ name }) => name === wanted)!;

function resize(asset: Asset, { width, height }: SheetSize) {
  fitRecords(asset, { naturalWidth: width, naturalHeight: height } as HTMLImageElement);
  return recordOf(asset.id);
}

it("restores all records after another program has changed pictures and restored them", () => {
  const before = openOwnPictures(shippedSheets());
  const pictures = before.assets.filter(({ metadata }) => metadata.width);
  const below = seededRandom(11);
  const anySize = (side: number, frame = 1) =>
    [side * 2, Math.ceil(side / 2), side + frame, Math.max(1, side - frame), frame, 1 + below(3 * side)][
      below(6)
    ]!;
  for (let round = 0; round < 6; round += 1) {
    for (const { id } of pictures) {
      const { width = 1, height = 1, frameWidth, frameHeight } = recordOf(id).metadata;
      const size = { width: anySize(width, frameWidth), height: anySize(height, frameHeight) };
      expect(resize(recordOf(id), size).metadata).toMatchObject(size);
    }
    expect(project().animations).toEqual(before.animations);
    if (round % 2 === 0) open(project());
  }
  for (const { id, metadata } of pictures) {
    resize(recordOf(id), { width: metadata.width!, height: metadata.height! });
  }
  expect(project()).toEqual(before);
  expect(store()).toMatchObject({ dirty: false, historyPast: [] });
});

it.each<[string, keyof typeof OWN, [number, number], object]>([
  ["new rows are used at once", "fox", [96, 240], { ...FRAME, columns: 3, rows: 5 }],
  [
    "new columns aren't used until the author decides",
    "uncutFox",
    [160, 192],
    { ...FRAME, columns: 3, rows: 4 },
  ],
  ["frames keep their size in an enlarged sheet", "fox", [192, 384], { ...FRAME, columns: 3, rows: 8 }],
  [
    "a picture with one frame keeps one frame",
    "tree",
    [128, 96],
    { frameWidth: 128, frameHeight: 96, rows: 1 },
  ],
])("updates the record of a resized picture: %s", (_name, picture, [width, height], grid) => {
  openOwnPictures(createSmallProject());
  const asset = named(picture);
  const record = resize(asset, { width, height });
  expect(spriteSheetGrid(record)).toMatchObject(grid);
  // A new size for the old record has no effect.
  expect(resize(asset, { width: 9, height: 9 })).toBe(record);
});

it("makes tiles that were drawn below the others available for painting", () => {
  const { tilesets } = openOwnPictures({ assets: [], animations: [] });
  const [{ id, tileWidth, tileHeight, tiles, columns }] = tilesets as [Tileset];
  const sheet = named("face");
  store().mutateBundle("Choose", (bundle) => {
    bundle.tilesets[0]!.assetId = sheet.id;
  });
  const rows = Math.ceil(tiles.length / columns) + 3;
  resize(sheet, { width: columns * tileWidth, height: rows * tileHeight });
  const drawn = project().tilesets.find((tileset) => tileset.id === id)!.tiles;
  expect(drawn).toHaveLength(rows * columns);
  expect(drawn.slice(0, tiles.length)).toEqual(tiles);
});

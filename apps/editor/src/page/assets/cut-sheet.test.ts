import { cellPosition, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Overlay } from "@halvane/shared/model/animations";
import { BattleAnimationSchema } from "@halvane/shared/model/battle-animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { configurePicture, fittingColumns, takeAllColumns } from "./cut-sheet";

const store = useEditorStore.getState;
const project = () => store().openedProject!.bundle;
const hero = ({ assets }: ProjectBundle = project()) => assets.find(({ id }) => id === "asset-hero")!;

/** The hero's sheet has 3 columns of 16 × 24. He carries a sword, and an effect shows his last cell. */
function openWithHero(change: object): ProjectBundle {
  const bundle = createSmallProject();
  const sword = { ...structuredClone(hero(bundle)), id: "asset-sword", path: "assets/sword.png" };
  bundle.assets.push(sword);
  Object.assign(hero(bundle).metadata, change);
  const held = { kind: "weapon", layer: "auto", frameWidth: 16, frameHeight: 24, originX: 8, originY: 22 };
  for (const clip of bundle.animations) clip.overlays = [{ ...held, assetId: sword.id } as Overlay];
  const frames = [{ assetId: "asset-hero", frameIndex: 11, durationMs: 90 }];
  const effect = BattleAnimationSchema.parse({ id: "effect", name: "Effect", anchor: "target", frames });
  bundle.database.battleAnimations = [effect];
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  return bundle;
}

/** Where on the sheet everything lies that is shown of it, in frames. */
function shownPlaces() {
  const { animations, database } = project();
  const grid = { ...spriteSheetGrid(hero()), frameWidth: 1, frameHeight: 1 };
  return [
    ...animations.flatMap(({ frames }) => frames.map(({ frame }) => frame)),
    database.battleAnimations[0]!.frames[0]!.frameIndex,
  ].map((cell) => cellPosition(grid, cell));
}

it("columns that were added elsewhere come into use in one step, and everybody looks as before", () => {
  const bundle = openWithHero({ width: 5 * 16 });
  const before = shownPlaces();
  takeAllColumns(hero());
  const columns = () => project().assets.map(({ metadata }) => metadata.columns);
  expect(columns()).toEqual(bundle.assets.map(({ metadata }) => metadata.columns && 5));
  expect(shownPlaces()).toEqual(before);
  store().undo();
  expect(project()).toEqual(bundle);

  // The author has thought better of it over there: what is on show lies in 3 columns.
  takeAllColumns(hero());
  store().mutateBundle("Crop", (draft) => {
    hero(draft).metadata.width = 16;
  });
  takeAllColumns(hero());
  expect(project().animations).toEqual(bundle.animations);
  expect(spriteSheetGrid(hero()).columns).toBe(3);
});

it("frames that another program has put into shorter rows are shown again in one step, in their order", () => {
  const bundle = openWithHero({ width: 2 * 16, height: 6 * 24 });
  takeAllColumns(hero());
  expect(spriteSheetGrid(hero())).toMatchObject({ columns: 2, rows: 6 });
  expect(project().animations).toEqual(bundle.animations);
  expect(fittingColumns(project(), hero())).toBe(2);
});

it("a sheet that was redrawn larger is cut again by the size of its frames", () => {
  openWithHero({ width: 2 * 48, height: 2 * 96 });
  const before = shownPlaces();
  // Whoever tries this first hasn't lost anything.
  takeAllColumns(hero());
  configurePicture("asset-hero", { frameWidth: 32 });
  configurePicture("asset-hero", { frameHeight: 48 });
  expect(spriteSheetGrid(hero())).toEqual({ frameWidth: 32, frameHeight: 48, columns: 3, rows: 4 });
  expect(shownPlaces()).toEqual(before);
});

it("another record of the file goes on showing what it showed, also with frames of the same size", () => {
  openWithHero({});
  const twin = { ...structuredClone(hero()), id: "asset-twin" };
  Object.assign(twin.metadata, { frameWidth: 8, columns: 6 });
  const [clip] = project().animations.filter(({ assetId }) => assetId === "asset-hero");
  const frames = [0, 1, 6, 7].map((frame) => ({ ...clip!.frames[0]!, frame }));
  store().mutateBundle("Duplicate", ({ assets, animations }) => {
    assets.push(twin);
    animations.push({ ...clip!, id: "clip-twin", assetId: twin.id, frames, overlays: [] });
  });
  const before = project();
  configurePicture("asset-hero", { frameWidth: 8 });
  expect(project().assets.at(-1)).toEqual(before.assets.at(-1));
  expect(project().animations.at(-1)).toEqual(before.animations.at(-1));
});

it.each([8, 17, 48, 500])("a frame width that is put right leaves no trace, after one of %i", (wrong) => {
  const before = openWithHero({});
  configurePicture("asset-hero", { frameWidth: wrong });
  configurePicture("asset-hero", { frameWidth: 16 });
  expect(project()).toEqual(before);
});

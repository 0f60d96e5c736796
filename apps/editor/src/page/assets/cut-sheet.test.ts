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

/**
 * The hero's sheet has 3 columns of frames with 16 × 24 pixels. The hero carries a sword, and an effect shows the
 * sheet's last cell.
 */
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

/** The column and row of each cell that a clip or battle animation shows. */
function shownPlaces() {
  const { animations, database } = project();
  const grid = { ...spriteSheetGrid(hero()), frameWidth: 1, frameHeight: 1 };
  return [
    ...animations.flatMap(({ frames }) => frames.map(({ frame }) => frame)),
    database.battleAnimations[0]!.frames[0]!.frameIndex,
  ].map((cell) => cellPosition(grid, cell));
}

it("cuts a widened sheet into all its columns without changing any character, as one undo step", () => {
  const bundle = openWithHero({ width: 5 * 16 });
  const before = shownPlaces();
  takeAllColumns(hero());
  const columns = () => project().assets.map(({ metadata }) => metadata.columns);
  expect(columns()).toEqual(bundle.assets.map(({ metadata }) => metadata.columns && 5));
  expect(shownPlaces()).toEqual(before);
  store().undo();
  expect(project()).toEqual(bundle);

  // The sheet has 5 columns again. Another program then crops it to one column, but the 3 columns in use are kept.
  takeAllColumns(hero());
  store().mutateBundle("Crop", (draft) => {
    hero(draft).metadata.width = 16;
  });
  takeAllColumns(hero());
  expect(project().animations).toEqual(bundle.animations);
  expect(spriteSheetGrid(hero()).columns).toBe(3);
});

it("keeps the order of frames that another program has moved into shorter rows", () => {
  const bundle = openWithHero({ width: 2 * 16, height: 6 * 24 });
  takeAllColumns(hero());
  expect(spriteSheetGrid(hero())).toMatchObject({ columns: 2, rows: 6 });
  expect(project().animations).toEqual(bundle.animations);
  expect(fittingColumns(project(), hero())).toBe(2);
});

it("uses the new frame size for a sheet that was redrawn larger", () => {
  openWithHero({ width: 2 * 48, height: 2 * 96 });
  const before = shownPlaces();
  // The result is the same if the author presses "Use all columns" first.
  takeAllColumns(hero());
  configurePicture("asset-hero", { frameWidth: 32 });
  configurePicture("asset-hero", { frameHeight: 48 });
  expect(spriteSheetGrid(hero())).toEqual({ frameWidth: 32, frameHeight: 48, columns: 3, rows: 4 });
  expect(shownPlaces()).toEqual(before);
});

it("doesn't change what another asset of the same file shows, even with the same frame size", () => {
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

it.each([8, 17, 48, 500])("corrects a wrong frame width of %i without loss", (wrong) => {
  const before = openWithHero({});
  configurePicture("asset-hero", { frameWidth: wrong });
  configurePicture("asset-hero", { frameWidth: 16 });
  expect(project()).toEqual(before);
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { expect, it } from "vitest";
import { nearestClip, studioChoice } from "./studio-choice";

const project = createSmallProject();
const hero = project.assets.find(({ id }) => id === "asset-hero")!;
const chest: Asset = { ...hero, id: "asset-chest", metadata: { role: "object" } };
const arrow: Asset = {
  ...hero,
  id: "asset-arrow",
  path: "assets/sprites/arrow.png",
  metadata: { role: "projectile" },
};
const shot: AnimationClip = { ...project.animations[0]!, id: "shot", assetId: arrow.id, direction: "east" };
const { assets, animations } = { assets: [chest, hero, arrow], animations: [...project.animations, shot] };

it.each([
  ["the requested clip", "clip-hero-walk-west", hero.id, hero.id, "clip-hero-walk-west"],
  ["the sheet selected after the clip", "clip-hero-walk-west", chest.id, chest.id, undefined],
  [
    "the clip if the selected picture isn't a sheet",
    "clip-hero-walk-west",
    arrow.id,
    hero.id,
    "clip-hero-walk-west",
  ],
  ["the selected sheet if the clip was deleted", "gone", hero.id, hero.id, "clip-hero-idle-south"],
  ["a sheet without clips", undefined, chest.id, chest.id, undefined],
  ["the first sheet instead of a projectile's", "shot", arrow.id, chest.id, undefined],
])("shows %s", (_case, clipId, sheetId, sheet, clip) => {
  const shown = studioChoice({ assets, animations }, clipId, sheetId);
  expect(shown.sheets).toEqual([chest, hero]);
  expect([shown.sheet?.id, shown.clip?.id]).toEqual([sheet, clip]);
});

it("lists a picture that is being painted, even if it is no longer a sheet", () => {
  const { sheets, sheet } = studioChoice({ assets, animations }, undefined, arrow.id, [arrow.path]);
  expect([sheets.includes(arrow), sheet]).toEqual([true, arrow]);
});

it("shows a restored painting instead of the hero if no sheet was selected", () => {
  const { sheet } = studioChoice({ assets, animations }, undefined, undefined, [arrow.path], hero.id);
  expect(sheet).toBe(arrow);
});

it("keeps the action and direction if the sheet has them", () => {
  const clips = animations.filter((clip) => clip.action === "walk" && /east|west/.test(clip.direction));
  const idAt = (action: string, direction: AnimationClip["direction"]) =>
    nearestClip(clips, { action, direction })?.id;
  expect(idAt("walk", "east")).toBe("clip-hero-walk-east");
  expect(idAt("idle", "south")).toBe("clip-hero-walk-west");
});

it("stays in the clip's animation set if characters share a sheet", () => {
  const hers = animations.map((clip) => ({ ...clip, id: `her-${clip.id}`, ownerId: "heroine" }));
  const shown = studioChoice(
    { assets, animations: [...animations, ...hers] },
    "her-clip-hero-idle-south",
    "",
  );
  expect(shown.clip?.id).toBe("her-clip-hero-idle-south");
  expect(shown.clipsOfSet).toEqual(hers.filter(({ assetId }) => assetId === hero.id));
});

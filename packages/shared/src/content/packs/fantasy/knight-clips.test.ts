/*
 * Checks the knight's clips through the whole pack expansion, and then the geometry of the
 * whirlwind by itself.
 */
import { expect, it } from "vitest";
import { AnimationClipSchema } from "../../../model/animations";
import { expandGenrePack } from "../expand-pack";
import { knightClips } from "./knight-clips";
import { FANTASY_PACK } from "./pack";

it("gives the knight clips for all his skills, in eight directions", () => {
  const { animations, database } = expandGenrePack(FANTASY_PACK);
  const [knight] = database.actors;
  const clips = animations.filter(({ assetId }) => assetId === knight!.spriteAssetId);
  expect(clips.map((clip) => AnimationClipSchema.parse(clip))).toEqual(knightClips());
  // Ten generated actions, the whirlwind and two skills that reuse the attack make 13 actions.
  expect(clips).toHaveLength(13 * 8);
  expect(new Set(clips.map(({ action, direction }) => `${action} ${direction}`)).size).toBe(clips.length);
  const known = [...knight!.skillIds, ...knight!.learnedSkills.map(({ skillId }) => skillId)];
  for (const { id, animationAction } of database.skills.filter(({ id }) => known.includes(id))) {
    // The id is part of the compared value, so a failure names the skill that has no clip.
    expect([id, clips.some(({ action }) => action === animationAction)]).toEqual([id, true]);
  }
});

it("turns the whirlwind's blade once around the knight", () => {
  const whirlwind = knightClips().find(({ id }) => id === "fantasy-knight.whirlwind.e")!;
  // The strip starts after 8 rows of 39 cells, and east comes after six directions of 10 frames:
  // 312 + 60 = 372.
  expect([whirlwind.frames[0]!.frame, whirlwind.frames[9]!.frame]).toEqual([8 * 39 + 60, 8 * 39 + 69]);
  const tips = whirlwind.frames.map(({ boxes }) => boxes.find(({ id }) => id === "blade-5")?.shape);
  expect(tips[0]).toBeUndefined();
  // Tips at turns of 0, 90, 180 and 270 degrees. At 90 degrees, y is 34 * 0.75 - 16 = 9.5, which
  // becomes 10.
  expect([tips[1], tips[3], tips[5], tips[7]]).toMatchObject([
    { x: 34, y: -16 },
    { x: 0, y: 10 },
    { x: -34, y: -16 },
    { x: 0, y: -41 },
  ]);
});

/*
 * Checks that a preset skill ends up with an action the project has clips for, or with none.
 */
import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import { applySkillPreset, type SkillPreset } from "../rules/skill-presets";
import { withExistingAction } from "./skill-actions";

const { animations, database } = createSmallProject();

it.each<[SkillPreset, string[], string | undefined]>([
  ["hammer", ["walk", "attack", "hammer-attack1"], "hammer-attack1"],
  ["hammer", ["walk", "attack", "sword-attack1"], "sword-attack1"],
  ["dagger", ["walk", "attack"], "attack"],
  ["bow", ["sword-attack1", "cast"], "cast"],
  ["spear", ["walk"], undefined],
])("a %s in a project with the animations %j gets the action %s", (preset, actions, shown) => {
  // Copies of one clip that differ only in their action, the one field the lookup reads.
  const clips = actions.map((action) => ({ ...animations[0]!, action }));
  const skill = withExistingAction(applySkillPreset(database.skills[0]!, preset, "asset-arrow"), clips);
  // If no character can attack yet, the skill gets no action, because an action without a clip is an error.
  expect(Object.hasOwn(skill, "animationAction")).toBe(shown !== undefined);
  // A key set to undefined would pass here too, so the `hasOwn` check above is needed to prove the
  // key is gone.
  expect(skill.animationAction).toBe(shown);
});

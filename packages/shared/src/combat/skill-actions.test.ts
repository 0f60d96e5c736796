import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import { applySkillPreset, type SkillPreset } from "../rules/skill-presets";
import { withKnownAction } from "./skill-actions";

const { animations, database } = createSmallProject();

it.each<[SkillPreset, string[], string | undefined]>([
  ["hammer", ["walk", "attack", "hammer-attack1"], "hammer-attack1"],
  ["hammer", ["walk", "attack", "sword-attack1"], "sword-attack1"],
  ["dagger", ["walk", "attack"], "attack"],
  ["bow", ["sword-attack1", "cast"], "cast"],
  ["spear", ["walk"], undefined],
])("a %s among figures that can %j is shown as %s", (preset, actions, shown) => {
  const clips = actions.map((action) => ({ ...animations[0]!, action }));
  const skill = withKnownAction(applySkillPreset(database.skills[0]!, preset, "asset-arrow"), clips);
  // Nothing at all where no figure fights yet: a name without a clip would be an error.
  expect(Object.hasOwn(skill, "animationAction")).toBe(shown !== undefined);
  expect(skill.animationAction).toBe(shown);
});

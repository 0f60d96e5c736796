import { expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import { SkillSchema } from "../model/skills";
import { applySkillPreset, SKILL_PRESETS } from "./skill-presets";

const base = {
  ...createSmallProject().database.skills[0]!,
  iconAssetId: "asset-icon",
  effectAssetId: "asset-effect",
  battleAnimationId: "battle-animation-slash",
  projectileAssetId: "asset-arrow",
  projectileSpeed: 9,
  projectileLifetimeMs: 9,
  projectileCollidesWithTerrain: false,
  notes: "Mine",
};

it.each(SKILL_PRESETS)("turns any skill into a valid %s and keeps the author's texts", (preset) => {
  const before = structuredClone(base);
  const skill = applySkillPreset(base, preset, "asset-bolt");
  expect(SkillSchema.parse(skill)).toEqual(skill);
  expect(skill).toMatchObject({ id: base.id, name: base.name, element: base.element, notes: "Mine" });
  for (const field of ["iconAssetId", "effectAssetId", "battleAnimationId"])
    expect(skill).not.toHaveProperty(field);
  expect(base).toEqual(before);
});

it("removes the projectile of melee skills and gives ranged skills their own", () => {
  expect(Object.keys(applySkillPreset(base, "spear")).filter((key) => key.startsWith("projectile"))).toEqual(
    [],
  );
  expect(applySkillPreset(base, "heavy")).toEqual(applySkillPreset(base, "greatsword"));
  const spell = applySkillPreset(base, "spell", "asset-bolt");
  expect(spell).toMatchObject({ category: "magic", resourceCost: 6, projectileAssetId: "asset-bolt" });
  expect((spell.projectileSpeed! * spell.projectileLifetimeMs!) / 1000).toBe(476);
  expect(applySkillPreset(base, "bow")).not.toHaveProperty("projectileAssetId");
});

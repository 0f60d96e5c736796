/*
 * Lists the effect and projectile pictures with their sizes in pixels, built by two small helpers
 * that add the role and an id prefix. The prefix keeps ids apart when both groups use one name, as
 * with "corruption". The catalogue later cuts pictures wider than 64 pixels into square frames, so
 * 256 × 64 means four frames and 192 × 32 means six.
 */
import type { AssetRole } from "../../../model/assets";

export interface EffectSpec {
  readonly id: string;
  readonly name: string;
  readonly role: Extract<AssetRole, "effect" | "projectile">;
  readonly width: number;
  readonly height: number;
}

const effect = (id: string, name: string, width: number, height: number): EffectSpec => ({
  id: `effect-${id}`,
  name,
  role: "effect",
  width,
  height,
});
/**
 * Projectiles are single 32 × 32 pictures, so no size is passed.
 */
const projectile = (id: string, name: string): EffectSpec => ({
  id: `projectile-${id}`,
  name,
  role: "projectile",
  width: 32,
  height: 32,
});

export const EFFECT_SPECS: readonly EffectSpec[] = [
  projectile("magic-bolt", "Magic Bolt"),
  projectile("healing-orb", "Healing Orb"),
  projectile("corruption", "Corruption Glob"),
  effect("sword-slash", "Sword Slash Arc", 256, 64),
  effect("heavy-slash", "Heavy Sword Slash", 256, 64),
  effect("impact", "Impact Spark", 192, 32),
  effect("guard-impact", "Guard Impact", 192, 32),
  effect("dodge-dust", "Dodge Dust", 192, 32),
  effect("healing", "Healing Effect", 256, 64),
  effect("buff", "Buff Effect", 256, 64),
  effect("debuff", "Debuff Effect", 256, 64),
  effect("corruption", "Corruption Effect", 256, 64),
  effect("summon", "Summoning Circle", 256, 64),
  effect("warning", "Boss Attack Warning", 256, 64),
  effect("aoe-marker", "Area Marker", 64, 64),
];

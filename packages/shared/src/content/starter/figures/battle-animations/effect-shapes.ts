/*
 * Builds the frame lists of the battle effects from numbered cells of effect strips. Each shape is
 * a function of an element's particle style: the drawing, timing and movement are fixed, and the
 * element changes the particles alone. Shapes call `frame`, which starts from a default frame,
 * limits the cell index to the strip and then lays the given options over it. Particles and camera
 * shakes travel as events on the frame where they should start. Every call builds new frames, so
 * animations with the same shape don't share them.
 */
import type { BattleAnimationFrame } from "../../../../model/battle-animations";
import { newAnimationFrame } from "../../../../rules/new-database-records";
import { burst, type ElementParticleStyle, shake } from "./effect-particles";

export interface EffectStrip {
  readonly assetId: string;
  readonly frames: number;
}

/**
 * The word becomes part of the asset id: "sword-slash" gives "asset-effect-sword-slash". Changing
 * a word therefore points the strip at another asset.
 */
const strip = (word: string, frames: number): EffectStrip => ({ assetId: `asset-effect-${word}`, frames });

/**
 * The counts must match the drawn strips. `frame` limits indexes with them, so a count that is too
 * low raises no error but repeats an earlier cell: with 3 instead of 4, index 3 would show cell 2.
 */
export const SHEET = {
  swordSlash: strip("sword-slash", 4),
  heavySlash: strip("heavy-slash", 4),
  impact: strip("impact", 6),
  guardImpact: strip("guard-impact", 6),
  dodgeDust: strip("dodge-dust", 6),
  healing: strip("healing", 4),
  buff: strip("buff", 4),
  debuff: strip("debuff", 4),
  corruption: strip("corruption", 4),
  summon: strip("summon", 4),
  warning: strip("warning", 4),
  aoeMarker: strip("aoe-marker", 1),
};

/**
 * Leaves out the two fields that `frame` sets itself. The options are spread last, so an allowed
 * `frameIndex` would replace the limited one.
 */
type FrameOptions = Partial<Omit<BattleAnimationFrame, "assetId" | "frameIndex">>;

/** One frame of an effect strip. Indexes outside the strip use its nearest frame. */
export const frame = (
  { assetId, frames }: EffectStrip,
  index: number,
  options: FrameOptions = {},
): BattleAnimationFrame => ({
  ...newAnimationFrame(assetId),
  frameIndex: Math.max(0, Math.min(frames - 1, index)),
  ...options,
});

/** Creates an effect's frames, with particles in the color of an element. */
export type EffectShape = (element: ElementParticleStyle) => BattleAnimationFrame[];

export const slash: EffectShape = (element) => [
  frame(SHEET.swordSlash, 0, { durationMs: 35, scale: 0.9, rotation: -18 }),
  frame(SHEET.swordSlash, 1, { durationMs: 40, scale: 1.1, events: [burst(element, "center", 0.8)] }),
  frame(SHEET.swordSlash, 2, { durationMs: 45, scale: 1.2, rotation: 12 }),
  frame(SHEET.swordSlash, 3, { durationMs: 55, scale: 1.25, opacity: 0.7 }),
];

/**
 * The particles and the shake start together on the second frame. The shake's 180 ms fit into the
 * 185 ms that the last three frames take (55 + 60 + 70).
 */
export const heavySlash: EffectShape = (element) => [
  frame(SHEET.heavySlash, 0, { durationMs: 50, rotation: -24 }),
  frame(SHEET.heavySlash, 1, {
    durationMs: 55,
    scale: 1.3,
    events: [burst(element, "center", 1.2), shake(0.4, 180)],
  }),
  frame(SHEET.heavySlash, 2, { durationMs: 60, scale: 1.5, rotation: 16 }),
  frame(SHEET.heavySlash, 3, { durationMs: 70, scale: 1.6, opacity: 0.6 }),
];

/**
 * Uses cells 0 to 4 of the six in the strip. The effect ends by growing to 2.2 and fading to 0.35,
 * not by showing the last cell.
 */
export const burstShape: EffectShape = (element) => [
  frame(SHEET.impact, 0, { durationMs: 40, scale: 0.7, events: [burst(element)] }),
  frame(SHEET.impact, 1, { durationMs: 45, scale: 1.1 }),
  frame(SHEET.impact, 2, { durationMs: 50, scale: 1.5, opacity: 0.9 }),
  frame(SHEET.impact, 3, { durationMs: 55, scale: 1.9, opacity: 0.65 }),
  frame(SHEET.impact, 4, { durationMs: 60, scale: 2.2, opacity: 0.35 }),
];

/**
 * The offset goes from 6 to -12, so the drawing climbs while its particles start at the feet.
 */
export const column: EffectShape = (element) => [
  frame(SHEET.healing, 0, { durationMs: 70, scale: 0.9, offsetY: 6 }),
  frame(SHEET.healing, 1, { durationMs: 80, scale: 1.1, events: [burst(element, "feet", 1.1)] }),
  frame(SHEET.healing, 2, { durationMs: 90, scale: 1.25, offsetY: -6 }),
  frame(SHEET.healing, 3, { durationMs: 110, scale: 1.3, offsetY: -12, opacity: 0.7 }),
];

/**
 * The offset stays at 8 in every frame, so the ring spreads in place, from scale 0.6 to 2.3, while
 * it fades.
 */
export const ring: EffectShape = (element) => [
  frame(SHEET.summon, 0, { durationMs: 70, scale: 0.6, offsetY: 8 }),
  frame(SHEET.summon, 1, { durationMs: 80, scale: 1.1, offsetY: 8, events: [burst(element, "feet")] }),
  frame(SHEET.summon, 2, { durationMs: 90, scale: 1.7, offsetY: 8, opacity: 0.85 }),
  frame(SHEET.summon, 3, { durationMs: 110, scale: 2.3, offsetY: 8, opacity: 0.4 }),
];

export const spiral: EffectShape = (element) => [
  frame(SHEET.buff, 0, { durationMs: 80, scale: 0.9, offsetY: 4 }),
  frame(SHEET.buff, 1, {
    durationMs: 90,
    scale: 1.05,
    rotation: 8,
    offsetY: -2,
    events: [burst(element, "center", 0.9)],
  }),
  frame(SHEET.buff, 2, { durationMs: 100, scale: 1.2, rotation: -8, offsetY: -8 }),
  frame(SHEET.buff, 3, { durationMs: 120, scale: 1.3, offsetY: -14, opacity: 0.6 }),
];

/**
 * Runs opposite to `column` and `spiral`: the offset grows from -10 to 6, and the drawing shrinks
 * from 1.2 to 0.95. The third frame names no scale or opacity and keeps the defaults.
 */
export const sink: EffectShape = (element) => [
  frame(SHEET.debuff, 0, { durationMs: 80, scale: 1.2, offsetY: -10, opacity: 0.8 }),
  frame(SHEET.debuff, 1, {
    durationMs: 90,
    scale: 1.1,
    offsetY: -4,
    events: [burst(element, "center", 0.8)],
  }),
  frame(SHEET.debuff, 2, { durationMs: 100, offsetY: 2 }),
  frame(SHEET.debuff, 3, { durationMs: 130, scale: 0.95, offsetY: 6, opacity: 0.55 }),
];

export const creep: EffectShape = (element) => [
  frame(SHEET.corruption, 0, { durationMs: 90, opacity: 0.9 }),
  frame(SHEET.corruption, 1, {
    durationMs: 100,
    scale: 1.2,
    rotation: 14,
    events: [burst(element, "center", 0.7)],
  }),
  frame(SHEET.corruption, 2, { durationMs: 110, scale: 1.35, rotation: -10 }),
  frame(SHEET.corruption, 3, { durationMs: 140, scale: 1.4, opacity: 0.5 }),
];

/**
 * Joins two strips: one warning frame of 90 ms, then cells 0, 2, 3 and 5 of the impact. The burst
 * and the shake wait for the first impact frame. From there the frames last 240 ms (45 + 55 + 60 +
 * 80), so the 320 ms shake is longer than the rest of the drawing.
 */
export const detonation: EffectShape = (element) => [
  frame(SHEET.warning, 0, { durationMs: 90, scale: 1.4, opacity: 0.5 }),
  frame(SHEET.impact, 0, {
    durationMs: 45,
    scale: 2,
    events: [burst(element, "center", 1.6), shake(0.7, 320)],
  }),
  frame(SHEET.impact, 2, { durationMs: 55, scale: 3 }),
  frame(SHEET.impact, 3, { durationMs: 60, scale: 4, opacity: 0.8 }),
  frame(SHEET.impact, 5, { durationMs: 80, scale: 5, opacity: 0.4 }),
];

/**
 * The strip has a single cell, so all three frames show cell 0, and the change comes from scale
 * and opacity alone. The particles wait for the last frame, 240 ms after the start.
 */
export const marker: EffectShape = (element) => [
  frame(SHEET.aoeMarker, 0, { durationMs: 120, offsetY: 10, opacity: 0.4 }),
  frame(SHEET.aoeMarker, 0, { durationMs: 120, scale: 1.4, offsetY: 10, opacity: 0.7 }),
  frame(SHEET.aoeMarker, 0, {
    durationMs: 140,
    scale: 1.6,
    offsetY: 10,
    opacity: 0.9,
    events: [burst(element, "feet", 0.6)],
  }),
];

/**
 * Takes every second cell of the strip, which keeps the whole effect to 140 ms (40 + 45 + 55).
 */
export const parry: EffectShape = (element) => [
  frame(SHEET.guardImpact, 0, { durationMs: 40, events: [burst(element, "center", 0.7), shake(0.3, 120)] }),
  frame(SHEET.guardImpact, 2, { durationMs: 45, scale: 1.4 }),
  frame(SHEET.guardImpact, 4, { durationMs: 55, scale: 1.7, opacity: 0.5 }),
];

export const scatter: EffectShape = (element) => [
  frame(SHEET.dodgeDust, 0, { durationMs: 45, offsetY: 8, events: [burst(element, "feet", 0.8)] }),
  frame(SHEET.dodgeDust, 2, { durationMs: 50, scale: 1.4, offsetY: 8, opacity: 0.8 }),
  frame(SHEET.dodgeDust, 4, { durationMs: 60, scale: 1.8, offsetY: 8, opacity: 0.4 }),
];

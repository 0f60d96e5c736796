import { type BattleAnimation, BattleAnimationSchema } from "../../../model/battle-animations";
import type { AnimationFrameEvent } from "../../../model/frame-events";

type Frame = readonly [
  effect: string,
  frameIndex: number,
  durationMs: number,
  offset: readonly [x: number, y: number],
  scale: number,
  rotation: number,
  opacity: number,
  event?: AnimationFrameEvent,
];

const framesOf = (frames: readonly Frame[]) =>
  frames.map(([effect, frameIndex, durationMs, [offsetX, offsetY], scale, rotation, opacity, event]) => ({
    assetId: `asset-effect-${effect}`,
    frameIndex,
    durationMs,
    offsetX,
    offsetY,
    scale,
    rotation,
    opacity,
    events: event ? [event] : [],
  }));

const sparks = (
  spark: Pick<
    Extract<AnimationFrameEvent, { type: "particle" }>,
    "count" | "color" | "speed" | "lifetimeMs" | "gravity"
  >,
): AnimationFrameEvent => ({
  type: "particle",
  attachmentId: "center",
  spreadDegrees: 180,
  size: 4,
  endScale: 0.1,
  ...spark,
});

/** Effects that reuse pictures of the starter art. */
export const createBattleAnimations = (): BattleAnimation[] =>
  [
    {
      id: "battle-animation-corrupt-burst",
      name: "Corrupt Burst",
      description: "A green bloom, and motes that drift up from it.",
      anchor: "target",
      frames: framesOf([
        [
          "impact",
          0,
          45,
          [0, 0],
          0.8,
          0,
          1,
          sparks({ count: 16, color: "#7fa86b", speed: 130, lifetimeMs: 520, gravity: -60 }),
        ],
        ["corruption", 0, 60, [0, -4], 1.35, 0, 0.95],
        ["corruption", 1, 60, [0, -8], 1.7, 18, 0.8],
        ["summon", 2, 90, [0, -12], 2, -12, 0.45],
      ]),
      tags: ["sample", "corruption"],
    },
    {
      id: "battle-animation-rending-blow",
      name: "Rending Blow",
      description: "The arc of a blade, a heavier one across it, and the flash where they meet.",
      anchor: "target",
      frames: framesOf([
        ["sword-slash", 0, 40, [0, 0], 1, -20, 1],
        [
          "heavy-slash",
          1,
          45,
          [2, -2],
          1.25,
          25,
          0.9,
          sparks({ count: 10, color: "#ffe9a8", speed: 150, lifetimeMs: 340, gravity: 500 }),
        ],
        ["impact", 2, 55, [0, -4], 1.5, 0, 0.75],
        ["impact", 4, 70, [0, -8], 1.9, 0, 0.35],
      ]),
      tags: ["sample", "physical"],
    },
    {
      id: "battle-animation-warden-seal",
      name: "Warden Seal",
      description: "A flash over the whole screen, for the moment in which a seal breaks.",
      anchor: "screen",
      frames: framesOf([
        ["summon", 0, 70, [0, 0], 3, 0, 0.9, { type: "camera-shake", durationMs: 220, intensity: 0.5 }],
        ["summon", 2, 110, [0, 0], 4.5, 0, 0.5],
      ]),
      tags: ["sample", "boss"],
    },
  ].map((animation) => BattleAnimationSchema.parse(animation));

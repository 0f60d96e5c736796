import type { AnimationBox, AnimationClip, AnimationFrame } from "../model/animations";
import type { VisualDirection } from "../model/directions";
import { memoize } from "../model/memoize";
import type { Skill } from "../model/skills";
import { frameBoxes } from "./geometry";

const MINIMUM_FRAMES = 3;
const ACTIVE_FRAME_MS = 80;
const SHORTEST_FRAME_MS = 16;
const DEFAULT_PROJECTILE_SPEED = 320;
const DEFAULT_PROJECTILE_LIFETIME_MS = 1200;
/** The position of the contact box: this fraction of the skill's range ahead, and this many pixels above the feet. */
const CONTACT_REACH = 0.55;
const CONTACT_HEIGHT = 10;

/** Both components of a diagonal unit vector, rounded to three decimal places. */
const DIAGONAL = 707 / 1000;

/** The direction of a skill's contact box for each facing. */
export const vectors: Readonly<Record<VisualDirection, readonly [dx: number, dy: number]>> = {
  south: [0, 1],
  southwest: [-DIAGONAL, DIAGONAL],
  west: [-1, 0],
  northwest: [-DIAGONAL, -DIAGONAL],
  north: [0, -1],
  northeast: [DIAGONAL, -DIAGONAL],
  east: [1, 0],
  southeast: [DIAGONAL, DIAGONAL],
};

const compiledClips = memoize((_skill: Skill) =>
  memoize((_source: AnimationClip) => new Map<VisualDirection, AnimationClip>()),
);

/**
 * Returns the clip for a skill that sets its own timing and contact. For other skills, returns the source clip.
 * Compiled clips are cached, so never change them.
 */
export function compileSkillClip(
  source: AnimationClip,
  skill: Skill,
  direction: VisualDirection,
): AnimationClip {
  if (skill.executionMode !== "skill") return source;
  const compiled = compiledClips(skill)(source);
  const clip = compiled.get(direction) ?? compile(source, skill, direction);
  compiled.set(direction, clip);
  return clip;
}

function compile(source: AnimationClip, skill: Skill, direction: VisualDirection): AnimationClip {
  const frameCount = Math.max(MINIMUM_FRAMES, source.frames.length);
  const authored = source.frames.findIndex(isHitFrame);
  const wanted = authored < 0 ? Math.floor(frameCount / 2) : authored;
  const active = Math.min(frameCount - 2, Math.max(1, wanted));
  const recovery = frameCount - active - 1;
  const startupMs = Math.max(SHORTEST_FRAME_MS, Math.round(skill.castTimeMs / active));
  const recoveryMs = Math.max(SHORTEST_FRAME_MS, Math.round(skill.recoveryMs / recovery));

  const frames = Array.from({ length: frameCount }, (_, index): AnimationFrame => {
    const frame = source.frames[index] ?? source.frames.at(-1)!;
    const boxes = frame.boxes.filter((box) => box.kind !== "attack");
    const events: AnimationFrame["events"] = frame.events.filter((event) => event.type !== "projectile");
    if (index !== active) {
      return { ...frame, durationMs: index < active ? startupMs : recoveryMs, boxes, events };
    }
    if (skill.projectileAssetId) events.push(launchEvent(source, skill, skill.projectileAssetId));
    else boxes.push(...contactBoxes(source.frames[authored], skill, direction));
    return { ...frame, durationMs: ACTIVE_FRAME_MS, boxes, events };
  });
  const positions = frames.map((_, index) => index);
  return {
    ...source,
    id: `${source.id}__skill_${skill.id}_${direction}`,
    frames,
    phases: {
      startupFrames: positions.slice(0, active),
      activeFrames: [active],
      recoveryFrames: positions.slice(active + 1),
    },
    cancelWindows: [],
    loop: false,
    movementLock: true,
  };
}

/** Whether an attack lands or a shot starts with this frame. */
export function isHitFrame(frame: AnimationFrame): boolean {
  return (
    frame.boxes.some((box) => box.kind === "attack") ||
    frame.events.some((event) => event.type === "projectile")
  );
}

function launchEvent(
  source: AnimationClip,
  skill: Skill,
  assetId: string,
): Extract<AnimationFrame["events"][number], { type: "projectile" }> {
  const authored = source.frames
    .flatMap((frame) => frame.events)
    .find((event) => event.type === "projectile");
  return {
    type: "projectile",
    assetId,
    attachmentId: authored?.attachmentId ?? "main-hand",
    speed: skill.projectileSpeed ?? DEFAULT_PROJECTILE_SPEED,
    lifetimeMs: skill.projectileLifetimeMs ?? DEFAULT_PROJECTILE_LIFETIME_MS,
  };
}

/** The clip's own attack boxes if the skill uses them, or else one box in front of the feet. */
function contactBoxes(
  authoredFrame: AnimationFrame | undefined,
  skill: Skill,
  direction: VisualDirection,
): readonly AnimationBox[] {
  const authored = skill.contactGeometry === "animation" ? frameBoxes(authoredFrame, "attack") : [];
  if (authored.length > 0) return authored;

  const [dx, dy] = vectors[direction];
  const { hitbox } = skill;
  const x = dx * skill.range * CONTACT_REACH + hitbox.x;
  const y = dy * skill.range * CONTACT_REACH - CONTACT_HEIGHT + hitbox.y;
  const across = Math.abs(dx);
  const along = Math.abs(dy);
  return [
    {
      id: "skill-contact",
      kind: "attack",
      damageMultiplier: 1,
      shape:
        hitbox.shape === "circle"
          ? { shape: "circle", x, y, radius: hitbox.radius }
          : {
              shape: "rectangle",
              x,
              y,
              width: across * hitbox.width + along * hitbox.height,
              height: along * hitbox.width + across * hitbox.height,
            },
    },
  ];
}

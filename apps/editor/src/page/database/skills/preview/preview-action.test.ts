import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Skill } from "@halvane/shared/model/skills";
import { createEntry } from "@halvane/shared/rules/new-database-records";
import { expect, it } from "vitest";
import { frameAt, isInFlight, nextTime, phaseAt, previewAction, unchangedSince } from "./preview-action";
import { performer, previewClip } from "./preview-clip";
import { closeFraming, muzzle, reachFraming } from "./preview-framing";

const skill: Skill = { ...createEntry("skills", createSmallProject()), castTimeMs: 100, recoveryMs: 200 };
const HERO = { id: "hero", name: "Hero", skillIds: [], animationSetId: "hero-set" };

function clip(action: string, direction: VisualDirection, ownerId = "hero-set"): AnimationClip {
  const frame = { frame: 0, durationMs: 50, attachments: [], boxes: [], events: [] };
  return {
    id: `${action}-${direction}`,
    name: action,
    assetId: "sheet",
    ownerId,
    action,
    direction,
    frames: [frame, frame],
    loop: false,
    holdFinalFrame: false,
    movementLock: false,
    rotationLock: true,
    interruptible: true,
    cancelWindows: [],
    endBehavior: "idle",
    tags: [],
  };
}

it("prefers the skill's own action, and shows the character from the side or front if a direction has no clip", () => {
  const clips = [clip("attack", "south"), clip("attack", "west"), clip("sword-attack", "east", "other")];
  const shown = (facing: VisualDirection, change: Partial<Skill> = {}) =>
    previewClip(clips, HERO, { ...skill, ...change }, facing)?.id;
  expect(shown("northwest")).toBe("attack-west");
  expect(shown("east")).toBe("attack-south");
  expect(shown("east", { projectileAssetId: "arrow" })).toBe("attack-south");
  expect(shown("west", { projectileAssetId: "arrow", animationAction: "attack" })).toBe("attack-west");
  expect(previewClip(clips, undefined, skill, "south")).toBeUndefined();
});

it("uses the chosen character, or else one that has the skill", () => {
  const archer = { ...HERO, id: "archer", skillIds: ["shot"] };
  expect(performer([HERO, archer], "shot", undefined)).toBe(archer);
  expect(performer([HERO, archer], "shot", "hero")).toBe(HERO);
  expect(performer([HERO, archer], "slash", "gone")).toBe(HERO);
});

it("names the phases of an action until the end of the projectile's flight", () => {
  const phases = (change: Partial<Skill>, ...times: number[]) => {
    const changed = { ...skill, ...change };
    const action = previewAction(
      previewClip([clip("cast", "east"), clip("attack", "east")], HERO, changed, "east")!,
      changed,
    );
    return [action.endMs, ...times.map((ms) => phaseAt(action, ms))];
  };
  expect(phases({}, 0, 99, 100)).toEqual([100, "Wind-up", "Wind-up", "Ready"]);
  expect(phases({ executionMode: "skill" }, 99, 100, 180, 380)).toEqual([
    380,
    "Wind-up",
    "Contact",
    "Recovery",
    "Ready",
  ]);
  expect(phases({ executionMode: "skill", projectileAssetId: "arrow" }, 179, 380, 1300)).toEqual([
    1300,
    "Contact",
    "Projectile in flight",
    "Ready",
  ]);
});

it("launches a projectile after the wind-up if no frame launches it, but never at allies", () => {
  const releaseAt = (change: Partial<Skill>, source = clip("attack", "east")) =>
    previewAction(source, { ...skill, projectileAssetId: "arrow", ...change }).release?.atMs;
  expect(releaseAt({})).toBe(100);
  expect(releaseAt({ target: "selected-ally" })).toBeUndefined();
  expect(releaseAt({ projectileAssetId: undefined })).toBeUndefined();
  const marked = clip("attack", "east");
  marked.frames[1] = {
    ...marked.frames[1]!,
    events: [{ type: "projectile", speed: 100, lifetimeMs: 500 } as never],
  };
  expect(releaseAt({}, marked)).toBe(50);
});

it("launches a projectile close to the firing line, like the game", () => {
  const source = clip("attack", "north");
  source.frames[0]!.attachments = [{ id: "main-hand", x: 20, y: -30 }];
  const shot: Skill = { ...skill, executionMode: "skill", projectileAssetId: "arrow" };
  const action = previewAction(previewClip([source], HERO, shot, "north")!, shot);
  const sheet = { grid: { frameWidth: 48, frameHeight: 48, columns: 1 }, origin: { x: 24, y: 44 } };
  expect(muzzle(action, sheet, "north")).toEqual({ x: 8, y: -30 });
});

it("finds the earliest time at which the preview looks the same", () => {
  const shot: Skill = { ...skill, executionMode: "skill", projectileAssetId: "arrow" };
  const action = previewAction(previewClip([clip("attack", "east")], HERO, shot, "east")!, shot);
  const looksAt = (ms: number) => [frameAt(action, ms), ms < action.clipMs, isInFlight(action, ms) && ms];
  const pictures = new Set<number>();
  for (let ms = 0; ms < 2 * action.endMs; ms += 10) {
    const since = unchangedSince(action, ms);
    expect(since).toBeLessThanOrEqual(ms);
    expect(looksAt(since)).toEqual(looksAt(ms));
    if (!isInFlight(action, ms)) pictures.add(since);
  }
  expect(pictures.size).toBeLessThan(6);
});

it("holds the last pose, and continues from the same moment after a pause", () => {
  expect(nextTime(100, 2000, 380)).toBe(150);
  expect(nextTime(1000, 16, 380)).toBe(1016);
  expect(nextTime(1020, 16, 380)).toBe(6);
});

it("zooms out to show the whole flight or a tall character", () => {
  const grid = { frameWidth: 48, frameHeight: 48, columns: 1 };
  const sheet = { grid, origin: { x: 24, y: 44 } };
  const { scale, feet } = reachFraming(sheet, { x: 720, y: -20 });
  expect(feet.x + 720 * scale).toBeLessThan(560);
  expect(feet.x - 24 * scale).toBeGreaterThan(0);
  expect(scale.toFixed(1)).toBe("0.6");
  expect(closeFraming(sheet, "northwest")).toEqual({ scale: 2, feet: { x: 390, y: 150 } });
  const giant = closeFraming({ grid, origin: { x: 56, y: 102 } }, "east");
  expect(giant.feet.y - 102 * giant.scale).toBeGreaterThan(30);
});

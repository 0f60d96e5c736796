import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Skill } from "@halvane/shared/model/skills";
import { describe, expect, it } from "vitest";
import { AnimationCatalog } from "./animation-catalog";
import { inCancelWindow, invulnerabilitySpan } from "./clip-timing";

const project = createSmallProject();
const [example] = project.animations;

function clip(id: string, action: string, direction: VisualDirection): AnimationClip {
  return { ...example!, id, action, direction, ownerId: "set" };
}

function catalogOf(...clips: AnimationClip[]) {
  return new AnimationCatalog({ ...project, animations: clips });
}

describe("finding a clip", () => {
  const catalog = catalogOf(
    clip("walk-south", "walk", "south"),
    clip("walk-east", "walk", "east"),
    clip("cast-south", "cast", "south"),
    clip("walk-east-later", "walk", "east"),
  );

  it.each([
    ["walk", "east", "walk-east-later"],
    ["walk", "northeast", "walk-east-later"],
    ["walk", "northwest", "walk-south"],
    ["walk", "north", "walk-south"],
    ["run", "south", undefined],
  ] as const)("%s facing %s is %s", (action, direction, expected) => {
    expect(catalog.clip("set", action, direction)?.id).toBe(expected);
  });

  it("animates a skill with a related action", () => {
    const shot = { projectileAssetId: "asset-arrow" } as Skill;
    expect(catalog.skillSource("set", "bow-release", "east", shot)?.id).toBe("cast-south");
    expect(catalog.skillSource("set", "bow-release", "east")).toBeUndefined();
  });
});

describe("the timing of a clip", () => {
  const frame = (durationMs: number, protects?: boolean): AnimationClip["frames"][number] => ({
    frame: 0,
    durationMs,
    attachments: [],
    boxes: [],
    events: protects === undefined ? [] : [{ type: "invulnerability", enabled: protects }],
  });
  const timed: AnimationClip = {
    ...example!,
    frames: [frame(50), frame(100, true), frame(200, false)],
    cancelWindows: [{ startFrame: 1, endFrame: 2 }],
  };

  it("finds invulnerable frames and cancel windows", () => {
    expect(invulnerabilitySpan(timed)).toBe(150);
    expect([0, 1, 2].map((position) => inCancelWindow(timed, position))).toEqual([false, true, true]);
  });
});

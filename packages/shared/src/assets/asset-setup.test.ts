import { describe, expect, it } from "vitest";
import type { AnimationClip } from "../model/animations";
import { type Asset, AssetSchema } from "../model/assets";
import { configureAsset, cutClip, type SetupChange } from "./asset-setup";

const sheet = (metadata: object = {}): Asset =>
  AssetSchema.parse({
    id: "asset-hero",
    name: "Hero",
    type: "image",
    category: "sprites",
    path: "assets/sprites/hero.png",
    metadata: { role: "sprite-sheet", ...metadata },
  });

describe("configureAsset", () => {
  it.each<[object, SetupChange, object]>([
    [{ width: 256, height: 96 }, { frameWidth: 64 }, { originX: 32 }],
    [{ width: 256, height: 96 }, { frameHeight: 48 }, { originY: 48 }],
    [{ frameWidth: 48, originX: 24 }, { frameWidth: 100 }, { originX: 50 }],
    [{ frameHeight: 48, originY: 44 }, { frameHeight: 40 }, { originY: 37 }],
    [{ width: 256, height: 96, role: "icon" }, { role: "effect" }, { frameWidth: 256, frameHeight: 96 }],
    [{ frameWidth: 48 }, { role: "background" }, { role: "background", frameWidth: 48 }],
  ])("changes %o with %o into %o", (metadata, change, expected) => {
    const asset = sheet(metadata);
    configureAsset(asset, change);
    expect(asset.metadata).toMatchObject(expected);
    const categories = { background: "backgrounds", effect: "animations" } as Record<string, string>;
    expect(asset.category).toBe(categories[change.role ?? ""] ?? "sprites");
  });
});

describe("cutClip", () => {
  const asset = sheet({ frameWidth: 48, frameHeight: 48, columns: 4, rows: 2 });
  const request = {
    action: " walk ",
    direction: "south",
    firstFrame: 4,
    lastFrame: 7,
    framesPerSecond: 12,
  } as const;

  it("cuts a range of cells with a character's default boxes and attachment points", () => {
    const clip = cutClip(asset, request, []) as AnimationClip;
    expect(clip).toMatchObject({
      name: "Hero ·  walk  · south",
      action: "walk",
      loop: true,
      movementLock: false,
    });
    expect(clip.frames.map(({ frame, durationMs }) => [frame, durationMs])).toEqual([
      [4, 83],
      [5, 83],
      [6, 83],
      [7, 83],
    ]);
    expect(clip.frames[0]!.boxes).toHaveLength(2);
    expect(clip.frames[0]!.boxes[0]).not.toBe(clip.frames[1]!.boxes[0]);
  });

  it("keeps defeated characters on the ground", () => {
    const clip = cutClip(asset, { ...request, action: "defeat" }, []);
    expect(clip).toMatchObject({ loop: false, holdFinalFrame: true, endBehavior: "hold" });
  });

  it("explains why a clip can't be cut", () => {
    const walk = cutClip(asset, request, []) as AnimationClip;
    const range = "Choose an action and frames between 0 and 7.";
    expect(cutClip(asset, { ...request, lastFrame: 9 }, [])).toBe(range);
    expect(cutClip(asset, { ...request, action: "  " }, [])).toBe(range);
    expect(cutClip(asset, request, [walk])).toContain("already has that action and direction");
    expect(cutClip(asset, request, [{ ...walk, ownerId: "other" }])).toHaveProperty("action", "walk");
    expect(cutClip(asset, { ...request, action: "x".repeat(130) }, [])).toBe(
      "This clip can't be created: Enter at most 120 characters. Try a shorter action name.",
    );
  });
});

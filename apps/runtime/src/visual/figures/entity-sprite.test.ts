import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { AnimationBox } from "@halvane/shared/model/animations";
import { describe, expect, it, vi } from "vitest";
import { updateYDepth } from "./depths";
import { authoredBodyBox, bodyBox, createShadow, sheetOrigin } from "./entity-sprite";

const bottomCenter = (width: number, height: number) => ({ x: width / 2, y: height });

describe("the physics body of a character", () => {
  it.each([
    [48, 48, { width: 18, height: 12, offsetX: 15, offsetY: 42 }],
    [32, 32, { width: 12, height: 8, offsetX: 10, offsetY: 28 }],
    [96, 64, { width: 36, height: 15, offsetX: 30, offsetY: 57 }],
  ])("defaults for a %d × %d frame to %j", (width, height, expected) => {
    expect(bodyBox(undefined, width, height, bottomCenter(width, height))).toEqual(expected);
  });

  it("is exactly where the author drew it", () => {
    const box = { kind: "body", shape: { shape: "rectangle", x: 0, y: -5, width: 14, height: 10 } };
    const expected = { width: 14, height: 10, offsetX: 17, offsetY: 34 };
    expect(bodyBox(box as AnimationBox, 48, 48, { x: 24, y: 44 })).toEqual(expected);
  });

  it("is moved up to a whole pixel, so that it doesn't reach the next cell", () => {
    const box = { kind: "body", shape: { shape: "rectangle", x: 0, y: -6, width: 15, height: 13 } };
    const { offsetY, height } = bodyBox(box as AnimationBox, 96, 112, { x: 48, y: 86 });
    expect(offsetY + height).toBe(86);
  });

  it("comes from the first idle frame facing south, or else from any idle animation", () => {
    const project = createSmallProject();
    const [example] = project.animations;
    const idle = (direction: "east" | "south", id: string) => ({
      ...example!,
      assetId: "sheet",
      action: "idle",
      direction,
      frames: [{ ...example!.frames[0]!, boxes: [{ id, kind: "body" } as AnimationBox] }],
    });
    const bodyOf = (...animations: (typeof example)[]) =>
      authoredBodyBox({ ...project, animations: animations as never }, "sheet")?.id;
    expect(bodyOf(idle("east", "a"), idle("south", "b"))).toBe("b");
    expect(bodyOf(idle("east", "a"))).toBe("a");
    expect(bodyOf(example)).toBeUndefined();
  });
});

it("uses the sheet's origin only if it has both coordinates", () => {
  const asset = (metadata: object) => ({ metadata }) as never;
  expect(sheetOrigin(asset({ originX: 24 }), 48, 48)).toEqual({ x: 0.5, y: 1 });
  expect(sheetOrigin(asset({ originX: 24, originY: 36 }), 48, 48)).toEqual({ x: 0.5, y: 0.75 });
});

it("draws characters further down the map over others, and shadows below their characters", () => {
  const sprite = { x: 5, y: 320, setDepth: vi.fn() };
  const shadow = { x: 0, y: 0, setDepth: vi.fn(), setPosition: vi.fn() };
  updateYDepth(sprite, shadow);
  expect(sprite.setDepth.mock.lastCall?.[0]).toBeCloseTo(100.032);
  expect(shadow.setDepth.mock.lastCall?.[0]).toBeCloseTo(100.022);
  expect(shadow.setPosition).toHaveBeenCalledWith(5, 318);
});

describe("the shadow of a character", () => {
  const shadowScale = (assetId: string | undefined, frameWidth: number, scale: number) => {
    const set = () => vi.fn().mockReturnThis();
    const shadow = { width: 48, setScale: set(), setVertexRoundMode: set(), setAlpha: set() };
    const scene = { textures: { exists: () => true }, add: { image: () => shadow } };
    createShadow(scene as never, createSmallProject(), assetId, { x: 0, y: 0, width: frameWidth, scale });
    return shadow.setScale.mock.lastCall?.[0];
  };

  it.each([
    ["shrinks to a small frame", undefined, 16, 1, 0.5],
    ["grows with a small figure that is shown larger", undefined, 16, 3, 1.5],
    ["stays as drawn under a larger frame", undefined, 32, 1, 1],
    ["stays as drawn when it is the character's own", "shadow-wide", 16, 1, 1],
  ])("%s", (_, assetId, frameWidth, scale, expected) => {
    expect(shadowScale(assetId, frameWidth, scale)).toBeCloseTo(expected);
  });
});

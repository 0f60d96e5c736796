/*
 * Checks the path from a design through poses, anchors and sheet cells to finished assets and
 * clips. Most expectations are exact numbers, so a change to a stride, a keyframe, the action list
 * or the rounding shows up here. The sheet and clip tests depend on the same action table: its 39
 * frames in eight directions give both the cell indices and the 312 clip frames.
 */
import { describe, expect, it } from "vitest";
import { AnimationClipSchema } from "../../../model/animations";
import { AssetSchema } from "../../../model/assets";
import type { VisualDirection } from "../../../model/directions";
import { characterAnchors } from "./character-anchors";
import { attackBox, characterClips, frameAttachments } from "./character-clips";
import { CharacterDesignSchema, defaultCharacterDesign, PART_SLOTS } from "./character-design";
import { characterPose, restPose, walkPose } from "./character-poses";
import { census, characterPortraitAsset, characterSheetAsset } from "./generated-assets";
import { actionColumn, characterCellIndex, characterSheetLayout } from "./generated-sheet";
import { PART_VARIANTS } from "./part-variants";

/**
 * Copies `parts` as well as the design, so that only the body differs from the default.
 */
const designOf = (body: string) => {
  const design = defaultCharacterDesign();
  return { ...design, parts: { ...design.parts, body } };
};
/**
 * Drops the ids, so the expected rows rely on the order in which `attachmentsAt` lists its points.
 */
const points = (body: string, direction: VisualDirection, action: string, frame: number, count: number) =>
  frameAttachments(designOf(body), direction, action, frame, count).map(({ x, y }) => [x, y]);

describe("character designs", () => {
  it("use parts of the catalogue by default", () => {
    const { parts } = defaultCharacterDesign();
    // Adding or removing a part changes both counts. The set catches a repeated id within one
    // slot.
    expect(PART_VARIANTS).toHaveLength(65);
    expect(new Set(PART_VARIANTS.map(({ id, slot }) => `${slot}.${id}`)).size).toBe(65);
    for (const slot of PART_SLOTS) {
      expect(PART_VARIANTS.some((variant) => variant.slot === slot && variant.id === parts[slot])).toBe(true);
    }
  });

  it("are new records each time", () => {
    const design = defaultCharacterDesign();
    // Changes both nested objects, because a shared `parts` or `colors` would leak into the next
    // design.
    design.parts.hair = "mohawk";
    design.colors.hair = "#f00";
    expect(defaultCharacterDesign()).toMatchObject({ parts: { hair: "short" }, colors: {} });
  });

  it("require every slot and hex colors", () => {
    const { parts } = defaultCharacterDesign();
    expect(CharacterDesignSchema.parse({ parts, colors: {} })).toMatchObject({
      version: 1,
      outline: "#171923",
    });
    expect(
      CharacterDesignSchema.parse({ parts: { ...parts, hair: "" }, colors: { top: "#ffd166dd" } }),
    ).toBeTruthy();
    // An empty string is a valid choice for a slot, but a missing key is not.
    const { hair: _, ...bald } = parts;
    expect(CharacterDesignSchema.safeParse({ parts: bald, colors: {} }).success).toBe(false);
    // These are four digits, five digits, no hash and a digit outside the hex range.
    for (const color of ["#abcd", "#12345", "171923", "#17192g"]) {
      const result = CharacterDesignSchema.safeParse({ parts, colors: { top: color } });
      expect(result.error?.issues[0]?.message).toBe("Use a hex colour.");
    }
  });
});

describe("character poses", () => {
  it("walk and run in cycles of six frames", () => {
    const fields = ["bob", "lean", "legA", "legB", "liftA", "liftB", "armA", "armB"] as const;
    const table = (running: boolean) =>
      [0, 1, 2, 3, 4, 5].map((frame) => fields.map((field) => walkPose(frame, 6, running)[field]));
    // Frame 1 is a sixth of the cycle: the sine 0.87 times stride 3.2 gives legs of 3 and -3, and
    // the cosine 0.5 times lift 1.5 gives 1. The bob is about 0.5 in frames 1 and 2, where tiny
    // floating-point differences in the cosine round it to 1 and to 0.
    expect(table(false)).toEqual([
      [1, 0, 0, 0, 2, 0, 0, 0],
      [1, 0, 3, -3, 1, 0, -2, 2],
      [0, 0, 3, -3, 0, 1, -2, 2],
      [1, 0, 0, 0, 0, 2, 0, 0],
      [1, 0, -3, 3, 0, 1, 2, -2],
      [1, 0, -3, 3, 1, 0, 2, -2],
    ]);
    // Running in frame 1 gives 0.87 times 5, or 4 for the legs, and 0.87 times 3.6, or 3 for the
    // arms.
    expect(table(true)).toEqual([
      [2, 2, 0, 0, 2, 0, 0, 0],
      [1, 2, 4, -4, 1, 0, -3, 3],
      [1, 2, 4, -4, 0, 1, -3, 3],
      [2, 2, 0, 0, 0, 2, 0, 0],
      [1, 2, -4, 4, 0, 1, 3, -3],
      [1, 2, -4, 4, 1, 0, 3, -3],
    ]);
  });

  it("repeat the first or last pose outside an action's frames, and rest in unknown actions", () => {
    expect(characterPose("attack", 7, 4)).toEqual(characterPose("attack", 3, 4));
    expect(characterPose("attack", -1, 4)).toEqual(characterPose("attack", 0, 4));
    // Every plain object inherits `constructor`, so this name checks that only the table's own
    // keys count as actions.
    expect(characterPose("constructor", 0, 4)).toEqual(restPose());
  });
});

describe("character anchors", () => {
  it("are positions in a frame, or relative to the feet", () => {
    // Without an origin the feet are at y 43 in the frame; measured from the sheet's origin at y
    // 44 they are at -1.
    expect(characterAnchors(designOf("average"), "south", restPose())).toMatchObject({
      feet: { x: 24, y: 43 },
      center: { x: 24, y: 15 },
    });
    expect(
      characterAnchors(designOf("average"), "west", restPose(), { originX: 0, originY: 0 }),
    ).toMatchObject({ "main-hand": { x: 0.5, y: -17 }, "off-hand": { x: 2.5, y: -17 } });
  });

  it("are rounded to whole pixels, halves up", () => {
    // The feet and the shadow stay in place in all four poses below.
    const feet = [
      [0, -1],
      [0, -2],
    ];
    // The third row equals the first because spells start at the main hand.
    expect(points("average", "south", "idle", 0, 4)).toEqual([
      [6, -17],
      [-5, -17],
      [6, -17],
      [0, -36],
      [0, -25],
      [0, -29],
      ...feet,
    ]);
    // The lean of 3 moves the chest by 3 and the head by 4, and the negative crouch raises both by
    // a pixel.
    expect(points("average", "east", "attack", 1, 4)).toEqual([
      [15, -18],
      [13, -18],
      [15, -18],
      [4, -37],
      [3, -26],
      [3, -30],
      ...feet,
    ]);
    // An arm lift of 12 raises the hands far above their idle height, while the head follows only
    // the bob of 1.
    expect(points("broad", "northwest", "cast", 2, 4)).toEqual([
      [5, -30],
      [-10, -28],
      [5, -30],
      [0, -37],
      [0, -26],
      [0, -30],
      ...feet,
    ]);
    expect(points("slim", "southeast", "walk", 1, 6)).toEqual([
      [4, -18],
      [-4, -18],
      [4, -18],
      [0, -37],
      [0, -26],
      [0, -30],
      ...feet,
    ]);
  });
});

describe("generated sheets", () => {
  it("have a row for each direction and a column for each frame", () => {
    expect(characterSheetLayout()).toMatchObject({ columns: 39, rows: 8, width: 1872, height: 384 });
    expect(actionColumn("interact")).toBe(35);
    // Row 1 starts at cell 39, and walking starts in column 4 after the idle frames, so the cell
    // is 43.
    expect(characterCellIndex("walk", "southwest", 0)).toBe(43);
    // Row 6 starts at 234; attack starts in column 16, and its frame 1 adds one more, giving 251.
    expect(characterCellIndex("attack", "east", 1)).toBe(251);
    expect(characterCellIndex("whirlwind", "east", 1)).toBe(-1);
    expect(characterCellIndex("idle", "up" as VisualDirection, 1)).toBe(-1);
  });

  it("have matching asset records", () => {
    const request = { id: "asset-sprite-smith", name: "Smith", path: "assets/sprites/smith.png" };
    const image = { width: 2, height: 2, data: new Uint8ClampedArray(16) };
    // Fills two of the four pixels and leaves the others at alpha 0. The filled pixels differ only
    // in alpha, yet count as two colors.
    image.data.set([1, 2, 3, 255, 1, 2, 3, 254]);
    expect(census(image)).toEqual({ opaquePixelCount: 2, transparentPixelCount: 2, colorCount: 2 });
    const sheet = characterSheetAsset({ ...request, layout: characterSheetLayout(), image });
    expect(AssetSchema.parse(sheet)).toEqual(sheet);
    expect(sheet.metadata).toMatchObject({ originX: 24, originY: 44, frameWidth: 48, colorCount: 2 });
    expect(characterPortraitAsset(request).metadata).toMatchObject({ width: 128, height: 128 });
    expect(characterPortraitAsset({ ...request, image }).metadata).toMatchObject({ width: 2, height: 2 });
  });
});

describe("character clips", () => {
  const clips = characterClips({
    design: designOf("slim"),
    assetId: "asset-sprite-smith",
    slug: "fantasy-smith",
    name: "Smith",
  });
  const clip = (id: string) => clips.find((candidate) => candidate.id === `fantasy-smith.${id}`)!;

  it("are valid records for every action and direction", () => {
    expect(clips).toHaveLength(80);
    // Comparing the parsed record with its source also catches fields that the schema would drop
    // or fill in.
    for (const one of clips) expect(AnimationClipSchema.parse(one)).toEqual(one);
    expect(clip("walk.nw")).toMatchObject({
      name: "Smith — Walk (northwest)",
      loop: true,
      endBehavior: "hold",
    });
    expect(clips.flatMap(({ frames }) => frames)).toHaveLength(312);
  });

  it("hit only in the middle of an attack", () => {
    const boxes = clip("attack.s").frames.map((frame) => frame.boxes.map(({ id }) => id));
    const strike = ["body", "hurt", "primary-attack"];
    expect(boxes).toEqual([["body", "hurt"], strike, strike, ["body", "hurt"]]);
    // Attack is the only action with active frames, so only its eight directions have phases.
    expect(clips.filter(({ phases }) => phases).map(({ action }) => action)).toEqual(Array(8).fill("attack"));
    expect(clip("attack.s")).toMatchObject({
      phases: { startupFrames: [0], activeFrames: [1, 2], recoveryFrames: [3] },
      cancelWindows: [{ startFrame: 3, endFrame: 3 }],
      endBehavior: "idle",
    });
    expect(clip("defeat.s")).toMatchObject({ holdFinalFrame: true, cancelWindows: [] });
  });

  it("hit in the direction that the character faces", () => {
    const centers = (["south", "southwest", "north", "east"] as const).map((direction) => {
      const { shape } = attackBox(direction);
      return [shape.x, shape.y];
    });
    // The diagonal reaches 6 pixels sideways rather than 8, since its vector is split between both
    // axes.
    expect(centers).toEqual([
      [0, -12],
      [-6, -14],
      [0, -26],
      [8, -19],
    ]);
  });

  it("play a footstep when a foot touches the ground", () => {
    const steps = (id: string) =>
      clip(id).frames.flatMap(({ events }, index) => (events.length ? [index] : []));
    // Idle lists no footstep frames, so its clip has no events.
    expect([steps("walk.e"), steps("run.e"), steps("idle.e")]).toEqual([[1, 4], [0, 3], []]);
  });
});

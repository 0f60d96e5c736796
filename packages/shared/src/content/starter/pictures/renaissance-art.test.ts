/*
 * Checks the records that the art modules produce: the illustrated cast, the redrawn starter
 * pictures and the starter clips. The expected totals are exact, so adding or removing a picture,
 * action or direction means updating them here. Other cases pin sheet rows, attack phases, hand
 * positions and the replacement of older records. Several cases share records built once per
 * describe block.
 */
import { describe, expect, it } from "vitest";
import { AnimationClipSchema } from "../../../model/animations";
import { AssetSchema } from "../../../model/assets";
import { attachmentPoints, createStarterAnimationClips } from "../figures/starter-clips";
import {
  createProductionPackAssets,
  createProductionPackClips,
  currentArtAssets,
  currentArtClips,
  RENAISSANCE_ART,
  STARTER_VISUAL_ASSETS,
} from "./renaissance-art";
import { VISUAL_CATALOGUE } from "./visual-catalogue";

describe("the illustrated cast", () => {
  const assets = createProductionPackAssets();
  const clips = createProductionPackClips();

  it("has a picture for every clip, and a clip for every direction of every sheet", () => {
    expect(assets).toHaveLength(159);
    expect(clips).toHaveLength(1200);
    expect(new Set(clips.map(({ id }) => id)).size).toBe(1200);
    const sheets = new Map(assets.map((asset) => [asset.id, asset.metadata]));
    for (const clip of clips) {
      const { columns, rows } = sheets.get(clip.assetId)!;
      // Frame numbers are zero-based, so the highest one must stay below the number of cells in
      // the sheet's grid.
      expect(Math.max(...clip.frames.map(({ frame }) => frame))).toBeLessThan(columns! * rows!);
    }
    // The order is part of the result: body sheets come first, and the long-weapon sheets are
    // appended last.
    expect([assets[0]!.id, ...assets.slice(-2).map(({ id }) => id)]).toEqual([
      "asset-sprite-tobble-idle",
      "asset-sprite-tobble-greatsword",
      "asset-sprite-tobble-spear",
    ]);
  });

  it("consists of valid records", () => {
    // Comparing the parsed record with its input also shows that the schema neither drops fields
    // nor fills in defaults.
    for (const asset of assets) expect(AssetSchema.parse(asset)).toEqual(asset);
    for (const clip of clips) expect(AnimationClipSchema.parse(clip)).toEqual(clip);
  });

  // The columns are the clip id, first and last sheet frame, startup, active and recovery frames,
  // and the cancel window. Sheet frames count across the whole sheet, while the others count
  // within the clip: the west spear row starts at 2 × 4 = 8, yet its active frame is 2.
  it.each([
    ["tobble.idle.s", [0, 3], [0], [], [2, 3], [2, 3]],
    ["tobble.walk.sw", [8, 15], [0, 1], [], [5, 6, 7], [6, 7]],
    ["tobble.sword-attack1.s", [0, 5], [0, 1], [2, 3], [4, 5], [4, 5]],
    ["tobble.sword-attack3.s", [0, 7], [0, 1], [2, 3, 4], [5, 6, 7], [6, 7]],
    ["tobble.spear-thrust.west", [8, 11], [0, 1], [2], [3], [3, 3]],
  ])(
    "divides %s into the phases that its pictures show",
    (id, [first, last], startupFrames, activeFrames, recoveryFrames, cancel) => {
      const clip = clips.find((candidate) => candidate.id === id)!;
      expect([clip.frames[0]!.frame, clip.frames.at(-1)!.frame]).toEqual([first, last]);
      expect(clip.phases).toEqual({ startupFrames, activeFrames, recoveryFrames });
      expect(clip.cancelWindows).toEqual([{ startFrame: cancel[0], endFrame: cancel[1] }]);
      // Collects the positions of frames with at least one attack box, so that damage and the
      // active phase cover exactly the same frames. A walk or idle clip must give an empty list.
      const striking = clip.frames.flatMap(({ boxes }, index) =>
        boxes.some(({ kind }) => kind === "attack") ? [index] : [],
      );
      expect(striking).toEqual(activeFrames);
    },
  );

  it("returns new records each time", () => {
    createProductionPackAssets()[0]!.name = "changed";
    // The last clip is a long-weapon clip, which is copied from a list built once on import. The
    // cast clips before it come from a function call.
    createProductionPackClips().at(-1)!.name = "changed";
    expect(createProductionPackAssets()).toEqual(assets);
    expect(createProductionPackClips()).toEqual(clips);
  });
});

describe("the starter pictures", () => {
  it("include current drawings of 185 of the original 197 pictures, in the same order", () => {
    expect(new Set(VISUAL_CATALOGUE.map(({ id }) => id)).size).toBe(197);
    const dropped = VISUAL_CATALOGUE.filter(
      ({ id }) => !STARTER_VISUAL_ASSETS.some((asset) => asset.id === id),
    );
    // This would also pass for an empty list; the length check below fixes the number of dropped
    // pictures at 197 - 185 = 12.
    expect(dropped.every(({ metadata }) => metadata.role === "gui")).toBe(true);
    expect(STARTER_VISUAL_ASSETS).toHaveLength(185);
    // Maps each picture to its catalogue position. The positions must already be ascending, which
    // proves that dropping pictures did not reorder the rest.
    const order = STARTER_VISUAL_ASSETS.map(({ id }) =>
      VISUAL_CATALOGUE.findIndex((asset) => asset.id === id),
    );
    expect(order).toEqual([...order].sort((a, b) => a - b));
    // The 185 starter pictures and the 159 of the cast and its long weapons.
    expect(RENAISSANCE_ART.assets).toHaveLength(344);
  });

  it("replace old pictures and keep sounds", () => {
    // Three outcomes from one base record: audio with an unknown id is kept, a picture with a
    // known id is replaced, and a picture with an unknown id is removed.
    const sound = { ...VISUAL_CATALOGUE[0]!, id: "asset-mine", type: "audio" as const };
    const picture = { ...VISUAL_CATALOGUE[0]!, name: "Renamed" };
    const stranger = { ...VISUAL_CATALOGUE[0]!, id: "asset-stranger" };
    const result = currentArtAssets([sound, picture, stranger]);
    // The name "Renamed" is gone because the whole record is replaced, not merged.
    expect(result.map(({ id, name }) => [id, name])).toEqual([
      ["asset-mine", sound.name],
      ["asset-sprite-villager-1", "Villager Amara Sprite Sheet"],
    ]);
    expect(result[1]!.path).toBe("assets/renaissance/sprite-villager-1.png");
  });
});

describe("the starter clips", () => {
  const clips = createStarterAnimationClips();
  const named = (id: string) => clips.find((clip) => clip.id === id)!;

  it("animate every starter sheet", () => {
    expect(clips).toHaveLength(164);
    expect(new Set(clips.map(({ id }) => id)).size).toBe(164);
    for (const clip of clips) expect(AnimationClipSchema.parse(clip)).toEqual(clip);
  });

  // The first frame is the row times 8. Walk is action 1 and west is direction 1 of 4, so the row
  // is 1 × 4 + 1 = 5 and the frame 40. The chest has one direction per action, so its action 1
  // starts at 8.
  it.each([
    ["villager-1.walk.w", "Villager Amara — Walk (west)", 40, 45, "hold"],
    ["merchant.interact.n", "Merchant Niko — Interact (north)", 88, 91, "idle"],
    ["chest.opening.s", "Treasure Chest — opening (south)", 8, 12, "hold"],
    ["prop-red-banner.idle.s", "Red Solidarity Banner — Idle (south)", 0, 3, "hold"],
  ])("use the right row for %s", (id, name, first, last, endBehavior) => {
    const clip = named(id);
    expect([clip.name, clip.frames[0]!.frame, clip.frames.at(-1)!.frame, clip.endBehavior]).toEqual([
      name,
      first,
      last,
      endBehavior,
    ]);
  });

  it("play two footsteps per walk cycle", () => {
    expect(named("villager-1.walk.w").frames.map(({ events }) => events.length)).toEqual([0, 1, 0, 0, 1, 0]);
  });

  it("have the hands on the side that the character faces", () => {
    // The last two attachment points are the main hand and the off hand, in that order.
    const hands = (facing: "east" | "north") =>
      attachmentPoints(facing)
        .slice(-2)
        .map(({ x, y }) => [x, y]);
    expect(hands("east")).toEqual([
      [10, -28],
      [6, -29],
    ]);
    // Facing north, the reach of 10 goes up the screen: -10 - 28 = -38. The off hand moves 3
    // pixels to the left.
    expect(hands("north")).toEqual([
      [0, -38],
      [-3, -32],
    ]);
  });

  it("have no overlays or old tags, and use only sheets with a current drawing", () => {
    // Repeated tags and an empty overlay list stand for an older stored clip.
    const old = {
      ...named("villager-1.idle.s"),
      tags: ["production-pack", "idle", "production-pack", "idle"],
      overlays: [],
    };
    const [current, ...others] = currentArtClips([old, { ...old, assetId: "asset-overlay-old" }]);
    expect(others).toEqual([]);
    expect(current!.tags).toEqual(["idle", "renaissance"]);
    // The key itself must be absent; an empty list would fail.
    expect(current).not.toHaveProperty("overlays");
  });
});

import { cutClip } from "@halvane/shared/assets/asset-setup";
import { importedAsset } from "@halvane/shared/assets/imported-asset";
import type { AnimationClip } from "@halvane/shared/model/animations";
import { expect, it } from "vitest";
import { nextClip } from "./next-clip";

it("suggests a sheet's rows in order, each for the next direction", () => {
  const file = { name: "Fox", relativePath: "assets/sprites/fox.png", type: "image" } as const;
  const grid = { frameWidth: 48, frameHeight: 48, columns: 3, rows: 4 };
  const fox = importedAsset(file, "sprites", { role: "sprite-sheet", ...grid });
  const clips: AnimationClip[] = [];
  const first = { action: "walk", direction: "south", framesPerSecond: 8 } as const;
  for (const [direction, firstFrame, lastFrame] of [
    ["south", 0, 2],
    ["west", 3, 5],
    ["east", 6, 8],
    ["north", 9, 11],
  ] as const) {
    const proposed = nextClip(fox, clips, { ...first, direction: clips.at(-1)?.direction ?? "south" });
    expect(proposed).toEqual({ ...first, direction, firstFrame, lastFrame });
    clips.push(cutClip(fox, proposed, clips) as AnimationClip);
  }
  // All directions have a clip, so the suggestion starts again with the first row and south.
  expect(nextClip(fox, clips, { ...first, direction: "north" })).toMatchObject({
    direction: "south",
    firstFrame: 0,
  });
  // A different action starts with the direction that was entered last. All rows have a clip, so the first row is
  // suggested.
  expect(nextClip(fox, clips, { ...first, action: "idle" })).toMatchObject({
    direction: "south",
    firstFrame: 0,
  });
  // An idle clip is often a single frame of each row.
  const standing = { ...first, action: "idle", firstFrame: 1, lastFrame: 1 } as const;
  clips.push(cutClip(fox, standing, clips) as AnimationClip);
  expect(nextClip(fox, clips, standing)).toMatchObject({ direction: "west", firstFrame: 4, lastFrame: 4 });
});

it("suggests an object's next picture in the same direction", () => {
  const file = { name: "Chest", relativePath: "assets/sprites/chest.png", type: "image" } as const;
  const grid = { frameWidth: 32, frameHeight: 32, columns: 2, rows: 1 };
  const chest = importedAsset(file, "sprites", { role: "object", ...grid });
  const closed = { action: "closed", direction: "south", framesPerSecond: 10 } as const;
  const clip = cutClip(chest, { ...closed, firstFrame: 0, lastFrame: 0 }, []) as AnimationClip;
  expect(nextClip(chest, [clip], closed)).toEqual({ ...closed, firstFrame: 1, lastFrame: 1 });
  // Bottles and brushes lie side by side even if the sheet has more rows.
  const shelf = { ...chest, metadata: { ...chest.metadata, rows: 2 } };
  expect(nextClip(shelf, [clip], closed)).toEqual({ ...closed, firstFrame: 1, lastFrame: 1 });
});

import { cutClip } from "@halvane/shared/assets/asset-setup";
import { importedAsset } from "@halvane/shared/assets/imported-asset";
import type { AnimationClip } from "@halvane/shared/model/animations";
import { expect, it } from "vitest";
import { nextClip } from "./next-clip";

it("proposes a sheet's rows one after another, each for the next direction", () => {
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
  // Another action begins anew, with the direction that was entered last.
  expect(nextClip(fox, clips, { ...first, action: "idle" })).toMatchObject({
    direction: "south",
    firstFrame: 0,
  });
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it, vi } from "vitest";
import { playClip } from "./clip-player";

it("starts at the given frame without showing the previous one, although animation frame timestamps lag behind", () => {
  const drawings: FrameRequestCallback[] = [];
  vi.stubGlobal("requestAnimationFrame", (draw: FrameRequestCallback) => drawings.push(draw));
  vi.spyOn(performance, "now").mockReturnValue(1000);
  const [clip] = createSmallProject().animations;
  const frames = [0, 1, 2].map(() => ({ ...clip!.frames[0]!, durationMs: 100 }));

  const shown: number[] = [];
  playClip({ ...clip!, frames }, 1, (position) => shown.push(position));
  for (const now of [990, 1050, 1100, 1200, 1300]) drawings.pop()!(now);
  expect(shown).toEqual([2, 0, 1]);
  vi.unstubAllGlobals();
});

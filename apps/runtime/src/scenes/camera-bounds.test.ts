import { expect, it } from "vitest";
import { cameraBounds } from "./camera-bounds";

const VIEW = [640, 360] as const;

it.each([
  ["the view stops at the edges of a large map", { x: 0, y: 0, width: 960, height: 640 }, [0, 0, 960, 640]],
  ["a small map is centered", { x: 0, y: 0, width: 320, height: 200 }, [-160, -80, 640, 360]],
  ["each axis is limited separately", { x: 0, y: 0, width: 1000, height: 100 }, [0, -130, 1000, 360]],
  [
    "a region limits the view, on whole pixels",
    { x: 64, y: 32, width: 99, height: 360 },
    [-206, 32, 640, 360],
  ],
])("%s", (_, area, [x, y, width, height]) => {
  expect(cameraBounds(area, ...VIEW)).toEqual({ x, y, width, height });
});

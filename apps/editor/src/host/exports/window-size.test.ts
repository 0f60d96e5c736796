import { expect, it } from "vitest";
import { largestWindow } from "../../../resources/game-shell/window-size.mjs";

const PICTURE = { width: 640, height: 360 };

it.each([
  ["a full-HD screen", { x: 0, y: 0, width: 1920, height: 1032, scale: 1 }, [1280, 720]],
  ["a full-HD screen at 125%", { x: 0, y: 0, width: 1536, height: 816, scale: 1.25 }, [1024, 576]],
  ["a full-HD screen at 150%", { x: 0, y: 0, width: 1280, height: 672, scale: 1.5 }, [854, 480]],
  ["a Mac", { x: 0, y: 25, width: 1440, height: 875, scale: 2 }, [1280, 720]],
  ["a large screen to the left", { x: -2560, y: 0, width: 2560, height: 1400, scale: 1 }, [1920, 1080]],
  ["a screen that is too small", { x: 0, y: 0, width: 800, height: 300, scale: 1 }, [463, 260]],
])("a game's window has the largest size that fits %s, and is centered", (_screen, area, size) => {
  const { x, y, width, height } = largestWindow(PICTURE, area);
  expect([width, height]).toEqual(size);
  const title = process.platform === "linux" ? -40 : 40;
  expect(Math.abs(2 * x + width - (2 * area.x + area.width))).toBeLessThan(2);
  expect(Math.abs(2 * y + height - title - (2 * area.y + area.height))).toBeLessThan(2);
});

import { expect, it } from "vitest";
import { wallBoxesIn } from "../movement/walls";
import { restingPlace } from "./resting-place";

const TILE = 32;

/**
 * "h": the player, "w" or, in a wall, "W": the follower's preferred place, "c": another follower, "e": an event,
 * "#": a wall.
 */
const GROUNDS: [string, string[], string][] = [
  ["stays on free ground", ["...", ".h.", "w.."], "0, 2"],
  ["leaves a wall on the side where the player is", ["....", "..h.", "W###", "...."], "0, 1"],
  ["leaves the black area around a room", ["####", "#h.#", "#..#", "W###"], "2, 2"],
  ["keeps out of doorways", ["....", ".h..", "#.##", "#W##"], "0, 1"],
  ["keeps away from the player and other followers", ["....", "ch..", "W###"], "0, 1"],
  ["doesn't stand in front of an event", ["....", "e.h.", "#W##"], "1, 1"],
  ["has no place if there is no free ground", ["###", "#h#", "W##"], ""],
];

it.each(GROUNDS)("a resting follower %s", (_name, rows, expected) => {
  const width = rows[0]!.length;
  const cells = [...rows.join("")];
  const placesOf = (who: RegExp) =>
    cells.flatMap((cell, i) =>
      who.test(cell) ? { x: ((i % width) + 0.5) * TILE, y: (Math.floor(i / width) + 0.8) * TILE } : [],
    );
  const collision = cells.map((cell) => cell === "#" || cell === "W");
  const walls = { width, height: rows.length, tileWidth: TILE, tileHeight: TILE, collision };
  const others = placesOf(/[hce]/);
  const place = restingPlace(placesOf(/w/i)[0]!, {
    walls,
    obstacles: wallBoxesIn(walls, { x: 0, y: 0, width: width * TILE, height: rows.length * TILE }),
    player: placesOf(/h/)[0]!,
    followers: placesOf(/c/),
    events: placesOf(/e/),
  });
  expect(place ? `${Math.floor(place.x / TILE)}, ${Math.floor(place.y / TILE)}` : "").toBe(expected);
  if (!place) return;
  const nearest = Math.min(...others.map(({ x, y }) => Math.hypot(x - place.x, y - place.y)));
  expect(nearest).toBeGreaterThanOrEqual(TILE / 2);
});

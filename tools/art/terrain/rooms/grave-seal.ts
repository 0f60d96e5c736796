/*
 * Draws the gate in any state between shut and sunk, layer by layer from back to front. graveSeal
 * starts with the stone frame, cuts a dark opening into it, adds the stairs and the far doorway,
 * and then covers them with as much of the slab as still stands above the floor. Chains, wall
 * rings and the helmet follow on top. Positions on the frame depend on SLAB and the two size
 * constants, while the slab is drawn in its own coordinates from 0, 0.
 */
import { corners } from "../corners";
import { stones } from "../objects/facade";
import { Surface } from "../surface";

/**
 * The gate to the Grave Warden: a slab without a handle or keyhole, held by two chains. When it opens, the slab sinks
 * into the floor.
 */
const WIDTH = 64;
const HEIGHT = 136;
/**
 * The opening between the pillars: 11 pixels stay free on the left and, with 11 + 42 = 53, also on
 * the right.
 */
const SLAB = { left: 11, top: 36, width: 42, height: 94 };

/** Rings of light around a closed eye, with a mark for each person who came before. */
function slab(glow: number): Surface {
  const { width, height } = SLAB;
  const result = new Surface(width, height);
  result.rect(0, 0, width, height, "iron", (i, j) =>
    i < 2 || j < 2 ? 3 : i > width - 4 || j > height - 4 ? 0 : (i * 13 + j * 7) % 61 === 0 ? 2 : 1,
  );
  result.rect(4, 4, width - 8, height - 8, "night", (i, j) =>
    i === 0 || j === 0 ? 0 : i === width - 9 || j === height - 9 ? 4 : 2,
  );
  // Keeps the light between levels 2 and 5. With glow 1 a strength of 2 rises from 3 to 4, but a
  // strength of 4 is at 5 already and stays there.
  const light = (strength: number) => Math.max(2, Math.min(5, strength + 1 + glow));
  result.ball(21, 42, 16, 16, "wisp", (a, b) => {
    // Draws two rings and leaves the rest empty: one at the rim, one between 0.55 and 0.64 of the
    // radius. The marks below sit at 12 of 16 pixels, which is 0.75, in the gap between the rings.
    const distance = Math.hypot(a, b);
    if (distance > 0.88) return light(3);
    if (distance > 0.55 && distance < 0.64) return light(2);
    return null;
  });
  for (let mark = 0; mark < 10; mark++) {
    const angle = (mark / 10) * Math.PI * 2 - Math.PI / 2;
    const [x, y] = [21 + Math.cos(angle) * 12, 42 + Math.sin(angle) * 12];
    // Angles start at the top and go clockwise. Mark 0 is skipped, so nine marks remain and the
    // place at the top stays empty.
    if (mark > 0) result.rect(x - 1, y - 1, 2, 3, "wisp", light(4));
  }
  result.stamp(
    13,
    36,
    [
      "...55555555...",
      "..5333333335..",
      ".533........5.",
      "55....44....55",
      ".5...4444...5.",
      "..5...44...5..",
      "...55555555...",
      "....5.55.5....",
      "....5.55.5....",
    ],
    "wisp",
  );
  for (const y of [70, 76])
    result.rect(10, y, 22, 2, "wisp", (i) => (i % 5 === 4 ? null : light(y === 70 ? 2 : 1)));
  result.rect(8, 10, 26, 2, "wisp", (i) => (i % 4 === 3 ? null : light(2)));
  return result;
}

/** A chain of heavy links from one place to another. */
function chain(target: Surface, fromX: number, fromY: number, toX: number, toY: number): void {
  const length = Math.hypot(toX - fromX, toY - fromY);
  // Rounds to a whole number of steps of about six pixels and draws a link at both ends. From 7,
  // 48 to 57, 112 the length is 81.2, which makes 14 steps and 15 links. The ends must be at least
  // three pixels apart, because the number of steps is a divisor below.
  const links = Math.round(length / 6);
  for (let link = 0; link <= links; link++) {
    const x = fromX + ((toX - fromX) * link) / links;
    const y = fromY + ((toY - fromY) * link) / links;
    if (link % 2) target.ball(x, y, 2.2, 2.2, "steel", (a, b) => (a + b < 0 ? 4 : 2));
    else target.ball(x, y, 4, 4, "steel", (a, b) => (Math.hypot(a, b) < 0.45 ? 0 : a + b < 0 ? 5 : 2));
  }
}

function gateway(): Surface {
  const result = new Surface(WIDTH, HEIGHT);
  stones(result, 0, 30, WIDTH, HEIGHT - 34, "slab", 9, { width: 16, height: 11 });
  // Darkens the right pillar by one level, as the light comes from the left.
  result.shade(53, 30, 11, HEIGHT - 34, -1);
  result.poly(corners("0,34 0,18 12,18 18,8 46,8 52,18 64,18 64,34"), "slab", (x, y) =>
    y < 10 ? 6 : y > 31 ? 1 : x < 20 ? 5 : x > 46 ? 3 : 4,
  );
  result.rect(0, 28, WIDTH, 6, "slab", (_, j) => [6, 5, 4, 3, 1, 0][j]);
  result.rect(0, HEIGHT - 12, 11, 8, "slab", (_, j) => [6, 5, 4, 4, 3, 2, 1, 0][j]);
  result.rect(53, HEIGHT - 12, 11, 8, "slab", (_, j) => [5, 4, 3, 3, 2, 1, 1, 0][j]);
  return result.outline();
}

/** The Warden's helmet, with its horns, over the gate. */
function helmet(target: Surface): void {
  const head = new Surface(WIDTH, HEIGHT);
  head.poly(corners("22,14 12,8 10,0 17,5 25,8"), "bone", (x) => (x < 15 ? 5 : 4));
  head.poly(corners("42,14 52,8 54,0 47,5 39,8"), "bone", (x) => (x > 49 ? 2 : 3));
  head.ball(32, 15, 11, 12, "iron", (a, b) => (a + b < -0.5 ? 5 : a > 0.4 ? 1 : 3));
  head.poly(corners("21,16 43,16 39,29 32,33 25,29"), "iron", (x) => (x < 27 ? 4 : x > 37 ? 1 : 3));
  // The eyes and the nose slit come after the outline, so they stay free of it.
  head
    .outline()
    .rect(24, 16, 6, 3, "wisp", (_, j) => (j === 1 ? 5 : 3))
    .rect(35, 16, 6, 3, "wisp", (_, j) => (j === 1 ? 5 : 3));
  head.rect(31, 19, 2, 10, "night", 0);
  target.blit(head, 0, 0);
}

/** `sunk` is how far the slab is in the floor, from 0 to 1. */
export function graveSeal(sunk = 0): Surface {
  const result = gateway();
  const { left, top, width, height } = SLAB;
  result.rect(left - 2, top - 2, width + 4, height + 2, "night", 0);
  // Steps that lead into green light.
  for (let step = 0; step < 7; step++) {
    const inset = 14 - step * 2;
    result.rect(left + inset, top + 50 + step * 6, width - inset * 2, 6, "slab", (_, j) =>
      j === 0 ? Math.min(4, 1 + step / 2) : step > 3 ? 1 : 0,
    );
  }
  // Far down, a doorway with light behind it.
  result.rect(27, top + 36, 10, 14, "wisp", (i, j) =>
    j === 0 && (i < 2 || i > 7) ? null : i === 0 || i === 9 || j === 0 ? 1 : j > 9 ? 3 : 2,
  );
  // Five rows of the slab remain visible even when it is fully sunk: 94 - 89 = 5. At 0.5 the drop
  // is 45 and 49 rows are left.
  const drop = Math.round(sunk * (height - 5));
  const door = slab(sunk > 0 ? 1 : 0);
  // Cropping from the bottom while moving down by the same amount keeps the lower edge at the
  // floor, so the slab seems to slide into it.
  result.blit(door.crop(0, 0, width, height - drop), left, top + drop);
  // Chains are drawn during the first half of the movement. At 0 they cross and carry the lock;
  // after that each hangs down on its own side, with its end 16 pixels lower.
  if (sunk < 0.5) {
    const taut = sunk === 0;
    const chains = new Surface(WIDTH, HEIGHT);
    const sag = taut ? 0 : 16;
    chain(chains, 7, 48, taut ? 57 : 20, 112 + sag);
    chain(chains, 57, 48, taut ? 7 : 44, 112 + sag);
    if (taut) chains.ball(32, 80, 7, 7, "iron", (a, b) => (Math.hypot(a, b) < 0.4 ? 1 : a + b < 0 ? 5 : 2));
    result.blit(chains.outline(), 0, 0);
  }
  // The rings come after the chains and cover their ends.
  for (const [x, y] of corners("7,46 57,46 7,114 57,114"))
    result.ball(x, y, 4.5, 4.5, "steel", (a, b) => (Math.hypot(a, b) < 0.4 ? 0 : a + b < 0 ? 5 : 2));
  helmet(result);
  return result.floorShadow(0, HEIGHT - 4, WIDTH, 4, 2);
}

/*
 * Builds village objects as new Surfaces, partly from shared pieces such as `drum`, `box`,
 * `stones`, `door` and `table`. Most of the work is layering: rectangles, balls and polygons are
 * painted back to front, with callbacks that choose a tone per pixel or return null to leave it
 * alone. `outline` separates two stages, because details painted after it get no dark rim. Parts
 * that need a rim against what lies behind them are outlined on a separate Surface and then
 * blitted.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { barrel, crate } from "./containers";
import { door, stones } from "./facade";
import { candle } from "./fires";
import { table } from "./furniture";
import { flowers } from "./plants";
import { box, drum } from "./shapes";
import { well } from "./street";

/** Objects in a village and its houses. */

const POST = [5, 4, 4, 3, 2, 1];

/** A rail fence between posts, which continues at both ends. */
export function railFence(paint: Paint): Surface {
  const result = new Surface(96, 64);
  for (const y of [20, 33, 46])
    result.rect(0, y, 96, 6, paint, (i, j) => [5, 4, 4, 3, 2, 1][j]! - ((i * 5 + y) % 37 < 3 ? 1 : 0));
  // Posts stand 32 pixels apart, and 77 + 32 is 96 + 13, so the spacing stays even when fences are
  // placed side by side. The rails and the shadow span the full width for the same reason.
  for (const x of [13, 45, 77]) {
    result.rect(x, 9, 8, 50, paint, (i, j) => (j < 2 ? 6 : [5, 5, 4, 4, 3, 3, 2, 1][i]));
    result.clear(x, 9);
    result.clear(x + 7, 9);
    // Each nail sits two rows below the top of its rail, so these rows follow the 20, 33 and 46
    // above.
    for (const y of [22, 35, 48]) result.put(x + 3, y, "steel", 5);
  }
  result.outline();
  for (const x of [6, 36, 70]) result.stamp(x, 54, ["4..5..4", ".44.44.", "2121212"], "turf");
  return result.floorShadow(0, 58, 96, 5, 2);
}

function arrowBoard(
  result: Surface,
  x: number,
  y: number,
  width: number,
  toRight: boolean,
  paint: Paint,
): void {
  // The point takes the last 6 pixels. A board at x 24 with width 36 has its tip at 60 and `inner`
  // at 54; facing left from x 4, the tip is 4 and `inner` is 10.
  const tip = toRight ? x + width : x;
  const flat = toRight ? x : x + width;
  const inner = toRight ? tip - 6 : tip + 6;
  result.poly(
    [
      [flat, y],
      [inner, y],
      [tip, y + 6],
      [inner, y + 12],
      [flat, y + 12],
    ],
    paint,
    (_, py) => (py === y ? 6 : py > y + 9 ? 2 : (py - y) % 5 === 4 ? 3 : 4),
  );
  const text = Math.min(flat, inner) + 3;
  for (const [from, length] of [
    [0, 7],
    [9, 5],
    [16, 6],
  ] as const) {
    // Drops words that don't fit on a short board. With width 36 all three pass, as 16 + 6 is
    // below 26; with width 30 the last one is left out.
    if (from + length < width - 10) result.rect(text + from, y + 5, length, 2, "night", 3);
  }
}

export function signpost(paint: Paint): Surface {
  const result = new Surface(64, 64);
  // The post is 7 wide but `POST` has 6 tones, so the last column needs the fallback.
  result.rect(29, 4, 7, 55, paint, (i) => POST[i] ?? 1);
  result.rect(28, 2, 9, 3, paint, 5);
  result.outline();
  const boards = new Surface(64, 64);
  arrowBoard(boards, 24, 10, 36, true, paint);
  arrowBoard(boards, 4, 26, 36, false, paint);
  result.blit(boards.outline(), 0, 0);
  result.stamp(24, 56, ["4..5..4..5.", ".44.44.44..", "21212121212"], "turf");
  return result.contact(35, 59, 13, 3);
}

/** A board that hangs from an arm, with a loaf and a mug on it. */
export function shopSign(paint: Paint): Surface {
  const result = new Surface(64, 64);
  result.rect(10, 4, 6, 55, paint, (i) => POST[i]);
  result.rect(8, 57, 10, 3, paint, 3).rect(10, 8, 46, 4, paint, (_, j) => [6, 4, 3, 1][j]);
  result.line(16, 20, 24, 12, paint, 3, 2);
  // Fills rows 12 to 15, exactly between the arm and the board.
  for (const x of [26, 50]) result.rect(x, 12, 2, 4, "steel", (i) => 4 - i);
  // The light edge is tested first, so it wins at the corners that it shares with the dark edge.
  result.rect(22, 16, 34, 26, paint, (i, j) =>
    i === 0 || j === 0 ? 6 : i === 33 || j === 25 ? 1 : i < 3 || j < 3 || i > 30 || j > 22 ? 4 : 2,
  );
  result.outline();
  result
    .ball(33, 30, 6, 4, "gold", (a, b) => (a + b < -0.3 ? 5 : b > 0.4 ? 2 : 4))
    .line(30, 28, 33, 31, "gold", 2);
  result
    .rect(42, 24, 7, 11, "steel", (i) => [5, 4, 4, 3, 3, 2, 1][i])
    .rect(49, 27, 3, 5, "steel", 3)
    .rect(42, 22, 7, 3, "bone", 5);
  return result.contact(16, 59, 10, 3);
}

/** A door in a stone frame, as high as the rooms behind it. */
export function oakDoor(paint: Paint): Surface {
  const result = new Surface(64, 96);
  stones(result, 6, 24, 52, 70, "stone", 4, { width: 14, height: 8 });
  result.shade(50, 24, 8, 70, -1);
  result.rect(3, 18, 58, 7, "stone", (_, j) => [6, 5, 5, 4, 3, 2, 0][j]);
  // Door and wall both end at row 94, so the door stands on the same floor line.
  door(result, 15, 44, { width: 34, height: 50, ramp: paint });
  return result.outline();
}

export function villageWell(paint: Paint): Surface {
  const result = new Surface(96, 96);
  result.ball(48, 76, 45, 18, paint, (a, b) => {
    // `atan2` is at least -π, so adding 4 keeps the value positive. A full circle gives about 32.7
    // stones; at angle 0 the value is 20.8, which is stone 20, one of the darker ones.
    const turn = Math.floor((Math.atan2(b, a) + 4) * 5.2);
    const isJoint =
      Math.abs((Math.atan2(b, a) + 4) * 5.2 - turn) < 0.14 || Math.abs(Math.hypot(a, b) - 0.78) < 0.03;
    return Math.hypot(a, b) < 0.5 ? 2 : isJoint ? 2 : b > 0.86 ? 1 : turn % 4 === 0 ? 4 : 5;
  });
  const shaft = new Surface(96, 96).blit(well(), 17, 8);
  // The paving is outlined before the well goes on top, so this outline doesn't run around the
  // well.
  result.outline().blit(shaft, 0, 0);
  const bucket = new Surface(96, 96);
  drum(bucket, 80, 74, 6, 9, 2, "wood");
  bucket
    .ball(80, 74, 6.5, 2.6, "water", (a, b) => (a + b < 0 ? 5 : 3))
    .rect(74, 78, 13, 2, "steel", (i) => (i < 5 ? 4 : 2));
  return result.blit(bucket.outline().contact(82, 84, 8, 3), 0, 0).blit(flowers(3, "violet"), 0, 66);
}

export function tableWithMeal(paint: Paint): Surface {
  // The table starts 8 rows down to leave room for the candle and mugs, which rise above its top.
  const result = new Surface(96, 64).blit(table(96, paint), 0, 8);
  for (const [x, y] of corners("18,28 66,30")) {
    result.ball(x, y, 8, 4.6, "steel", (a, b) => (Math.hypot(a, b) > 0.75 ? 5 : 3));
    result.ball(x, y - 1, 4, 2.4, x < 40 ? "rust" : "leaf", (a, b) => (a + b < 0 ? 5 : 3));
  }
  for (const x of [34, 80]) {
    result
      .rect(x, 20, 7, 9, "wood", (i) => [5, 5, 4, 4, 3, 2, 1][i])
      .rect(x, 19, 7, 2, "bone", 6)
      .rect(x + 7, 22, 2, 4, "wood", 3);
  }
  return result.blit(candle(), 32, 2);
}

export function lowChest(paint: Paint): Surface {
  const result = new Surface(64, 32);
  result.rect(8, 3, 48, 11, paint, (i, j) =>
    j === 0 && (i < 2 || i > 45) ? null : j < 2 ? 6 : j === 10 ? 2 : i > 38 ? 4 : 5,
  );
  result.rect(8, 14, 48, 14, paint, (i, j) => (j === 0 ? 4 : j === 13 ? 0 : j === 6 ? 2 : i > 41 ? 2 : 3));
  // Covers the seam: the last row of the lid and the first of the body. The straps come later and
  // run across it.
  result.rect(8, 13, 48, 2, "gold", (_, j) => 4 - j * 2);
  for (const x of [13, 46])
    result.rect(x, 3, 5, 25, "gold", (i, j) => (i === 4 ? 1 : i === 0 ? 5 : 3) + (j < 2 ? 1 : 0));
  result.stamp(28, 10, [".55555..", "5544443.", "5441143.", "5441143.", ".344433.", "..3333.."], "gold");
  return result.outline().contact(34, 27, 27, 4);
}

export function waysideShrine(paint: Paint): Surface {
  const result = new Surface(64, 96);
  box(result, 10, 76, 44, 6, 10, paint);
  box(result, 17, 64, 30, 5, 10, paint);
  result.rect(19, 26, 26, 40, paint, (i, j) => (i < 2 ? 5 : i > 21 ? 2 : (j * 3 + i) % 17 === 0 ? 3 : 4));
  // Rounds the top of the niche with half an ellipse. Row 0 stays closed, row 1 opens columns 4 to
  // 11, and from row 6 on the full width is open.
  result.rect(24, 34, 16, 22, "night", (i, j) =>
    j > 5 || ((i - 7.5) / 8) ** 2 + ((j - 6) / 6) ** 2 < 1 ? 0 : null,
  );
  result.poly(corners("32,6 56,26 54,30 10,30 8,26"), paint, (x, y) =>
    y > 27 ? 1 : x < 32 ? ((x + y) % 8 === 0 ? 3 : 5) : (x - y + 60) % 8 === 0 ? 1 : 3,
  );
  result.ball(32, 8, 4, 4, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  result.outline();
  // The glow and candle follow the outline, so they get no dark rim inside the niche.
  result.ball(32, 47, 7, 8, "fire", (a, b) => (Math.hypot(a, b) > 0.6 ? 0 : 1));
  result.rect(31, 49, 3, 7, "bone", (i) => 5 - i).stamp(30, 42, ["..5..", ".565.", ".566.", "..4.."], "fire");
  for (const [x, y] of corners("9,80 44,78 18,62 22,24 44,26"))
    result.stamp(x, y, [".454..", "44443.", ".3.2.."], "turf");
  return result.contact(36, 87, 26, 5).blit(flowers(5, "bone"), 0, 66);
}

/** A round column, thin and low so that it hardly hides the fighters beside it. */
export function slimPillar(paint: Paint): Surface {
  const result = new Surface(32, 96);
  drum(result, 16, 42, 6, 40, 3, paint);
  for (const x of [12, 16, 20]) result.shade(x, 44, 1, 38, -1);
  // Base and capital are wider than the shaft and painted after it, so the base hides the shaft's
  // lower end.
  for (const [y, radius] of [
    [80, 11],
    [36, 9],
  ] as const) {
    drum(result, 16, y, radius, 6, 3, paint);
    result.ball(16, y, radius, 3, paint, (a, b) => (a + b < 0 ? 6 : 5));
  }
  return result.outline().contact(18, 88, 12, 4);
}

/** Iron points that stand out of a plate in the floor. */
export function spikeTrap(paint: Paint): Surface {
  const result = new Surface(32, 32);
  result.rect(2, 3, 28, 27, "slab", (i, j) => (i === 0 || j === 0 ? 1 : i === 27 || j === 26 ? 4 : 2));
  // Rows go from back to front, because the tips of one row rise over the holes of the row behind.
  // The first tips start at row 1, two rows above the plate.
  for (const y of [13, 21, 29]) {
    for (const x of [7, 16, 25]) {
      result.ball(x, y - 2, 3, 2, "night", 0);
      for (let row = 0; row < 10; row++) {
        const half = row * 0.24;
        result.rect(x - half, y - 12 + row, half * 2 + 1, 1, paint, (i) => (i === 0 ? 5 : i > half ? 2 : 4));
      }
    }
  }
  return result;
}

export function crates(paint: Paint): Surface {
  const result = new Surface(64, 64).blit(crate(paint), 30, 10).blit(crate(paint), 3, 14);
  result.rect(8, 30, 22, 7, "night", 1);
  // The last two points lie higher and are painted last, which makes them the top of the heap.
  for (const [x, y] of corners("11,33 17,32 23,33 27,34 14,30 20,29")) {
    result.ball(x, y, 3.4, 3.2, "ruby", (a, b) => (a + b < -0.5 ? 5 : a + b > 0.7 ? 2 : 4));
  }
  return result;
}

/** A heavy bench with a vise, tongs and an unfinished blade. */
export function smithBench(): Surface {
  const result = new Surface(96, 64);
  box(result, 3, 14, 90, 20, 12, "oak", { boards: 22, base: 4 });
  for (const x of [6, 80]) result.rect(x, 46, 10, 12, "oak", (i) => 5 - Math.floor(i / 2));
  // The crossbar runs from 16 to 79, exactly between the legs.
  result.rect(16, 50, 64, 4, "oak", (_, j) => 4 - j).outline();
  const tools = new Surface(96, 64);
  tools
    .poly(corners("36,22 66,18 70,20 66,23 38,26"), "steel", (_, y) => (y < 21 ? 6 : 3))
    .rect(28, 22, 10, 3, "wood", (_, j) => 5 - j);
  box(tools, 10, 10, 13, 7, 9, "steel");
  tools.rect(8, 14, 4, 3, "steel", 5).rect(23, 13, 5, 4, "steel", 2);
  tools.line(74, 28, 88, 18, "steel", 2, 2).line(76, 20, 88, 28, "steel", 4, 2);
  return result.blit(tools.outline(), 0, 0).floorShadow(8, 57, 84, 5);
}

/** An anvil on its block, with the hammer on it and a tub beside it. */
export function anvilBlock(): Surface {
  const result = new Surface(64, 64);
  drum(result, 24, 40, 15, 16, 5, "oak");
  result.ball(24, 40, 15, 5, "oak", 5).outline();
  const anvil = new Surface(64, 64);
  // Only the lowest two rows are 18 wide. Above them, null cuts both sides away and leaves a waist
  // of 10 columns.
  anvil.rect(16, 30, 18, 12, "steel", (i, j) => (j > 9 ? 3 : i < 4 || i > 13 ? null : i < 7 ? 3 : 1));
  anvil.poly(corners("6,18 40,18 48,21 38,27 33,31 16,31 13,27 4,23"), "steel", (_, y) =>
    y < 21 ? 6 : y < 25 ? 4 : 2,
  );
  anvil
    .outline()
    .line(24, 16, 38, 11, "wood", 4, 2)
    .rect(18, 13, 8, 6, "steel", (i, j) => (j === 0 ? 6 : 4 - Math.floor(i / 3)));
  result.blit(anvil, 0, 0).contact(28, 58, 20, 5);
  // The crop skips the barrel's top 18 rows to make a low tub. Its 28 rows end at the lower edge
  // of the picture.
  return result.blit(barrel("wood").crop(2, 18, 28, 28), 38, 36);
}

/*
 * Draws market furniture as finished pictures, working from back to front because later paint
 * covers earlier paint. A shared stall builder makes frame and counter, hands its surface to a
 * callback for the goods, then lays the awning over them; the ration stall and the soup table
 * build their own scenes. Pieces that need a dark edge of their own are drawn and outlined on a
 * separate surface of the same size and copied in at 0, 0, so coordinates stay the same
 * throughout.
 */
import type { Paint } from "../../drawing/paints";
import { Surface } from "../surface";
import { box, drum } from "./shapes";

/** A counter with goods under a striped awning. */
export function stall(width: number, stripe: Paint, goods: (target: Surface, y: number) => void): Surface {
  const result = new Surface(width, 96);
  // The posts stand 6 px from either side: at width 96 they cover columns 6 to 11 and 84 to 89.
  // The six levels match the 6 px width, so a wider post needs a longer list.
  for (const x of [6, width - 12]) result.rect(x, 24, 6, 60, "wood", (i) => [5, 4, 3, 3, 2, 1][i]);
  box(result, 4, 52, width - 8, 14, 20, "wood", { boards: 12 });
  // Goods come after the counter and before the awning, so anything tall disappears behind the
  // cloth. The callback gets 52, the row where the counter's top face begins.
  goods(result, 52);
  for (let y = 6; y < 30; y++) {
    // The cloth widens downwards: the inset is 6 px at row 6 and 0 at row 29. Stripes are counted
    // from the inset edge, so they lean with it and meet the hanging edge below without a jump.
    const slant = Math.round((30 - y) * 0.25);
    for (let x = slant; x < width - slant; x++) {
      const white = Math.floor((x - slant) / 11) % 2 === 1;
      const level = (y < 8 ? 5 : y > 26 ? 2 : 4) - (x > width - slant - 10 ? 1 : 0);
      result.put(x, y, white ? "bone" : stripe, white ? Math.min(6, level + 1) : level);
    }
  }
  for (let x = 0; x < width; x++) {
    const stripeX = x % 11;
    // The first and last column of an 11 px stripe hang 3 px instead of 6, which rounds the stripe
    // into a scallop.
    const drop = stripeX === 0 || stripeX === 10 ? 3 : 6;
    const white = Math.floor(x / 11) % 2 === 1;
    for (let j = 0; j < drop; j++) result.put(x, 30 + j, white ? "bone" : stripe, white ? 4 : 3);
  }
  // Row 36 is the first one below the longest scallops (30 + 6), so this darkens what stands right
  // under the cloth.
  result.shade(8, 36, width - 16, 4, -1);
  return result.outline().floorShadow(8, 84, width - 8, 7);
}

function heap(target: Surface, x: number, y: number, ramp: Paint, count = 6): void {
  for (let index = 0; index < count; index++) {
    // Index 0 to 2 form the bottom row, 3 and 4 the middle, 5 the top, so higher balls cover lower
    // ones. Their x offsets are 0, 5, 10, then 2.5, 7.5, then 5. An index above 5 would land on
    // the same spot as 5.
    const row = index < 3 ? 1 : index < 5 ? 0 : -1;
    const column = index < 3 ? index : index < 5 ? index - 2.5 : 1;
    target.ball(x + column * 5, y + row * 3.5, 3, 3, ramp, (a, b) =>
      a + b < -0.5 ? 5 : a + b > 0.7 ? 2 : 4,
    );
  }
}

function basket(target: Surface, x: number, y: number, ramp: Paint): void {
  // The bottom row and the two right columns drop two steps for shade. The heap must follow,
  // because its lowest balls overlap the rim.
  target.rect(x, y, 18, 8, "straw", (i, j) => ((i + j) % 4 < 2 ? 4 : 3) - (j === 7 || i > 15 ? 2 : 0));
  heap(target, x + 4, y - 2, ramp);
}

export const produceStall = () =>
  stall(96, "leaf", (target, y) => {
    basket(target, 12, y + 8, "ruby");
    basket(target, 39, y + 8, "gold");
    basket(target, 66, y + 8, "leaf");
  });

/** A loaf with three cuts. */
function loaf(target: Surface, x: number, y: number): void {
  // A surface of its own keeps the outline around this one loaf, so stacked loaves stay distinct.
  const bread = new Surface(target.w, target.h);
  bread.ball(x, y, 8, 4.6, "rust", (a, b) => (a + b < -0.5 ? 5 : b > 0.4 ? 2 : 4)).outline();
  for (const cut of [-4, 0, 4]) bread.line(x + cut - 1, y - 2, x + cut + 1, y + 1, "sand", 6);
  target.blit(bread, 0, 0);
}

/** A stall for rations: loaves, a pot of soup and tins, with a sign above. */
export function rationsStall(): Surface {
  const result = new Surface(96, 96);
  for (const x of [8, 83]) result.rect(x, 8, 5, 76, "oak", (i) => [5, 4, 3, 2, 1][i]);
  result.rect(4, 8, 88, 19, "oak", (i, j) => (i === 0 || j === 0 ? 6 : i === 87 || j === 18 ? 1 : 3));
  // Dark top and left edges, the reverse of the frame around it, make the panel look sunken.
  result.rect(7, 11, 82, 13, "pine", (i, j) => (j === 0 || i === 0 ? 0 : 2));
  box(result, 3, 50, 90, 14, 20, "wood", { boards: 15 });
  // The frame is outlined before the chalk marks and the goods: the marks stay free of dark edges
  // and the goods bring their own.
  result.outline();
  // A chalk price list with pictures.
  result.stamp(15, 13, ["5.5.5", ".555.", "5.5.5", ".555.", "..5..", "..5..", ".555."], "bone");
  result.stamp(38, 14, [".5...5.", "..5..5.", "5555555", ".55555.", "..555.."], "bone");
  result.stamp(66, 14, ["..5555..", ".555555.", "55555555", "55555555"], "bone");
  for (const [x, width] of [
    [24, 8],
    [49, 8],
    [78, 6],
  ] as const)
    result.rect(x, 15, width, 1, "bone", 4).rect(x, 18, width - 2, 1, "bone", 4);

  const crate = new Surface(96, 96);
  box(crate, 6, 47, 30, 6, 9, "straw", { across: 4 });
  result.blit(crate.outline(), 0, 0);
  for (const [x, y] of [
    [15, 46],
    [27, 46],
    [21, 42],
  ] as const)
    loaf(result, x, y);

  const kettle = new Surface(96, 96);
  drum(kettle, 50, 42, 11, 13, 4, "steel");
  kettle
    .ball(50, 42, 12, 4.4, "steel", (a, b) => (a + b < 0 ? 6 : 4))
    .outline()
    .ball(50, 42, 9, 2.8, "ember", (a, b) => (a + b < 0 ? 4 : 3));
  kettle.line(54, 41, 60, 31, "wood", 5, 2).rect(46, 41, 2, 1, "leaf", 5).rect(51, 43, 2, 1, "gold", 6);
  result.blit(kettle, 0, 0);
  for (const [x, y] of [
    [45, 33],
    [50, 30],
  ] as const)
    result.stamp(x, y, ["..5.", ".5..", ".55.", "..5."], "bone");

  for (const [x, y] of [
    [67, 52],
    [76, 52],
    [85, 52],
    [71, 44],
    [80, 44],
  ] as const) {
    // One surface per tin, the three lower tins before the two upper ones, so the outlines
    // separate them where they touch.
    const can = new Surface(96, 96);
    drum(can, x, y - 5, 4, 7, 1, "steel");
    can
      .rect(x - 4, y - 2, 8, 4, "ruby", (i) => [5, 5, 4, 4, 3, 3, 2, 2][i])
      .ball(x, y - 5, 4, 1.6, "steel", 6);
    result.blit(can.outline(), 0, 0);
  }
  const sack = new Surface(96, 96);
  sack
    .ball(18, 79, 11, 9, "sand", (a, b) => (a + b < -0.4 ? 5 : a + b > 0.6 ? 2 : 4))
    .rect(13, 67, 10, 5, "sand", (i) => (i < 4 ? 5 : 3))
    .rect(12, 70, 12, 2, "rust", 3);
  result.blit(sack.outline(), 0, 0).stamp(15, 77, ["3.3.3", ".333.", "..3..", "..3.."], "rust");
  return result.floorShadow(8, 84, 88, 7);
}

export function soupTable(): Surface {
  const result = new Surface(96, 64);
  for (const x of [6, 82]) result.rect(x, 40, 7, 18, "oak", (i) => [5, 4, 4, 3, 3, 2, 1][i]);
  result.rect(3, 24, 90, 14, "oak", (i, j) => (j === 0 || i === 0 ? 6 : j % 7 === 6 ? 3 : 5));
  result.rect(3, 38, 90, 6, "oak", (_, j) => [6, 4, 3, 3, 2, 1][j]);
  drum(result, 48, 16, 15, 12, 4, "steel", 1, 2);
  result.ball(48, 16, 16, 5, "steel", (a, b) => (a + b < 0 ? 5 : 3));
  result.ball(48, 16, 13, 3.6, "rust", (a, b) => (b < -0.4 ? 2 : a < 0 ? 4 : 3));
  // The bowls follow the pot, because the second one reaches column 34 and the pot's side starts
  // near 32.
  for (const x of [10, 24, 68, 80]) {
    result.ball(x + 4, 30, 6, 4, "bone", (_a, b) => (b < -0.1 ? 5 : 3));
    result.ball(x + 4, 28.5, 5, 2.2, "rust", 4);
  }
  result.outline();
  for (const [x, y] of [
    [42, 4],
    [52, 1],
  ] as const) {
    result.stamp(x, y, ["..5.", ".5..", ".55.", "..5."], "bone");
  }
  return result.floorShadow(8, 52, 86, 7);
}

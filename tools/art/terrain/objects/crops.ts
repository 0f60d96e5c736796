/*
 * Draws beds of vegetables, wheat and beans on a shared ground. `cropBed` lays three furrows and
 * calls the given function for four plants in each, passing the foot of the plant and an index
 * from 0 to 11 that the crops use for variation.
 */
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { foliage } from "./foliage";

/** Rows of one plant in dark furrows. */
function cropBed(drawPlant: (target: Surface, x: number, y: number, index: number) => void): Surface {
  const result = new Surface(64, 64);
  // Rows run from back to front because tall plants reach up over the furrow behind them. Plants
  // stand at y + 3, the middle row of the furrow.
  for (let row = 0; row < 3; row++) {
    const y = 14 + row * 19;
    result.rect(2, y, 60, 7, "clay", (i, j) => (j === 0 ? 3 : j === 6 ? 0 : (i * 5 + j) % 13 === 0 ? 3 : 1));
    for (let column = 0; column < 4; column++) drawPlant(result, 9 + column * 15, y + 3, row * 4 + column);
  }
  return result;
}

export const cabbages = () =>
  cropBed((target, x, y) => {
    target.ball(x, y - 3, 7, 6, "turf", (a, b) => (a + b < -0.7 ? 5 : a + b > 0.7 ? 1 : 3));
    target.ball(x, y - 4, 4, 4, "turf", (a, b) => (a + b < -0.3 ? 6 : 5));
    target.line(x - 5, y - 3, x - 2, y - 1, "turf", 6);
  });

export const wheat = () =>
  cropBed((target, x, y, index) => {
    for (const [dx, height] of [
      [-5, 12],
      [-2, 15],
      [1, 13],
      [4, 16],
      [7, 12],
    ] as const) {
      // All five offsets leave the same remainder by 3, so the stalks of a plant lean together:
      // those of plants 2, 5, 8 and 11. A result of -0 also counts as 0 here.
      const lean = (index + dx) % 3 === 0 ? 1 : 0;
      target.line(x + dx, y, x + dx + lean, y - height, "wheat", 2);
      target.stamp(x + dx + lean - 1, y - height - 3, [".5.", "543", "443", ".32"], "wheat");
    }
  });

export const pumpkins = () =>
  cropBed((target, x, y, index) => {
    // With four plants in a row, odd indexes are always the second and fourth column, so leaves
    // and pumpkins form columns.
    if (index % 2) {
      target.stamp(x - 5, y - 5, [".44..54.", "4544.444", ".34443..", "..21.2.."], "leaf");
      return;
    }
    target.ball(x, y - 4, 8, 6, "fire", (a, b) =>
      a + b > 0.7 ? 1 : Math.abs((a * 2.2) % 1) < 0.16 ? 2 : a + b < -0.5 ? 4 : 3,
    );
    target.rect(x - 1, y - 11, 3, 3, "leaf", 3);
  });

/** Turnips that are half out of the ground. */
export const turnips = () =>
  cropBed((target, x, y, index) => {
    target.ball(x, y - 1, 6, 5, "cream", (a, b) => (a + b < -0.3 ? 5 : a + b > 0.6 ? 2 : 4));
    target.ball(x, y - 3, 5, 3, "plum", (a, b) => (a + b < -0.4 ? 5 : a + b > 0.6 ? 2 : 3));
    for (const [dx, height] of [
      [-5, 7],
      [-2, 10],
      [2, 11],
      [5, 8],
    ] as const) {
      // Every second plant has leaves that are one pixel taller.
      target.line(x, y - 5, x + dx, y - height - (index % 2), "leaf", 3, 2);
      target.rect(x + dx - 1, y - height - 2 - (index % 2), 3, 3, "leaf", (i, j) => 5 - i - j);
    }
  });

export const beans = () =>
  cropBed((target, x, y, index) => {
    target.line(x, y, x, y - 17, "wood", 4, 2);
    foliage(
      target,
      [
        [x, y - 12, 5],
        [x + (index % 2 ? 2 : -2), y - 6, 5],
      ],
      "leaf",
      index + 3,
      { step: 3, bias: 0.5 },
    );
    // Drawn after the foliage, which would otherwise cover these marks. The shift by 4, half of
    // the 8 passed to `scatter`, centres them on the pole.
    for (const { x: dx, y: dy } of scatter(8, 12, 5, index, { wrap: false }))
      target.rect(x - 4 + dx, y - 16 + dy, 1, 3, "turf", 6);
  });

/*
 * Draws lamps and fires, one frame per call, with a variant for each genre in the two exported
 * records. Every variant takes a blank surface and its anchor points from stageOf, paints from
 * back to front and returns that surface. The glow flag picks lit or dull paints, and phase moves
 * the light. Rays, flames and sparks go on after the last outline of the main surface, so they get
 * none of their own. Callbacks that choose a level receive offsets from the corner in rect,
 * absolute positions in poly and coordinates scaled to the radius in ball.
 */
import type { Paint } from "../../drawing/paints";
import { flame } from "../../terrain/objects/fires";
import { drum } from "../../terrain/objects/shapes";
import { Surface } from "../../terrain/surface";
import { type DrawObject, frameOf, type ObjectShape, stageOf, sway } from "./object-look";

/** Lamps and fires, which are dark until they are switched on. */

/** Short, pulsing rays around a lamp. */
function rays(thing: Surface, x: number, y: number, reach: number, paint: Paint, phase: number): void {
  for (let ray = 0; ray < 8; ray++) {
    const turn = (ray / 8) * Math.PI * 2;
    // Even and odd rays take turns at starting one pixel further out, which makes the pulse. At
    // phase 1/6 the rounded step is 1, so rays 1, 3, 5 and 7 start at reach + 1 and the others at
    // reach.
    const from = reach + (ray % 2 === Math.round(phase * 6) % 2 ? 1 : 0);
    for (let step = 0; step < 2; step++)
      thing.put(x + Math.cos(turn) * (from + step), y + Math.sin(turn) * (from + step), paint, 6 - step);
  }
}

/** An iron bracket that holds a torch. */
const wallTorch: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing.poly(
    [
      [middle - 4, ground - 22],
      [middle + 4, ground - 22],
      [middle + 2, ground - 4],
      [middle - 2, ground - 4],
    ],
    "wood",
    (x) => (x < middle - 1 ? 5 : x < middle + 1 ? 3 : 1),
  );
  thing
    .rect(middle - 6, ground - 24, 12, 5, look.body, (i, j) => (j === 0 ? 6 : j === 4 ? 1 : i > 7 ? 2 : 4))
    .rect(middle - 5, ground - 13, 10, 3, look.body, (i, j) => (j === 2 ? 1 : i < 4 ? 5 : 3))
    .rect(middle - 2, ground - 10, 4, 8, look.body, (i) => [5, 4, 2, 1][i])
    .outline();
  return look.glow
    ? flame(thing, middle - 4, ground - 32, frameOf(look))
    : thing.rect(middle - 3, ground - 25, 6, 2, "night", (i) => (i % 2 ? 1 : 3));
};

/** A long tube under a cover. */
const stripLight: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const top = ground - 20;
  thing
    .rect(middle - 15, top, 30, 5, look.body, (i, j) => (j === 0 ? 6 : i > 23 ? 3 : 4))
    .rect(middle - 13, top + 5, 26, 5, look.glow ? look.accent : "slab", (i, j) =>
      look.glow ? (j === 4 ? 4 : 6) : i === 0 || j === 0 ? 5 : 3,
    );
  // Each end cap covers one column of the tube, at middle - 13 and middle + 12, so the caps must
  // come after it.
  for (const x of [middle - 15, middle + 12])
    thing.rect(x, top + 4, 3, 7, "iron", (i, j) => (j === 6 ? 1 : 5 - i));
  thing.outline();
  if (!look.glow) return thing;
  // The core runs from middle - 12 to middle + 11 and so leaves both caps alone. The flicker dims
  // its last seven columns, in one frame of six.
  thing.rect(middle - 12, top + 6, 24, 3, look.accent, 6);
  // Flickers at one end, because the tube is nearly broken.
  if (frameOf(look) === 4) thing.rect(middle + 5, top + 6, 7, 3, look.accent, 4);
  return thing;
};

/** A bulb on a long cord, with a tin as its shade. */
const strungBulb: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  // Rounding leaves only -1, 0 or 1 pixel of swing, and an unlit lamp hangs still. The shade, bulb
  // and rays all add the same value, so they move as one.
  const swing = look.glow ? Math.round(sway(look.phase)) : 0;
  thing.rect(middle - 3, ground - 43, 7, 3, "iron", (i, j) => (j === 0 ? 5 : i > 4 ? 1 : 3)).outline();
  // The cord is fixed at its top, where y is 40, and takes the full swing at its lower end, where
  // y is 27. With a swing of 1, the rows from y = 33 down move one pixel, because 7 / 13 rounds to
  // 1.
  for (let y = 27; y <= 40; y++)
    thing.rect(middle + Math.round((swing * (40 - y)) / 13), ground - y, 1, 1, "night", y % 4 ? 3 : 5);
  thing
    .poly(
      [
        [middle - 3 + swing, ground - 27],
        [middle + 4 + swing, ground - 27],
        [middle + 9 + swing, ground - 20],
        [middle - 8 + swing, ground - 20],
      ],
      look.body,
      (x, y) => (y < ground - 25 ? 6 : x < middle - 2 + swing ? 5 : x < middle + 4 + swing ? 3 : 2),
    )
    .outline();
  // The bulb has a surface of its own, so that its outline can use other levels than the shade and
  // also shows where the two overlap.
  const bulb = new Surface(thing.w, thing.h)
    .ball(middle + 0.5 + swing, ground - 17, 4, 4.4, look.glow ? look.accent : "slab", (a, b) =>
      look.glow ? (Math.hypot(a, b) < 0.6 ? 6 : 5) : a + b < -0.3 ? 6 : 4,
    )
    .outline({ lit: look.glow ? 4 : 2, dark: look.glow ? 3 : 1 });
  thing.blit(bulb, 0, 0);
  if (look.glow) rays(thing, middle + swing, ground - 17, 7, look.accent, look.phase);
  return thing;
};

/** A panel of light behind a grid, hung from a rail. */
const ceilingLamp: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const top = ground - 22;
  thing.rect(middle - 12, ground - 43, 24, 3, "iron", (i, j) => (j === 0 ? 5 : i > 20 ? 1 : 3)).outline();
  // The two cords fill the 18 rows between the rail, which ends at ground - 41, and the top of the
  // panel.
  for (const x of [middle - 9, middle + 8])
    for (let y = top - 18; y < top; y++) thing.rect(x, y, 1, 1, "night", y % 4 ? 3 : 5);
  // The sum of the distances to the two nearest edges cuts the corners: values below 3 give null
  // instead of a level, which is six pixels per corner.
  thing
    .rect(middle - 15, top, 30, 15, look.body, (i, j) =>
      Math.min(i, 29 - i) + Math.min(j, 14 - j) < 3
        ? null
        : i === 0 || j === 0
          ? 6
          : i > 25 || j > 12
            ? 2
            : 4,
    )
    .outline();
  // Only the diamond in the middle of the panel pulses. In frame 3 it drops to level 5, the same
  // as the rest of the light.
  const pulse = look.glow && frameOf(look) === 3 ? 5 : 6;
  thing.rect(middle - 12, top + 3, 24, 9, look.glow ? look.accent : "slab", (i, j) =>
    look.glow ? (Math.abs(i - 11.5) + Math.abs(j - 4) * 2 < 10 ? pulse : 5) : i + j < 9 ? 4 : 3,
  );
  // The bars come last because they have to cover the light.
  for (const x of [-6, 0, 6]) thing.rect(middle + x - 1, top + 3, 2, 9, look.body, (i) => (i ? 1 : 4));
  return thing;
};

export const LAMP: ObjectShape = {
  fantasy: wallTorch,
  modern: stripLight,
  "post-apocalyptic": strungBulb,
  "sci-fi": ceilingLamp,
};

/** Tongues of fire side by side. */
function blaze(thing: Surface, x: number, foot: number, width: number, height: number, frame: number): void {
  for (let column = 0; column < width; column++) {
    // Taking the center of the column keeps this strictly between 0 and 1, so both edges of the
    // fire are shaped alike.
    const across = (column + 0.5) / width;
    // Six frames advance the two waves by 12.6 and 6.3, almost exactly two turns and one turn, so
    // the loop closes without a visible jump. The sum stays within -0.48 and 0.48.
    const lick = Math.sin(column * 1.7 + frame * 2.1) * 0.28 + Math.sin(column * 0.8 - frame * 1.05) * 0.2;
    // The half sine makes the fire tallest in the middle. The factor lies between 0.27 and 1.23,
    // so a tongue can exceed the given height, and even the outermost columns keep two rows.
    const tall = Math.max(2, Math.round(Math.sin(across * Math.PI) * height * (0.75 + lick)));
    for (let row = 0; row < tall; row++) {
      // Low values are hottest. They rise with the row and toward the sides, so in a fire 22 wide
      // the first column starts at about 0.43, which is level 5, while the middle starts at level
      // 6.
      const heat = row / tall + Math.abs(across - 0.5) * 0.9;
      thing.put(x + column, foot - row, "fire", heat < 0.3 ? 6 : heat < 0.55 ? 5 : heat < 0.85 ? 4 : 3);
    }
  }
}

const sparks = (thing: Surface, middle: number, foot: number, frame: number) => {
  for (const [x, y] of [
    [-7, 3],
    [5, 8],
    [-2, 12],
    [8, 1],
  ] as const) {
    // A spark climbs three pixels per frame and starts again at the foot after 15. The one with y
    // = 8 is at 8, 11, 14 and then 2, and it is dim while it is above 9.
    const up = (y + frame * 3) % 15;
    thing.rect(middle + x + ((frame + y) % 3) - 1, foot - up, 1, 1, "fire", up > 9 ? 3 : 5);
  }
};

/** A bowl of iron on three legs. */
const ironBowl: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const rim = ground - 26;
  for (const [from, to, level] of [
    [-9, -14, 5],
    [0, 0, 3],
    [9, 13, 2],
  ] as const)
    thing.line(middle + from, rim + 8, middle + to, ground - 2, look.body, level, 3);
  // The first ball gives only the lower half of the bowl. The flatter one on the same center adds
  // the bright rim and the dark opening, and both hide the upper ends of the legs.
  thing
    .ball(middle, rim + 2, 15, 10, look.body, (a, b) =>
      b < 0 ? null : a < -0.5 ? 5 : a < 0.2 ? 3 : a < 0.6 ? 2 : 1,
    )
    .ball(middle, rim + 2, 15, 4, look.body, (a, b) => (Math.hypot(a, b) > 0.8 ? (a < 0.2 ? 6 : 3) : 1));
  for (const [x, shade] of [
    [-8, 3],
    [-2, 4],
    [4, 2],
  ] as const)
    thing.rect(middle + x, rim, 6, 3, "bark", shade);
  thing.outline();
  // The flames start at the lowest row of the bark pieces, so they burn in front of them.
  if (look.glow) {
    blaze(thing, middle - 11, rim + 2, 22, 24, frameOf(look));
    sparks(thing, middle, rim - 14, frameOf(look));
  }
  return thing.contact(middle + 2, ground - 1, 16, 4);
};

/** A heater whose bars turn from gray to orange. */
const heater: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const left = middle - 16;
  for (const x of [left + 3, left + 25]) thing.rect(x, ground - 3, 5, 3, "night", (_, j) => (j ? 1 : 4));
  thing
    .rect(left, ground - 29, 32, 26, look.body, (i, j) =>
      Math.min(i, 31 - i) + Math.min(j, 25 - j) < 2
        ? null
        : j === 0 || i === 0
          ? 6
          : i > 27 || j > 23
            ? 2
            : 4,
    )
    .outline();
  thing.rect(left + 3, ground - 25, 23, 18, "night", (_, j) => (j === 0 ? 0 : 1));
  for (const [row, y] of [22, 17, 12].entries()) {
    // Each bar dims for one frame: the lowest in frame 4, the middle one in frame 5 and the top
    // one in frame 0, so the dip travels upward.
    const hot = (frameOf(look) + row) % 6 === 0 ? 2 : 3;
    thing.rect(left + 5, ground - y, 19, 2, look.glow ? look.accent : "slab", (_, j) =>
      look.glow ? hot + (j ? 0 : 1) : 4 - j,
    );
  }
  // The grille is painted after the bars so that it stands in front of them.
  for (let x = 4; x < 26; x += 4) thing.rect(left + x, ground - 25, 1, 18, look.body, 5);
  thing
    .ball(left + 29, ground - 21, 1.6, 1.6, "night", 3)
    .rect(left + 28, ground - 14, 2, 2, look.glow ? "red" : "slab", 5);
  return thing.contact(middle + 2, ground, 18, 4);
};

/** Stones, logs and an old kettle. */
const cookFire: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  for (const [from, to, level] of [
    [-1, -15, 4],
    [1, 15, 2],
  ] as const)
    thing.line(middle + from, ground - 40, middle + to, ground - 4, "iron", level, 2);
  thing.rect(middle, ground - 38, 1, 8, "iron", 5).outline();
  // The test for -10 tells the two logs apart. The first rises to the right from 4 to 8 pixels
  // above the ground and the second falls from 8 to 4, so they cross.
  for (const [x0, x1, level] of [
    [-10, 8, 4],
    [-7, 11, 3],
  ] as const)
    thing.line(
      middle + x0,
      ground - (x0 === -10 ? 4 : 8),
      middle + x1,
      ground - (x0 === -10 ? 8 : 4),
      look.body,
      level,
      3,
    );
  // The fire goes on before the stones and the kettle, which then hide its foot and its middle.
  if (look.glow) blaze(thing, middle - 9, ground - 4, 18, 16, frameOf(look));
  for (const [x, y] of [
    [-14, 4],
    [-9, 2],
    [-2, 1],
    [6, 2],
    [12, 4],
  ] as const) {
    // A separate surface for each stone gives it a full outline, even where it overlaps its
    // neighbor or the logs.
    thing.blit(
      new Surface(thing.w, thing.h)
        .ball(middle + x, ground - y, 4.4, 3.2, "ash", (a, b) => (a + b < -0.4 ? 5 : a + b < 0.4 ? 4 : 2))
        .outline(),
      0,
      0,
    );
  }
  // The underside, where b is above 0.6, brightens from level 1 to 3 while the fire burns.
  const kettle = new Surface(thing.w, thing.h)
    .ball(middle, ground - 25, 7.5, 6, "night", (_a, b, _c, lit) =>
      b > 0.6 ? (look.glow ? 3 : 1) : lit > 0.6 ? 5 : lit > 0 ? 4 : 2,
    )
    .rect(middle - 4, ground - 32, 8, 3, "night", (i, j) => (j === 0 ? 5 : i > 5 ? 2 : 4))
    .line(middle + 6, ground - 26, middle + 10, ground - 29, "night", 4, 2)
    .outline();
  thing.blit(kettle, 0, 0);
  if (look.glow) {
    sparks(thing, middle, ground - 8, frameOf(look));
    // The puff starts above the end of the spout, rises one pixel per frame and switches between
    // two columns.
    const drift = frameOf(look);
    thing.rect(middle + 10 + (drift % 2), ground - 33 - drift, 2, 2, "bone", 5);
  }
  return thing.contact(middle + 2, ground, 18, 4);
};

/** A glass column with glowing plasma. */
const plasmaHeater: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  drum(thing, middle, ground - 10, 13, 6, 4, look.body);
  thing.ball(middle, ground - 10, 13, 4.4, look.body, (a, b) => (Math.hypot(a, b) > 0.8 ? 5 : 2));
  thing.rect(middle - 8, ground - 32, 16, 22, look.glow ? look.accent : "panel", (i, j) => {
    if (!look.glow) return i < 3 ? 5 : i + j * 0.3 < 9 ? 3 : 2;
    // The center of the bright band moves between 4.5 and 10.5 in a column 16 wide. One wave spans
    // 14 rows and climbs by that length per loop. At phase 0 the first row is centered on 7.5, so
    // offsets 6 to 9 get level 6.
    const wave = 7.5 + sway(look.phase, j / 14) * 3;
    return Math.abs(i - wave) < 2 ? 6 : Math.abs(i - wave) < 4.4 ? 5 : i < 2 ? 4 : 3;
  });
  drum(thing, middle, ground - 39, 11, 5, 3, look.body);
  thing.ball(middle, ground - 39, 11, 3.6, look.body, (a, b) => (a + b < 0 ? 6 : 4)).outline();
  // The rails cover the outer columns of the glass, so they have to follow it.
  for (const x of [middle - 9, middle + 7]) thing.rect(x, ground - 32, 2, 21, look.body, (i) => (i ? 1 : 5));
  thing.rect(middle - 4, ground - 5, 8, 2, look.glow ? look.accent : "night", 4);
  return thing.contact(middle + 2, ground - 1, 16, 4);
};

export const BRAZIER: ObjectShape = {
  fantasy: ironBowl,
  modern: heater,
  "post-apocalyptic": cookFire,
  "sci-fi": plasmaHeater,
};

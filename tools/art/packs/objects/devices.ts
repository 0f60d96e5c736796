/*
 * Draws terminals and levers, each as one function from a look to a finished surface. The
 * terminals react to look.glow and are animated through frameOf and sway, while the levers react
 * to look.open between 0 and 1. Parts that overlap the body are mostly painted on a second surface
 * of the same size, outlined there and blitted back, so they get an edge of their own and need no
 * change of coordinates. Small details follow after the outline so that they stay thin. TERMINAL
 * and LEVER choose the function by world style.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../../terrain/corners";
import { box } from "../../terrain/objects/shapes";
import { Surface } from "../../terrain/surface";
import { type DrawObject, frameOf, type ObjectShape, stageOf, sway } from "./object-look";

/** A slab on a pillar, whose signs light up in turn. */
const runeAltar: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing
    .rect(middle - 14, ground - 6, 28, 6, look.body, (i, j) => (j === 0 ? 5 : j === 5 ? 1 : i > 20 ? 2 : 3))
    .rect(middle - 9, ground - 25, 18, 19, look.body, (i, j) =>
      i === 0 ? 5 : i > 12 ? 2 : j % 9 === 8 ? 2 : 3,
    );
  // A poly callback gets positions on the surface, while a rect callback counts from the corner of
  // its rectangle. That is why the limits here include ground and middle.
  thing
    .poly(
      [
        [middle - 17, ground - 36],
        [middle + 17, ground - 36],
        [middle + 20, ground - 28],
        [middle - 20, ground - 28],
      ],
      look.body,
      (x, y) => (y < ground - 34 ? 6 : x > middle + 12 ? 4 : 5),
    )
    .rect(middle - 20, ground - 28, 40, 5, look.body, (i, j) => (j === 0 ? 4 : j === 4 ? 0 : i > 30 ? 1 : 3))
    .outline();
  const signs = [
    ["5.5", ".5.", "5.5"],
    [".5.", "555", ".5."],
    ["55.", ".55", "55."],
    ["555", "5.5", ".5."],
  ];
  for (const [index, sign] of signs.entries()) {
    // At full glow three signs are bright and one rests. Frame 0 dims sign 0, frame 1 dims sign 3
    // and frame 2 dims sign 2, so the dim place wanders to the left. A partial glow leaves all
    // four at the weaker shade.
    const awake = look.glow === 1 && (frameOf(look) + index) % 4 !== 0;
    // The last argument replaces what digit 5 paints. Without glow the signs use the body paint in
    // a dark shade and look carved instead of lit.
    thing.stamp(middle - 14 + index * 8, ground - 33, sign, look.glow ? look.accent : look.body, {
      5: [look.glow ? look.accent : look.body, look.glow ? (awake ? 6 : 4) : 1],
    });
  }
  thing.stamp(
    middle - 3,
    ground - 19,
    ["..5..", ".5.5.", "5.5.5", ".5.5.", "..5.."],
    look.glow ? look.accent : look.body,
    { 5: [look.glow ? look.accent : look.body, look.glow ? 5 : 1] },
  );
  if (look.glow) {
    // Rounded to whole pixels and added to all four corners as well as to the shading limits, so
    // the stone floats without changing shape and its highlight moves along with it.
    const lift = Math.round(sway(look.phase) * 1.5);
    // The stone has its own surface because the altar was outlined earlier. Outlining the altar
    // again would also trace the signs.
    const stone = new Surface(thing.w, thing.h)
      .poly(
        corners(
          `${middle},${ground - 53 + lift} ${middle + 5},${ground - 46 + lift} ${middle},${ground - 39 + lift} ${middle - 5},${ground - 46 + lift}`,
        ),
        look.accent,
        (x, y) => (x < middle ? (y < ground - 46 + lift ? 6 : 5) : y < ground - 46 + lift ? 5 : 3),
      )
      .outline();
    thing.blit(stone, 0, 0);
    // Sparks climb 2 pixels per frame and start again after 12. The one with offset 9 is at 9,
    // then 11, then 13 % 12 = 1. Different offsets keep them from rising in a row.
    for (const [x, y] of [
      [-9, 2],
      [8, 6],
      [-6, 9],
      [11, 0],
    ] as const)
      thing.rect(middle + x, ground - 38 - ((y + frameOf(look) * 2) % 12), 1, 1, look.accent, 6);
  }
  return thing.contact(middle + 2, ground - 1, 17, 4);
};

const cashMachine: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const left = middle - 14;
  // Adding the distance to the nearer side and the row cuts three pixels from each upper corner:
  // two in row 0 and one in row 1.
  thing
    .rect(left, ground - 40, 28, 40, look.body, (i, j) =>
      Math.min(i, 27 - i) + j < 2 ? null : j === 0 || i === 0 ? 6 : i > 23 ? 1 : j > 36 ? 1 : 3,
    )
    .rect(left + 2, ground - 38, 24, 5, look.glow ? look.accent : look.body, (_, j) => (j === 4 ? 2 : 4))
    .outline();
  // Leaving out every fourth column turns the bar into three blocks that read as lettering.
  thing.rect(left + 8, ground - 37, 11, 2, "bone", (i) => (i % 4 === 3 ? null : 6));
  // A dark screen gets a lighter upper left corner as a reflection. A lit one is flat, so the text
  // stays readable.
  thing.rect(left + 4, ground - 31, 16, 11, look.glow ? "navy" : "night", (i, j) =>
    i === 0 || j === 0 ? 0 : look.glow ? 2 : i + j < 8 ? 3 : 2,
  );
  if (look.glow) {
    thing
      .rect(left + 6, ground - 29, 10, 2, look.accent, 6)
      .rect(left + 6, ground - 26, 7, 1, look.accent, 4)
      .rect(left + 6, ground - 24, 9, 1, look.accent, 4);
    // A blinking cursor: visible in frames 0 to 2 and absent from frame 3 on.
    if (frameOf(look) < 3) thing.rect(left + 16, ground - 24, 2, 2, look.accent, 6);
  }
  thing.rect(left + 4, ground - 18, 16, 8, look.body, (i, j) => (j === 0 ? 5 : i > 12 ? 3 : 4));
  // Twelve keys at a spacing of 3 by 2 pixels. The fourth column takes its paint from the row, so
  // the list must have as many entries as there are rows.
  for (let row = 0; row < 3; row++)
    for (let key = 0; key < 4; key++)
      thing.rect(
        left + 5 + key * 3,
        ground - 17 + row * 2,
        2,
        1,
        key === 3 ? (["red", "gold", "clover"] as const)[row]! : "bone",
        5,
      );
  // The lamp beside the card slot is the only part that gets a bright color while the machine is
  // off.
  thing
    .rect(left + 21, ground - 30, 3, 6, "night", (i) => (i === 1 ? 0 : 3))
    .rect(left + 21, ground - 22, 2, 2, look.glow ? "clover" : "red", 5);
  return thing
    .rect(left + 5, ground - 7, 15, 3, "night", (_, j) => (j === 1 ? 0 : 3))
    .contact(middle + 2, ground, 16, 4);
};

/** A radio on a crate, with a wire antenna. */
const radioSet: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  box(thing, middle - 15, ground - 19, 30, 6, 13, "wood", { across: 5 });
  // Crate and antenna are outlined together before the radio exists, so the radio can later cover
  // the foot of the antenna.
  thing
    .line(middle + 9, ground - 30, middle + 14, ground - 43, "steel", 5)
    .line(middle + 14, ground - 43, middle + 11, ground - 41, "steel", 4)
    .outline();
  // Casing and handle are outlined here, and the dial, speaker and knobs are added to the same
  // surface afterwards. The handle is a full bar on its first row and two legs below it, with the
  // space between left empty.
  const set = new Surface(thing.w, thing.h)
    .rect(middle - 13, ground - 33, 26, 17, look.body, (i, j) =>
      i === 0 || j === 0 ? 5 : i > 22 || j === 16 ? 1 : j < 4 ? 4 : 3,
    )
    .rect(middle - 8, ground - 36, 14, 3, "iron", (i, j) => (j > 0 && i > 1 && i < 12 ? null : 5))
    .outline();
  // The needle is the column 2 + frame, so it moves one pixel per frame across the lit dial.
  set.rect(middle - 11, ground - 30, 13, 6, look.glow ? look.accent : "night", (i, j) =>
    look.glow ? (i === 2 + frameOf(look) ? 1 : j === 5 ? 3 : 5) : j === 0 ? 0 : 2,
  );
  // The outer fifth of the radius is the rim. Inside it, b is cut into bands a quarter of the
  // radius high, which alternate as the grille.
  set.ball(middle + 7, ground - 26, 4, 4, "night", (a, b) =>
    Math.hypot(a, b) > 0.8 ? 4 : Math.floor(b * 4 + 8) % 2 ? 1 : 3,
  );
  for (const x of [-10, -6, -2]) set.rect(middle + x, ground - 22, 2, 3, "sand", (_, j) => (j ? 3 : 6));
  set.rect(
    middle + 4,
    ground - 20,
    2,
    2,
    look.glow ? "red" : "night",
    look.glow && frameOf(look) % 2 ? 3 : 5,
  );
  thing.blit(set, 0, 0);
  // The small wave shows in frames 0 and 1 and the large one in frames 2 and 3, so the signal
  // seems to travel outward. Both are centered on the tip of the antenna at middle + 14, ground -
  // 43, and must follow it if it moves.
  if (look.glow)
    for (const [size, at] of [
      [4, 0],
      [7, 2],
    ] as const)
      if ((frameOf(look) + at) % 4 < 2)
        thing.ball(middle + 14, ground - 43, size, size, look.accent, (a, b) =>
          Math.hypot(a, b) > 1 - 1.3 / size && a + b < -0.9 ? 5 : null,
        );
  return thing.contact(middle + 2, ground - 1, 17, 4);
};

/** A keyboard under a slanted screen. */
const console: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  // The foot gets narrower toward the ground and is shaded in three vertical bands from left to
  // right.
  thing.poly(
    [
      [middle - 13, ground - 14],
      [middle + 13, ground - 14],
      [middle + 10, ground],
      [middle - 10, ground],
    ],
    look.body,
    (x) => (x < middle - 5 ? 4 : x < middle + 5 ? 3 : 1),
  );
  thing
    .poly(
      [
        [middle - 17, ground - 22],
        [middle + 17, ground - 22],
        [middle + 20, ground - 13],
        [middle - 20, ground - 13],
      ],
      look.body,
      (x, y) => (y < ground - 20 ? 6 : x > middle + 12 ? 3 : 4),
    )
    .rect(middle - 20, ground - 13, 40, 3, look.body, (_, j) => [3, 2, 0][j])
    .outline();
  // The screen is a separate surface so that its outline also runs across the desk behind it. Here
  // all four corners are cut, as the nearest distance is taken in both directions.
  const screen = new Surface(thing.w, thing.h)
    .rect(middle - 16, ground - 40, 32, 19, look.body, (i, j) =>
      Math.min(i, 31 - i) + Math.min(j, 18 - j) < 2 ? null : i === 0 || j === 0 ? 6 : 3,
    )
    .outline()
    .rect(middle - 14, ground - 38, 28, 14, "night", (i, j) => (look.glow ? 1 : i + j < 12 ? 3 : 2));
  if (look.glow) {
    // Draws the curve one column at a time. Passing x / 9 to sway shifts each column a little
    // further along the motion, which turns a single swing into a wave.
    for (let x = 0; x < 14; x++)
      screen.rect(
        middle - 12 + x,
        Math.round(ground - 31 - sway(look.phase, x / 9) * 3),
        1,
        2,
        look.accent,
        5,
      );
    // Bar widths stay between 3 and 8, and lower rows change faster. The first row starts at 8 % 6
    // + 3 = 5 and grows to 6 in the next frame, while the second goes from 8 to 4. The widest bar
    // still ends inside the screen.
    for (const [row, width] of [8, 5, 7, 4].entries())
      screen.rect(
        middle + 4,
        ground - 36 + row * 3,
        ((width + frameOf(look) * (row + 1)) % 6) + 3,
        1,
        look.accent,
        row ? 4 : 6,
      );
  }
  thing.blit(screen, 0, 0);
  // Eight keys in two rows. The position 2 is one the loop really reaches, so exactly one key in
  // the lower row is highlighted.
  for (let x = -14; x < 15; x += 4)
    thing
      .rect(middle + x, ground - 19, 3, 1, look.glow ? look.accent : "steel", 5)
      .rect(middle + x, ground - 16, 3, 1, x === 2 ? "ember" : "steel", x === 2 ? 5 : 4);
  return thing.contact(middle + 2, ground, 15, 4);
};

export const TERMINAL: ObjectShape = {
  fantasy: runeAltar,
  modern: cashMachine,
  "post-apocalyptic": radioSet,
  "sci-fi": console,
};

/** A lever that turns around its base from left to right. */
function arm(
  thing: Surface,
  x: number,
  y: number,
  length: number,
  open: number,
  paint: Paint,
  knob: Paint,
): void {
  // Angle in radians, counted from the right. Open 0 gives 135 degrees, leaning left, 0.5 stands
  // upright and 1 gives 45 degrees, leaning right.
  const turn = Math.PI * (0.75 - 0.5 * open);
  // The sine is subtracted because y grows downward. A length of 22 at open 0 puts the end about
  // 15.6 pixels to the left of the base and 15.6 above it.
  const [toX, toY] = [x + Math.cos(turn) * length, y - Math.sin(turn) * length];
  const one = new Surface(thing.w, thing.h);
  // The darker second line is shifted right and down to give the rod a shaded side. The knob comes
  // last and hides the ends of both lines.
  one
    .line(x, y, toX, toY, paint, 5, 3)
    .line(x + 2, y + 1, toX + 2, toY + 1, paint, 2)
    .ball(toX + 1, toY + 1, 4, 4, knob, (a, b) => (a + b < -0.4 ? 6 : a + b < 0.4 ? 4 : 3));
  thing.blit(one.outline(), 0, 0);
}

const stoneLever: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing
    .rect(middle - 13, ground - 13, 26, 13, look.body, (i, j) =>
      j < 4 ? (i > 20 ? 4 : 5) : j === 12 ? 1 : i < 2 ? 4 : i > 18 ? 2 : 3,
    )
    .outline();
  // The slot has to be drawn before the arm, whose base at ground - 12 stands in it.
  thing.rect(middle - 9, ground - 12, 18, 3, "night", (i, j) => (j === 0 ? 0 : i < 2 ? 1 : 2));
  arm(thing, middle - 1, ground - 12, 22, look.open, look.accent, "red");
  // The mark and the moss follow the arm, so they lie on the front of the stone and remain
  // unoutlined.
  thing
    .stamp(middle - 8, ground - 6, ["1...1", ".1.1.", "..1.."], look.body)
    .stamp(middle + 7, ground - 3, ["5..4", ".545"], "moss");
  return thing.contact(middle + 2, ground - 1, 16, 4);
};

/** A gray box on a post. Its door opens, and the switch moves down. */
const fuseBox: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing
    .rect(middle - 2, ground - 12, 4, 12, "iron", (i) => [5, 4, 2, 1][i])
    .rect(middle - 12, ground - 40, 24, 29, look.body, (i, j) =>
      i === 0 || j === 0 ? 6 : i > 20 || j === 28 ? 1 : 3,
    )
    .outline();
  // A closed box needs none of the inside, so it is finished here with the warning sign on its
  // door and returned early. Changes to the shadow have to be made at both returns.
  if (look.open === 0) {
    thing
      .rect(middle - 9, ground - 37, 18, 23, look.body, (i, j) => (i === 0 || j === 0 ? 2 : 4))
      .poly(
        corners(`${middle},${ground - 34} ${middle + 7},${ground - 22} ${middle - 7},${ground - 22}`),
        "gold",
        5,
      )
      .stamp(middle - 1, ground - 31, [".11", "11.", "111", ".11", "11.", "1.."], "night");
    return thing.rect(middle + 6, ground - 19, 2, 4, "night", 2).contact(middle + 1, ground, 8, 3);
  }
  thing.rect(middle - 9, ground - 37, 18, 23, "night", (i, j) => (i === 0 || j === 0 ? 0 : 2));
  for (const [row, y] of [34, 29].entries())
    for (const [index, x] of [-7, -3, 1, 5].entries())
      thing.rect(middle + x, ground - y, 3, 4, "bone", (_, j) =>
        (look.open > 0.5 || (row + index) % 3) === j < 2 ? 6 : 3,
      );
  // The switch slides down by 6 pixels in total. At open 0.5 it has moved 3.
  const fall = Math.round(look.open * 6);
  thing
    .rect(middle - 4, ground - 23, 8, 8, "iron", (i, j) => (i === 0 || j === 0 ? 1 : 4))
    .rect(middle - 3, ground - 23 + fall, 6, 3, look.accent, (_, j) => [6, 4, 2][j]);
  // Visible width of the open door: 12 shrinks to 5 at open 1, from 4.8 rounded up.
  const door = Math.max(3, Math.round(12 * (1 - look.open * 0.6)));
  // The hinge side stays at middle - 10 while the free side moves with the door width. The free
  // side also sits lower, which makes the door appear to come toward the viewer.
  const leaf = new Surface(thing.w, thing.h)
    .poly(
      [
        [middle - 12 - door, ground - 37],
        [middle - 10, ground - 39],
        [middle - 10, ground - 13],
        [middle - 12 - door, ground - 10],
      ],
      look.body,
      (x) => (x < middle - 9 - door ? 5 : 2),
    )
    .outline();
  thing.blit(leaf, 0, 0);
  // The lamp turns green only at exactly 1, so it stays red during the whole movement.
  return thing
    .rect(middle + 6, ground - 17, 2, 2, look.open === 1 ? "clover" : "red", 5)
    .contact(middle + 1, ground, 8, 3);
};

/** A hand pump. Its arm moves down, and water comes out. */
const pump: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing
    .rect(middle - 10, ground - 5, 20, 5, "stone", (i, j) => (j === 0 ? 5 : j === 4 ? 1 : i > 13 ? 2 : 3))
    .rect(middle - 4, ground - 32, 9, 27, look.body, (i, j) =>
      j === 0 || j === 18 ? 6 : j === 19 ? 1 : [5, 5, 4, 4, 3, 3, 2, 2, 1][i],
    );
  thing
    .rect(middle + 5, ground - 24, 9, 4, look.body, (_, j) => [5, 4, 3, 1][j])
    .rect(middle + 11, ground - 20, 3, 3, look.body, 3)
    .rect(middle - 2, ground - 38, 4, 7, "steel", (i) => [6, 5, 3, 2][i])
    .outline();
  // Only the free end moves, from ground - 42 down to ground - 20, while the end at the barrel
  // stays fixed. The second line lies 2 pixels lower and is the dark underside.
  const handle = new Surface(thing.w, thing.h)
    .line(middle, ground - 36, middle - 18, ground - 42 + look.open * 22, look.accent, 5, 3)
    .line(middle, ground - 34, middle - 18, ground - 40 + look.open * 22, look.accent, 2)
    .outline();
  thing.blit(handle, 0, 0);
  // Water starts in the second half of the stroke. Every fourth row is a highlight, and since open
  // shifts the pattern, the stream changes while the arm moves.
  if (look.open > 0.5)
    thing
      .rect(middle + 12, ground - 17, 2, 14, "water", (i, j) =>
        (j + Math.round(look.open * 10)) % 4 ? 5 - i : 6,
      )
      .ball(middle + 13, ground - 2, 5, 1.8, "water", (a, b) => (a + b < 0 ? 6 : 4));
  return thing.contact(middle + 2, ground - 1, 14, 4);
};

/** A switch with two positions, one of them green. */
const breaker: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing
    .rect(middle - 11, ground - 34, 22, 34, look.body, (i, j) =>
      Math.min(i, 21 - i) + j < 3 ? null : i === 0 || j === 0 ? 6 : i > 17 ? 1 : j > 30 ? 1 : 3,
    )
    .outline();
  // Stripes come from the null result, which leaves the body paint visible between them.
  thing
    .rect(middle - 8, ground - 29, 16, 17, "night", (i, j) => (i === 0 || j === 0 ? 0 : 2))
    .rect(middle - 8, ground - 9, 16, 4, look.accent, (i, j) => ((i + j) % 6 < 3 ? 4 : null));
  // The grip travels 9 pixels, from ground - 28 to ground - 19. Being 5 high, it stays within the
  // dark recess at both ends.
  const fall = Math.round(look.open * 9);
  const grip = new Surface(thing.w, thing.h)
    .rect(middle - 6, ground - 28 + fall, 12, 5, look.accent, (i, j) =>
      j === 0 ? 6 : j === 4 ? 1 : i > 8 ? 3 : 4,
    )
    .outline();
  // The rail goes down before the grip is blitted, so the grip appears to slide over it.
  thing.rect(middle - 1, ground - 26, 2, 12, "steel", 4).blit(grip, 0, 0);
  // Red is lit until the switch arrives and green only at exactly 1, so the two lamps are not lit
  // together.
  return thing
    .rect(middle - 6, ground - 32, 5, 2, look.open < 1 ? "red" : "night", look.open < 1 ? 5 : 3)
    .rect(middle + 1, ground - 32, 5, 2, look.open === 1 ? "clover" : "night", look.open === 1 ? 6 : 3)
    .contact(middle + 2, ground, 13, 4);
};

export const LEVER: ObjectShape = {
  fantasy: stoneLever,
  modern: fuseBox,
  "post-apocalyptic": pump,
  "sci-fi": breaker,
};

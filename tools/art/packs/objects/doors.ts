/*
 * Draws doors and gates around an opening that stands on the ground. Most functions paint the
 * closed leaf on its own surface, draw the frame and the dark room behind it, and then let swing
 * or slide copy the leaf into the opening according to look.open. That order matters: the leaf
 * must come after the darkness, and finish must come last because it outlines everything drawn so
 * far. The shutter has a different width and does these steps itself. DOOR and GATE select the
 * function by world style.
 */
import type { Paint } from "../../drawing/paints";
import { door as oakDoor } from "../../terrain/objects/facade";
import { Surface } from "../../terrain/surface";
import { type ObjectLook, type ObjectShape, type Stage, stageOf } from "./object-look";

/**
 * Must stay even, since sliding doors split it in half. Many leaves also use fixed columns that
 * assume 24, such as the seam at 11 and 12 and the arch centered on 11.5.
 */
const WIDTH = 24;
/**
 * Leaves, darkness and both movements share this height, so a leaf surface has to be this tall.
 */
const HEIGHT = 38;

/**
 * Upper left corner of the hole itself. Frames and posts are drawn outside of it.
 */
interface Opening {
  readonly left: number;
  readonly top: number;
}

const openingOf = ({ middle, ground }: Stage): Opening => ({
  left: middle - WIDTH / 2,
  top: ground - HEIGHT,
});

/** The view through an open door: a dark room with a little light on its floor. */
function darkness(
  thing: Surface,
  { left, top }: Opening,
  isOpen: (x: number, y: number) => boolean = () => true,
): void {
  // isOpen gets positions counted from the corner of the opening, so a mask does not depend on
  // where the door stands. The lowest 4 rows form the lit floor, and this test comes before the
  // one for the 3 lighter columns on the left.
  for (let y = 0; y < HEIGHT; y++) {
    for (let x = 0; x < WIDTH; x++) {
      if (isOpen(x, y)) thing.put(left + x, top + y, "night", y > HEIGHT - 5 ? 2 : x < 3 ? 1 : 0);
    }
  }
}

/** A door that swings inwards, getting narrower and darker. */
function swing(thing: Surface, leaf: Surface, { left, top }: Opening, open: number): void {
  // At open 0 the width is the full 24 and the copy is exact. Open 0.5 gives 13.44, so 13, and
  // open 1 gives 2.88, so 3, which leaves the door visible as a thin edge.
  const width = Math.max(3, Math.round(WIDTH * (1 - open * 0.88)));
  for (let x = 0; x < width; x++) {
    for (let y = 0; y < HEIGHT; y++) {
      // The left side stays in place as the hinge and the leaf is squeezed by skipping columns. At
      // width 13 the last column reads 22, so the source stays inside the leaf.
      thing.putFrom(left + x, top + y, leaf, Math.floor((x * WIDTH) / width), y, open > 0.5 ? -1 : 0);
    }
  }
}

/** Two halves that slide apart, or one that slides up if `up` is set. */
function slide(thing: Surface, leaf: Surface, { left, top }: Opening, open: number, up: boolean): void {
  // The way is shorter than the opening, so a piece of the leaf stays visible: 4 rows when it
  // slides up, or 2 columns on each side when it parts.
  const way = Math.round((up ? HEIGHT - 4 : WIDTH / 2 - 2) * open);
  for (let y = 0; y < HEIGHT; y++) {
    for (let x = 0; x < WIDTH; x++) {
      // Works backward from the target pixel to the leaf pixel that has moved there. At a way of
      // 10, columns 0 and 1 show leaf columns 10 and 11, and columns 22 and 23 show 12 and 13, so
      // the inner edges remain in view.
      const fromX = up ? x : x < WIDTH / 2 ? x + way : x - way;
      const fromY = up ? y + way : y;
      // Each half may only read its own side of the leaf. Without this test the left half would
      // pull in pixels of the right one as it moves.
      const isLeaf = up ? fromY < HEIGHT : x < WIDTH / 2 ? fromX < WIDTH / 2 : fromX >= WIDTH / 2;
      if (isLeaf) thing.putFrom(left + x, top + y, leaf, fromX, fromY);
    }
  }
}

/**
 * The shadow is added after the outline, so it does not get an edge.
 */
const finish = ({ thing, middle, ground }: Stage): Surface =>
  thing.outline().floorShadow(middle - 18, ground, 38, 3);

/** A door frame with posts and a lintel, `thick` pixels wide. */
function frame(thing: Surface, { left, top }: Opening, paint: Paint, thick = 4, base = 3): void {
  // The lintel includes both corners, so the posts begin below it. Shades run from base - 2 to
  // base + 2, so base should be at least 2 to stay at or above 0.
  thing.rect(left - thick, top - thick, WIDTH + thick * 2, thick, paint, (_, j) =>
    j === 0 ? base + 2 : j === thick - 1 ? base - 2 : base,
  );
  thing.rect(left - thick, top, thick, HEIGHT, paint, (i) =>
    i === 0 ? base + 2 : i === thick - 1 ? base - 2 : base + 1,
  );
  // The right post is two shades darker than the left one across its middle, as the light comes
  // from the left.
  thing.rect(left + WIDTH, top, thick, HEIGHT, paint, (i) =>
    i === 0 ? base : i === thick - 1 ? base - 2 : base - 1,
  );
}

/** Planks under a stone arch. */
function oak(look: ObjectLook): Surface {
  const stage = stageOf(look);
  const at = openingOf(stage);
  // Paints the arch and the closed door together, which is already the whole picture at open 0.
  oakDoor(stage.thing, at.left, at.top, { width: WIDTH, height: HEIGHT, ramp: look.body });
  if (look.open > 0) {
    const leaf = new Surface(WIDTH, HEIGHT);
    // Paints the door a second time at the origin, because the first one is about to be covered by
    // the darkness and swing needs an intact source.
    oakDoor(leaf, 0, 0, { width: WIDTH, height: HEIGHT, ramp: look.body });
    // Keeps the darkness within the arch. From row 8 down the full width is open, and above that
    // an ellipse applies: row 1 leaves 144 - 110.25 = 33.75, which admits columns 6 to 17, and row
    // 0 admits none.
    darkness(stage.thing, at, (x, y) => y >= 8 || (x - 11.5) ** 2 + ((y - 8) * 1.5) ** 2 <= 144);
    swing(stage.thing, leaf, at, look.open);
  }
  return finish(stage);
}

/** A painted front door: panels, a pane, a letter box and a number. */
function painted(look: ObjectLook): Surface {
  const stage = stageOf(look);
  const at = openingOf(stage);
  const leaf = new Surface(WIDTH, HEIGHT);
  leaf.rect(0, 0, WIDTH, HEIGHT, look.body, (i) => (i === 0 ? 5 : i > 21 ? 2 : 3));
  leaf
    .rect(4, 4, 16, 10, "cyan", (i, j) => (i === 0 || j === 0 ? 1 : (i + j) % 13 < 4 ? 5 : 4))
    .rect(11, 4, 2, 10, look.body, (i) => (i ? 2 : 4));
  // Four panels, dark at the upper left and light at the lower right, so they look pressed in. The
  // rows 25 and 26 between them are left free for the letter box.
  for (const y of [17, 27]) {
    for (const x of [4, 13])
      leaf.rect(x, y, 7, 8, look.body, (i, j) => (i === 0 || j === 0 ? 1 : i === 6 || j === 7 ? 5 : 3));
  }
  leaf
    .rect(9, 25, 6, 2, look.accent, (_, j) => (j ? 2 : 5))
    .rect(20, 21, 2, 3, look.accent, 5)
    .rect(11, 15, 2, 2, look.accent, 5);
  frame(stage.thing, at, "plaster");
  // Fills the whole opening even for a closed door. The unscaled leaf then covers it, so no test
  // for open is needed.
  darkness(stage.thing, at);
  swing(stage.thing, leaf, at, look.open);
  // The step follows the door, so it lies in front of the leaf and of both posts.
  stage.thing.rect(at.left - 5, stage.ground - 2, WIDTH + 10, 2, "pave", (_, j) => (j ? 2 : 5));
  return finish(stage);
}

/** A door made from boards and a sheet of iron. */
function patched(look: ObjectLook): Surface {
  const stage = stageOf(look);
  const at = openingOf(stage);
  const leaf = new Surface(WIDTH, HEIGHT);
  // Four boards of 6 columns, the last of each being a dark gap. The list gives the rows missing
  // at the top: column 13 belongs to board 2, so its rows 0 to 2 stay unpainted. Boards 1 and 3
  // have a darker spot every 13 rows. A wider door would need more entries in the list.
  leaf.rect(0, 0, WIDTH, HEIGHT, look.body, (i, j) => {
    const plank = Math.floor(i / 6);
    return i % 6 === 5
      ? 0
      : j < [2, 0, 3, 1][plank]!
        ? null
        : (i % 6 === 0 ? 4 : 3) - (plank % 2 && j % 13 === 4 ? 1 : 0);
  });
  leaf.rect(2, 9, 15, 13, look.accent, (i, j) =>
    i === 0 || j === 0 ? 5 : i === 14 || j === 12 ? 1 : i % 3 === 2 ? 2 : 4,
  );
  // One rivet just inside each corner of the iron sheet, so these positions depend on the
  // rectangle above.
  for (const [x, y] of [
    [3, 10],
    [15, 10],
    [3, 20],
    [15, 20],
  ] as const)
    leaf.rect(x, y, 1, 1, "bone", 5);
  for (const y of [5, 31])
    leaf.rect(0, y, WIDTH, 3, "iron", (i, j) => (j === 0 ? 4 : j === 2 ? 1 : i > 16 ? 2 : 3));
  leaf.rect(19, 22, 3, 5, "iron", (i, j) => (i === 1 && j > 0 && j < 4 ? 0 : 5));
  frame(stage.thing, at, "oak");
  darkness(stage.thing, at);
  swing(stage.thing, leaf, at, look.open);
  stage.thing.line(at.left - 4, at.top + 4, at.left - 1, at.top + 1, "rust", 4, 2);
  return finish(stage);
}

/** Two armored halves that slide apart, with a status light above. */
function blast(look: ObjectLook): Surface {
  const stage = stageOf(look);
  const at = openingOf(stage);
  const leaf = new Surface(WIDTH, HEIGHT);
  // Columns 11 and 12 are the facing edges of the two halves, exactly where slide divides the
  // leaf. The shading repeats every 12 columns, so each half looks like a plate of its own.
  leaf.rect(0, 0, WIDTH, HEIGHT, look.body, (i, j) =>
    i === 11 ? 0 : i === 12 ? 5 : j % 13 === 12 ? 1 : j % 13 === 0 ? 5 : i % 12 < 2 ? 4 : i % 12 > 9 ? 2 : 3,
  );
  // The two callbacks are opposites: night fills just the pixels that gold leaves out. Change the
  // stripe width in both.
  leaf
    .rect(0, 24, WIDTH, 5, "gold", (i, j) => ((i + j) % 8 < 4 ? 4 : null))
    .rect(0, 24, WIDTH, 5, "night", (i, j) => ((i + j) % 8 < 4 ? null : 1));
  // The strip lies across the seam with 4 columns on each side. Its two middle columns are darker,
  // so the seam can still be seen.
  leaf.rect(8, 15, 8, 3, look.accent, (i) => (i === 3 || i === 4 ? 3 : 5));
  frame(stage.thing, at, look.body, 5, 2);
  darkness(stage.thing, at);
  slide(stage.thing, leaf, at, look.open, false);
  // Changes as soon as the halves begin to move. It sits on the lintel, which is 5 pixels thick
  // here.
  stage.thing.rect(at.left + 7, at.top - 4, 10, 2, look.open > 0 ? "clover" : look.accent, 5);
  for (const x of [at.left - 4, at.left + WIDTH + 2])
    stage.thing.rect(x, at.top + 10, 2, 14, look.accent, (_, j) => (j % 5 < 3 ? 4 : 1));
  return finish(stage);
}

/** A gate of bars that moves up. It can also lead into a courtyard, so the way behind it stays visible. */
function ironBars({ body, ...look }: ObjectLook): Surface {
  const stage = stageOf({ body, ...look });
  const at = openingOf(stage);
  const bars = new Surface(WIDTH, HEIGHT);
  // Five bars of 3 columns, each ending in a single pixel at its center in the last row, which
  // forms the spikes.
  for (let x = 1; x < WIDTH; x += 5)
    bars.rect(x, 0, 3, HEIGHT - 1, body, (i) => [5, 4, 1][i]).rect(x + 1, HEIGHT - 1, 1, 1, body, 4);
  // The light dots at i % 5 === 2 fall on columns 2, 7, 12, 17 and 22, the centers of the bars,
  // and look like rivets.
  for (const y of [4, 15, 26])
    bars.rect(0, y, WIDTH, 3, body, (i, j) => (j === 0 ? 5 : j === 2 ? 1 : i % 5 === 2 ? 6 : 3));
  frame(stage.thing, at, "stone", 5);
  for (const y of [8, 18, 28])
    for (const x of [at.left - 5, at.left + WIDTH]) stage.thing.rect(x, at.top + y, 5, 1, "stone", 1);
  // The dark area shrinks upward with the gate: at open 0.5 only rows 0 to 18 are filled, and at
  // open 1 none are, which leaves the passage unpainted.
  darkness(stage.thing, at, (_, y) => y < HEIGHT * (1 - look.open));
  slide(stage.thing, bars, at, look.open, true);
  return finish(stage);
}

/** A roller shutter for cars, between striped posts and under a sign. */
function shutter(look: ObjectLook): Surface {
  const stage = stageOf(look);
  const { thing, middle, ground } = stage;
  // Ten pixels wider than the other openings, so the helpers built on WIDTH cannot be used here.
  const [left, top, width] = [middle - 17, ground - HEIGHT, 34];
  // At most 33 of the 38 rows roll up, so the lower end stays visible under the sign.
  const rolledUp = Math.round((HEIGHT - 5) * look.open);
  thing.rect(left, top, width, HEIGHT, "night", (_, j) => (j > HEIGHT - 5 ? 2 : 0));
  // Adding rolledUp to the row makes the slats travel with the shutter instead of being wiped
  // away. The last 4 rows stay free for the bar drawn next, which ends up at the same height.
  thing.rect(left, top, width, HEIGHT - rolledUp, look.body, (i, j) => {
    const row = j + rolledUp;
    return row >= HEIGHT - 4 ? null : [5, 4, 3, 1][row % 4]! - (i > width - 6 ? 1 : 0);
  });
  thing.rect(left, ground - rolledUp - 4, width, 4, look.accent, (_, j) => [6, 4, 3, 1][j]);
  for (const x of [left - 5, left + width])
    thing
      .rect(x, top, 5, HEIGHT, "night", 1)
      .rect(x, top, 5, HEIGHT, look.accent, (i, j) =>
        (i + j) % 10 < 5 ? (i === 0 ? 5 : i === 4 ? 2 : 4) : null,
      );
  thing.rect(left - 6, top - 15, width + 12, 15, "pave", (i, j) =>
    j === 0 ? 6 : j === 14 ? 0 : j === 13 ? 1 : i > width + 6 ? 2 : 4,
  );
  // Outlined before the signs and lamp are added, so their small shapes stay clear. This replaces
  // finish, which would outline them too.
  thing.outline();
  thing
    .rect(left - 1, top - 12, 9, 9, "blue", 3)
    .stamp(left + 1, top - 11, ["6666.", "6...6", "6666.", "6....", "6...."], "bone")
    .rect(left + 12, top - 10, 14, 5, "night", 1)
    .stamp(left + 14, top - 9, ["...4.44", "444.4.4", "...4.44"], look.open > 0 ? "clover" : "ember")
    .ball(left + width - 1, top - 7.5, 2.6, 2.6, "gold", (a, b) => (a + b < 0 ? 6 : 4));
  return thing.floorShadow(left - 4, ground, width + 10, 3);
}

/** A gate of planks and wire between two posts. It is outdoors, so the way behind it stays visible. */
function barricade(look: ObjectLook): Surface {
  const stage = stageOf(look);
  const at = openingOf(stage);
  const leaf = new Surface(WIDTH, HEIGHT);
  // Each plank has its own top, and its height is reduced by the same amount, so all of them reach
  // the ground. The columns between them stay empty.
  for (const [x, top] of [
    [0, 3],
    [6, 0],
    [13, 5],
    [19, 1],
  ] as const)
    leaf.rect(x, top, 5, HEIGHT - top, look.body, (i, j) =>
      j === 0 ? 6 : [5, 4, 3, 3, 1][i]! - (j % 17 === 9 ? 2 : 0),
    );
  for (const y of [9, 28]) leaf.rect(0, y, WIDTH, 4, look.accent, (_, j) => [5, 4, 3, 1][j]);
  leaf.line(1, 30, 22, 10, look.accent, 4, 3);
  // The wire is one pixel per column on a sine wave around row 19, with every fourth pixel
  // brighter.
  for (let x = 0; x < WIDTH; x++)
    leaf.rect(x, 19 + Math.round(Math.sin(x * 1.2) * 1.5), 1, 1, "steel", x % 4 ? 4 : 6);
  for (const x of [at.left - 5, at.left + WIDTH])
    stage.thing.rect(x, at.top - 6, 5, HEIGHT + 6, "rust", (i, j) => (j === 0 ? 6 : [5, 4, 3, 2, 1][i]));
  // There is no call to darkness here, so the space freed by the leaf stays unpainted.
  swing(stage.thing, leaf, at, look.open);
  return finish(stage);
}

/** The cover of a ladder shaft, which can be in the middle of a room. Its slab rises, and an arrow points down. */
function airlock(look: ObjectLook): Surface {
  const stage = stageOf(look);
  const { thing, ground } = stage;
  const at = openingOf(stage);
  // The housing is 10 pixels wider than the opening on each side, which leaves room for the
  // striped pillars.
  const [left, width] = [at.left - 10, WIDTH + 20];
  const slab = new Surface(WIDTH, HEIGHT);
  slab.rect(0, 0, WIDTH, HEIGHT, look.body, (i, j) =>
    i < 2 ? 5 : i > 21 ? 1 : j === 0 || j === 20 ? 5 : j === 19 ? 1 : 3,
  );
  // The first ball paints only the ring outside 0.72 of its radius, and the second fills the glass
  // within it.
  slab
    .ball(12, 10.5, 6.5, 6.5, "panel", (a, b) => (Math.hypot(a, b) > 0.72 ? (a + b < 0 ? 5 : 2) : null))
    .ball(12, 10.5, 4.6, 4.6, "navy", (a, b) => (a + b < -0.4 ? 6 : a + b < 0 ? 4 : 2));
  slab.rect(7, 23, 10, 4, "panel", (i, j) => (j === 0 ? 5 : i > 6 ? 1 : 3));
  // Draws the roof first, then the front. Without the cut corners, the airlock would look like a cupboard.
  thing.rect(left, 2, width, 9, look.body, (i, j) => {
    // Distance to the nearer side plus the row: below 5 is cut away and exactly 5 is the bright
    // slanted edge. Row 3 therefore loses columns 0 and 1 and has its edge at column 2.
    const cut = Math.min(i, width - 1 - i) + j;
    return cut < 5 ? null : j === 0 || cut === 5 ? 6 : 5;
  });
  // The roof keeps fixed rows at the top of the surface, so the front stretches from row 11 down
  // to wherever the ground is.
  thing.rect(left, 11, width, ground - 11, look.body, (i, j) =>
    j === 0 ? 6 : j === 1 ? 1 : i < 2 ? 4 : i > width - 5 ? 1 : 2,
  );
  for (const x of [left + 2, at.left + WIDTH + 2]) {
    thing
      .rect(x, at.top - 4, 6, HEIGHT + 4, "night", 1)
      .rect(x, at.top - 4, 6, HEIGHT + 4, look.accent, (i, j) =>
        (i + j) % 8 < 4 ? (x === left + 2 ? 4 : 3) : null,
      );
  }
  // Cuts the opening into the front that was just painted, so it has to follow it, and the slab
  // has to follow in turn.
  darkness(thing, at);
  slide(thing, slab, at, look.open, true);
  // The arrow changes color at the first movement of the slab. It is placed by fixed rows like the
  // roof, not relative to the opening.
  const light = look.open > 0 ? "clover" : "ember";
  thing
    .rect(at.left + 4, 14, 16, 7, "night", 1)
    .stamp(at.left + 8, 15, ["44...44", ".44.44.", "..444..", "...4..."], light);
  return finish(stage);
}

export const DOOR: ObjectShape = {
  fantasy: oak,
  modern: painted,
  "post-apocalyptic": patched,
  "sci-fi": blast,
};
export const GATE: ObjectShape = {
  fantasy: ironBars,
  modern: shutter,
  "post-apocalyptic": barricade,
  "sci-fi": airlock,
};

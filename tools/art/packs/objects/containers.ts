/*
 * Draws chests and cupboards as pixel surfaces whose picture depends on how far look.open has
 * moved from 0 to 1. trunk and cupboard hold the shared opening geometry: they take a description
 * of one style and return a drawing function, while holdall does all of its own drawing. A call
 * takes surface, middle and ground from stageOf, paints from back to front (dark inside, contents,
 * then lid or doors) and returns the same surface. Later paint covers earlier paint, so the order
 * of the calls is what hides the contents. CHEST and CABINET pick the function by world style.
 */
import type { Paint } from "../../drawing/paints";
import { Surface } from "../../terrain/surface";
import { type DrawObject, type ObjectShape, stageOf } from "./object-look";

/** Chests and cupboards, which can open. */

interface Trunk {
  /**
   * Must equal the width that dress paints, because the lid is copied column by column over
   * exactly this width.
   */
  readonly width: number;
  /**
   * Height in pixels from the ground up to the rim, where the lid meets the front.
   */
  readonly front: number;
  /**
   * Height of the lid picture seen from above while closed. dress has to fill this many rows when
   * isLid is true, since all of them can be sampled.
   */
  readonly lid: number;
  /** Draws the front below the lid, and the lid from above. */
  readonly dress: (thing: Surface, left: number, top: number, isLid: boolean) => void;
  /**
   * Here top is the rim, so contents stand on it and grow upward. It is called only when open is
   * above 0.4.
   */
  readonly contents: (thing: Surface, left: number, top: number, open: number) => void;
}

/** A chest whose lid leans back. The further it opens, the more of its dark inside and its contents is visible. */
const trunk =
  ({ width, front, lid, dress, contents }: Trunk): DrawObject =>
  (look) => {
    const { thing, middle, ground } = stageOf(look);
    const left = Math.round(middle - width / 2);
    const rim = ground - front;
    // The lid lifts by up to 7 pixels. At open 0.5 this is Math.round(3.5), so 4.
    const gap = Math.round(look.open * 7);
    if (look.open > 0) {
      // One row more than the gap is painted, so the dark reaches behind the rim. The front drawn
      // later covers that row, and no bare line can appear between them.
      thing.rect(left + 1, rim - gap, width - 2, gap + 1, "night", (i) =>
        i < 2 ? 2 : i > width - 6 ? 1 : 0,
      );
      // Contents come after the dark but before the lid, which cuts off whatever is taller than
      // the gap. At open 0.41 the gap is 3, so a pile 5 high shows only its lower 3 rows.
      if (look.open > 0.4) contents(thing, left + 3, rim, look.open);
    }
    // The lid turns around its far edge, from horizontal to upright.
    const depth = Math.max(3, Math.round(look.open < 0.7 ? lid * (1 - look.open * 0.6) : lid * 0.75));
    // The lid is painted at full size on its own surface so that it can be squeezed afterwards.
    // The copy reads rows below lid only, so the 6 extra rows are spare.
    const cover = new Surface(width, lid + 6);
    dress(cover, 0, 0, true);
    // Squeezes the lid by skipping source rows. With lid 14 and depth 10, row 9 reads row 12 (126
    // / 10, rounded down). Because y stays below depth, the source row stays below lid. Past 0.7
    // the copy is two shades darker, as the inner side now faces the viewer.
    for (let y = 0; y < depth; y++) {
      for (let x = 0; x < width; x++)
        thing.putFrom(
          left + x,
          rim - gap - depth + y,
          cover,
          x,
          Math.floor((y * lid) / depth),
          look.open > 0.7 ? -2 : 0,
        );
    }
    // A light line on the top row marks the edge of the upright lid against its darkened face.
    if (look.open > 0.7) thing.rect(left, rim - gap - depth, width, 1, look.body, 5);
    // The front goes on last, so it covers the feet of the contents and the extra dark row at the
    // rim.
    dress(thing, left, rim, false);
    return thing.outline().contact(middle + 2, ground, width / 2 + 3, 4);
  };

/** The gold is visible while the lid opens, and gone afterwards. */
const gold = (thing: Surface, left: number, top: number, open: number) => {
  // trunk asks for contents only above 0.4, so the gold shows between 0.4 and 1 and the fully open
  // chest is empty.
  if (open === 1) return;
  // Eight columns of 3 pixels make a heap 24 wide. Each is shifted up by its own height, so all of
  // them end on the rim and only their tops are uneven.
  [2, 4, 5, 4, 5, 3, 5, 4].forEach((height, index) => {
    thing.rect(left + index * 3, top - height, 3, height, "gold", (i, j) => (j === 0 ? 6 : i === 2 ? 2 : 4));
  });
};
/**
 * Takes no open value, so unlike the gold these stay visible when the lid is fully open. The last
 * bundle ends 26 pixels from left, which has to fit inside the trunk's width.
 */
const bundles = (thing: Surface, left: number, top: number) => {
  for (const [x, paint] of [
    [0, "red"],
    [7, "sand"],
    [14, "moss"],
    [20, "steel"],
  ] as const)
    thing.rect(left + x, top - 4, 6, 4, paint, (i, j) => (j === 0 ? 5 : i > 4 ? 2 : 4));
};
/**
 * Takes the paint first and returns the drawing function, because the color comes from the look
 * while trunk expects a function of surface and position.
 */
const cells = (light: Paint) => (thing: Surface, left: number, top: number) => {
  for (const x of [1, 8, 15, 22])
    thing.rect(left + x, top - 5, 5, 5, light, (i, j) => (j === 0 ? 6 : i < 2 ? 5 : 3));
};

/**
 * The trunk is built anew for each look, since dress needs the body and accent paints of that
 * look.
 */
const treasure: DrawObject = (look) =>
  trunk({
    width: 30,
    front: 14,
    lid: 14,
    contents: gold,
    dress: (thing, left, top, isLid) => {
      // One callback shades both faces. On the lid, rows 0 to 6 are light and row 7 is the dark
      // fold before the darker near half. On the front, row 7 is a groove and the columns from 24
      // on fall into shade.
      thing.rect(left, top, 30, 14, look.body, (i, j) =>
        isLid && (j === 0 ? i < 2 || i > 27 : false)
          ? null
          : isLid
            ? j < 7
              ? 5
              : j === 7
                ? 2
                : j === 13
                  ? 1
                  : 3
            : j === 0
              ? 5
              : j === 7 || j === 13
                ? 1
                : i > 23
                  ? 2
                  : 3,
      );
      // Both straps get one shade darker from row 10 down, on the lid as well as on the front.
      for (const x of [3, 23])
        thing.rect(
          left + x,
          top,
          4,
          14,
          look.accent,
          (i, j) => (i === 3 ? 1 : i === 0 ? 5 : 4) - (j > 9 ? 1 : 0),
        );
      thing
        .rect(left, top, 30, 2, look.accent, (_, j) => (j ? 2 : 5))
        .rect(left, top + 12, 30, 2, look.accent, (_, j) => (j ? 1 : 4));
      // While closed, the lock sits 3 rows higher and overlaps the lid, which works because the
      // front is dressed after the lid. As soon as the chest opens it drops fully onto the front.
      // Digits in the stamp are shades and dots are left out.
      if (!isLid)
        thing.stamp(
          left + 12,
          top - (look.open ? 0 : 3),
          [".5555.", "554443", "541143", ".4113.", "..33.."],
          look.accent,
        );
    },
  })(look);

/** A sports bag whose zip opens. */
const holdall: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const left = middle - 18;
  thing
    .ball(middle, ground - 8, 18, 9, look.body, (_a, b, _c, lit) =>
      b > 0.75 ? 1 : lit > 0.75 ? 5 : lit > 0.3 ? 4 : lit > -0.1 ? 3 : 2,
    )
    .rect(left + 2, ground - 9, 32, 9, look.body, (i, j) => (j > 7 ? 1 : i < 5 ? 4 : i > 25 ? 2 : 3));
  // The outline is made here, before the zip, contents and handle, so those thin details are not
  // thickened by it.
  thing
    .rect(left + 8, ground - 16, 3, 16, look.accent, (i) => [5, 4, 2][i])
    .rect(left + 25, ground - 16, 3, 16, look.accent, (i) => [4, 3, 1][i])
    .outline();
  // The zip runs from left + 7 to left + 29, which is 22 pixels. At open 0.5 the slider has moved
  // 11 of them.
  const run = Math.round(22 * look.open);
  thing.line(left + 7, ground - 15, left + 29, ground - 15, "steel", 5);
  if (run > 0) {
    // Center and radius grow together, so the left end of the hole stays at left + 6 while its
    // right end follows the slider.
    thing.ball(left + 7 + run / 2, ground - 14.5, run / 2 + 1, 1 + look.open * 3.4, "night", 0);
    if (look.open > 0.5)
      for (const [x, paint] of [
        [9, "clover"],
        [14, "bone"],
        [19, "red"],
      ] as const)
        thing.rect(left + x, ground - 16, 5, 3, paint, (_, j) => (j ? 3 : 5));
  }
  thing.rect(left + 7 + run, ground - 16, 2, 4, "gold", 5);
  // The handle arches 6 pixels high on a closed bag and sinks to 3 on an open one. The 21 steps
  // cover only 16 pixels, so the half sine wave has no gaps.
  const handle = look.open > 0 ? 3 : 6;
  for (let step = 0; step <= 20; step++)
    thing.rect(
      Math.round(left + 10 + (step / 20) * 16),
      Math.round(ground - 16 - Math.sin((step / 20) * Math.PI) * handle),
      1,
      2,
      look.accent,
      step < 9 ? 4 : 2,
    );
  return thing.contact(middle + 2, ground, 20, 4);
};

const salvage: DrawObject = (look) =>
  trunk({
    width: 32,
    front: 15,
    lid: 12,
    contents: bundles,
    dress: (thing, left, top, isLid) => {
      // These two heights repeat the lid and front values above and must change together with
      // them.
      const height = isLid ? 12 : 15;
      thing.rect(left, top, 32, height, look.body, (i, j) =>
        i % 8 === 7 ? 1 : isLid ? (j < 2 ? 5 : 4) : j === 0 ? 5 : j === height - 1 ? 1 : i > 24 ? 2 : 3,
      );
      // The plate ends 3 rows before the face does, so its last row is height - 4. That row gets
      // the dark edge on both the lid and the front.
      thing
        .rect(left + 12, top, 12, height - 3, "iron", (i, j) =>
          i === 0 || j === 0 ? 5 : i === 11 || j === height - 4 ? 1 : 3,
        )
        .rect(left + 13, top + 1, 1, 1, "gold", 5)
        .rect(left + 22, top + 1, 1, 1, "gold", 5);
      thing
        .rect(left + 3, top, 3, height, "sand", (i) => [5, 4, 2][i])
        .rect(left + 27, top, 3, height, "sand", (i) => [4, 3, 1][i]);
      if (!isLid)
        thing
          .rect(left + 15, top + 1, 5, 5, look.accent, (i, j) => (i + j < 3 ? 6 : i > 3 ? 2 : 4))
          .rect(left + 17, top + 3, 1, 2, "night", 0);
    },
  })(look);

const supply: DrawObject = (look) =>
  trunk({
    width: 34,
    front: 15,
    lid: 12,
    contents: cells(look.accent),
    dress: (thing, left, top, isLid) => {
      const height = isLid ? 12 : 15;
      thing.rect(left, top, 34, height, look.body, (i, j) =>
        i < 2 || j === 0 ? 5 : i > 30 || j === height - 1 ? 1 : isLid ? 4 : i > 24 ? 2 : 3,
      );
      // The corner panels cover columns 0 to 4 and 29 to 33, so the second one ends exactly at the
      // width of 34.
      for (const x of [0, 29])
        thing.rect(left + x, top, 5, height, "panel", (i, j) =>
          i === 0 || j === 0 ? 6 : i === 4 || j === height - 1 ? 1 : 4,
        );
      if (isLid) thing.rect(left + 9, top + 3, 16, 5, look.body, (i, j) => (i === 0 || j === 0 ? 2 : 5));
      else
        thing
          .rect(left + 7, top + 5, 20, 2, look.accent, look.open > 0 ? 6 : 4)
          .rect(left + 14, top + 2, 6, 3, "panel", (_, j) => (j ? 2 : 5))
          .stamp(left + 9, top + 9, ["1.11.1", "1.1..1", "1.11.1"], look.body);
    },
  })(look);

export const CHEST: ObjectShape = {
  fantasy: treasure,
  modern: holdall,
  "post-apocalyptic": salvage,
  "sci-fi": supply,
};

interface Cupboard {
  /**
   * Keep this even. Half of it is used as a pixel position and as the width of a leaf surface.
   */
  readonly width: number;
  /**
   * Of this height, 8 rows at the top and 5 at the bottom belong to the shell, and the leaves fill
   * the rest.
   */
  readonly height: number;
  readonly shell: (thing: Surface, left: number, top: number) => void;
  /** Draws one door leaf, which fills its surface. */
  readonly leaf: (leaf: Surface, mirrored: boolean) => void;
  /**
   * One item per paint on every shelf. Each item needs 6 pixels of the inside, so five of them
   * need 30, which fits the 34 of the widest cupboard here.
   */
  readonly contents: readonly Paint[];
}

/** A cupboard with two doors that open toward the player. */
const cupboard =
  ({ width, height, shell, leaf, contents }: Cupboard): DrawObject =>
  (look) => {
    const { thing, middle, ground } = stageOf(look);
    const left = middle - width / 2;
    const top = ground - height;
    shell(thing, left, top);
    const half = width / 2 - 2;
    // With a width of 34, half is 15 and the inside spans 30 pixels between two borders of 2.
    // Doors and interior share this box, so closed leaves cover it completely.
    const inside = { left: left + 2, top: top + 8, height: height - 13 };
    if (look.open > 0) {
      thing.rect(inside.left, inside.top, half * 2, inside.height, "night", (i) => (i < 2 ? 0 : 1));
      // Shelves are placed as fractions of the inside height. The value 1 puts the last board
      // flush with the bottom, because 2 is subtracted for its thickness.
      for (const shelf of [0.36, 0.72, 1]) {
        const y = Math.round(inside.top + inside.height * shelf) - 2;
        contents.forEach((paint, index) => {
          // Varies the item heights without chance, so that the same look gives the same picture.
          // The shelves shift the list by 3, 5 and 7, so the first item is 6 high on the top
          // shelf, 7 on the middle one and 6 on the bottom one.
          const tall = [5, 7, 4, 6][(index + Math.round(shelf * 7)) % 4]!;
          thing.rect(inside.left + 2 + index * 6, y - tall, 4, tall, paint, (i, j) =>
            j === 0 ? 6 : [5, 4, 3, 2][i],
          );
        });
        thing.rect(inside.left, y, half * 2, 2, look.body, (_, j) => (j ? 1 : 4));
      }
    }
    // Visible width of each leaf. A half of 15 shrinks to 4 at open 1 and is the full 15 at open
    // 0, where the copy is unscaled.
    const seen = Math.max(3, Math.round(half * (1 - look.open * 0.72)));
    for (const mirrored of [false, true]) {
      const door = new Surface(half, inside.height);
      leaf(door, mirrored);
      for (let x = 0; x < seen; x++) {
        for (let y = 0; y < inside.height; y++) {
          // Squeezes the leaf by skipping columns. With half 15 and seen 4, the columns read are
          // 0, 3, 7 and 11.
          const from = Math.floor((x * half) / seen);
          const drop = Math.round((mirrored ? seen - x : x) * look.open * 0.45);
          // The left leaf keeps to the left border and the mirrored one to the right border, so
          // the inside appears from the middle outward.
          const to = mirrored ? inside.left + half * 2 - seen + x : inside.left + x;
          // Pushes the leaves outward, by 3 pixels each when fully open, so they overlap the shell
          // as doors in front of it would.
          const hinge = look.open > 0 ? Math.round(look.open * 3) * (mirrored ? 1 : -1) : 0;
          thing.putFrom(
            to + hinge,
            inside.top +
              y +
              (mirrored
                ? Math.round(x * look.open * 0.2)
                : drop > 0
                  ? Math.round((seen - x) * look.open * 0.2)
                  : 0),
            door,
            from,
            y,
            look.open > 0.5 ? (mirrored ? -1 : 0) : 0,
          );
        }
      }
    }
    return thing.outline().floorShadow(left + 2, ground, width + 2, 3);
  };

const carved: DrawObject = (look) =>
  cupboard({
    width: 34,
    height: 48,
    contents: ["red", "gold", "steel", "clover"],
    shell: (thing, left, top) => {
      thing
        .rect(left, top + 2, 34, 46, look.body, (i, j) => (j > 42 ? 1 : i < 2 ? 5 : i > 31 ? 1 : 2))
        .rect(left - 2, top, 38, 6, look.body, (i, j) => (j === 0 ? 6 : j === 5 ? 1 : i > 28 ? 3 : 5));
      // The feet start 2 rows above the ground and end one row past it.
      thing.rect(left + 2, top + 46, 5, 3, look.body, 1).rect(left + 27, top + 46, 5, 3, look.body, 0);
    },
    leaf: (leaf, mirrored) => {
      leaf.rect(0, 0, leaf.w, leaf.h, look.body, (i) => (i === 0 ? 5 : i === leaf.w - 1 ? 1 : 3));
      // Dark upper and left edges with light lower and right edges make the two panels look
      // sunken.
      for (const y of [3, 19])
        leaf.rect(3, y, leaf.w - 6, 13, look.body, (i, j) =>
          i === 0 || j === 0 ? 1 : i === leaf.w - 7 || j === 12 ? 5 : 4,
        );
      // The handle goes to the edge where the leaves meet: the right side of the left leaf and the
      // left side of the mirrored one.
      leaf
        .stamp(5, 7, ["..5..", ".555.", "55555", ".555.", "..5.."], look.accent)
        .rect(mirrored ? 1 : leaf.w - 3, 16, 2, 4, look.accent, 5);
    },
  })(look);

const locker: DrawObject = (look) =>
  cupboard({
    width: 32,
    height: 50,
    contents: ["navy", "ember", "bone", "red"],
    shell: (thing, left, top) => {
      thing
        .rect(left, top, 32, 50, look.body, (i, j) => (j > 46 ? 0 : i < 2 ? 5 : i > 29 ? 1 : 2))
        .rect(left, top, 32, 5, look.body, (i, j) => (j === 0 ? 6 : j === 4 ? 1 : i > 24 ? 3 : 5));
    },
    leaf: (leaf, mirrored) => {
      leaf.rect(0, 0, leaf.w, leaf.h, look.body, (i) => (i === 0 ? 6 : i === leaf.w - 1 ? 1 : i > 9 ? 3 : 4));
      for (const y of [4, 7, 10]) leaf.rect(3, y, leaf.w - 6, 1, look.body, 1);
      leaf
        .rect(3, 14, 8, 4, "bone", (_, j) => (j ? 5 : 6))
        .rect(4, 16, 5, 1, "night", 2)
        .rect(mirrored ? 1 : leaf.w - 3, 21, 2, 5, "night", 2);
      // Only the right door carries the badge, so the pair is not symmetrical.
      if (mirrored) leaf.stamp(4, 25, [".55.", "5555", ".55."], look.accent);
    },
  })(look);

/** An old refrigerator, used as a cupboard. */
const fridge: DrawObject = (look) =>
  cupboard({
    width: 32,
    height: 48,
    contents: ["rust", "sand", "red", "moss"],
    shell: (thing, left, top) => {
      thing
        .rect(left, top, 32, 48, look.body, (i, j) => (j > 44 ? 1 : i < 2 ? 5 : i > 29 ? 1 : 3))
        .rect(left, top, 32, 6, look.body, (i, j) => (j === 0 ? 6 : j === 5 ? 1 : i > 24 ? 3 : 5));
      // Things standing on top reach above the cupboard's own height. Their last row overlaps the
      // roof, so no gap shows.
      thing
        .rect(left + 4, top - 4, 14, 5, "sand", (i, j) => (j === 0 ? 6 : i > 10 ? 3 : 4))
        .rect(left + 20, top - 3, 7, 4, "rust", (_, j) => (j ? 3 : 5));
    },
    leaf: (leaf, mirrored) => {
      // The remainder test scatters darker specks in a fixed pattern. Column 1 in row 8 gives 5 +
      // 24 = 29, so it is one of them.
      leaf.rect(0, 0, leaf.w, leaf.h, look.accent, (i, j) =>
        i === 0 ? 6 : i === leaf.w - 1 ? 1 : (i * 5 + j * 3) % 29 === 0 ? 2 : 3,
      );
      leaf
        .rect(0, 11, leaf.w, 2, look.body, (_, j) => (j ? 1 : 4))
        .stamp(3, 26, [".22..", "2222.", ".2222", "..22."], "rust");
      leaf.rect(mirrored ? 1 : leaf.w - 4, 16, 3, 8, "iron", (i) => [5, 4, 1][i]);
      if (!mirrored) leaf.stamp(4, 3, ["5.5.5", "55555", ".5.5."], "red");
    },
  })(look);

/** No taller than the back of a chair, so that objects behind it stay visible. */
const crewLocker: DrawObject = (look) =>
  cupboard({
    width: 38,
    height: 32,
    contents: ["ember", "steel", "cyan", "bone", "ember"],
    shell: (thing, left, top) => {
      thing
        .rect(left, top, 38, 32, look.body, (i, j) => (j > 28 ? 1 : i < 3 ? 5 : i > 34 ? 1 : 2))
        .rect(left, top, 38, 8, "panel", (i, j) => (j === 0 ? 6 : j === 7 ? 1 : i > 28 ? 3 : 4));
      // The strip changes paint as soon as the doors start to move, not when they are fully open.
      thing.rect(left + 13, top + 4, 12, 2, look.open > 0 ? "clover" : "cyan", 5);
    },
    leaf: (leaf, mirrored) => {
      leaf.rect(0, 0, leaf.w, leaf.h, look.accent, (i) =>
        i === 0 ? 6 : i === leaf.w - 1 ? 1 : i > 12 ? 3 : 4,
      );
      for (const y of [3, 5, 7]) leaf.rect(4, y, 8, 1, look.body, 1);
      leaf
        .rect(mirrored ? 2 : leaf.w - 4, 9, 2, 5, "panel", (i) => (i ? 1 : 5))
        .rect(0, leaf.h - 4, leaf.w, 2, "ember", (i) => (i % 4 < 2 ? 4 : 3));
    },
  })(look);

export const CABINET: ObjectShape = {
  fantasy: carved,
  modern: locker,
  "post-apocalyptic": fridge,
  "sci-fi": crewLocker,
};

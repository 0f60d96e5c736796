/*
 * Paints a 640 by 360 space scene into one Landscape, from back to front: sky, stars, the ringed
 * planet, two depths of towers with a shuttle between them, and last the hull in front. Whatever
 * is painted later covers what is already there, so the order of calls is the depth order.
 * Irregular details take their chance from hashUnit or scatter with fixed numbers instead of
 * Math.random.
 */
import { fromHex } from "@halvane/shared/pixels/colors";
import { Landscape } from "../../terrain/landscape";
import { hashUnit, scatter } from "../../terrain/scatter";
import { between, mix, type ViewPalette } from "./view-colors";

/** The title picture: a station above a planet with rings, seen from a walkway on its hull. */
const SIZE = { width: 640, height: 360 };
/**
 * Both world and ring measure from this center and radius, so moving or resizing the planet takes
 * the ring along.
 */
const WORLD = { x: 250, y: 250, radius: 168 };

function stars(view: Landscape, sky: string): void {
  for (const { x, y, r } of scatter(SIZE.width, SIZE.height, 11, 6, { tries: 6000 }))
    view.set(x, y, fromHex(r > 0.85 ? "#ffffff" : r > 0.5 ? "#9fb6d8" : mix(sky, "#7a94c8", 0.45)));
  for (const [x, y] of [
    [92, 44],
    [402, 30],
    [610, 92],
    [330, 64],
  ] as const) {
    for (let ray = -4; ray <= 4; ray++) {
      const tone = fromHex(Math.abs(ray) < 2 ? "#ffffff" : "#8fb0e0");
      view.set(x + ray, y, tone);
      view.set(x, y + ray, tone);
    }
  }
}

/** A planet with bands of storms, lit from the upper left and dark on the far side. */
function world(view: Landscape, bands: readonly string[], night: string): void {
  const { x: cx, y: cy, radius } = WORLD;
  for (let y = -radius; y <= radius; y++) {
    for (let x = -radius; x <= radius; x++) {
      const distance = Math.hypot(x, y) / radius;
      if (distance >= 1) continue;
      // Treats the disc as a ball: depth is how far the surface bulges toward the viewer, 1 in the
      // middle and 0 at the rim. The light is the dot product of that surface direction with
      // (-0.6, -0.5, 0.62), which points left, up and toward the viewer.
      const depth = Math.sqrt(1 - distance * distance);
      const light = (-x * 0.6 - y * 0.5) / radius + depth * 0.62;
      const drift =
        Math.sin(x / 34 + y / 9) * 3 + (hashUnit(Math.floor((x + y * 3) / 22), y >> 1, 4) - 0.5) * 5;
      // Adding 1.4 keeps the index from going negative, since the slanted height with its drift
      // stays above -1.1 radii. In the middle, without drift, 1.4 * 6.5 is 9.1, so 9 % 7 = 2 picks
      // the third of the seven storm colors.
      const band = bands[Math.floor(((y + x * 0.22 + drift) / radius + 1.4) * 6.5) % bands.length]!;
      // Light falls in steps of a seventh, with a little noise to roughen the borders. In the
      // middle 0.62 becomes 4/7, which gives the band color a share of 0.78; anything under 1/7
      // turns into plain night.
      const steps = Math.floor((light + hashUnit(x >> 2, y, 2) * 0.03) * 7) / 7;
      view.set(
        cx + x,
        cy + y,
        fromHex(
          steps < 0.02
            ? night
            : mix(night, steps > 0.85 ? mix(band, "#ffffff", 0.25) : band, Math.min(1, 0.18 + steps * 1.05)),
        ),
      );
    }
  }
}

/** The near half of the ring is in front of the planet, the far half behind it. */
function ring(view: Landscape, colors: readonly string[], near: boolean): void {
  const { x: cx, y: cy, radius } = WORLD;
  // These limits just hold the tilted ellipse: at 1.92 radii it reaches about 323 pixels sideways
  // and 89.5 up or down. A wider ring or a steeper tilt needs larger loops, or its edge is cut
  // off.
  for (let y = -90; y <= 90; y++) {
    for (let x = -330; x <= 390; x++) {
      // Shearing by x * 0.2 tilts the ring, and multiplying by 5.2 below undoes its flattening, so
      // far is a plain distance in planet radii. Points exactly on the tilt line belong to the far
      // half.
      const turned = y + x * 0.2;
      if (turned > 0 !== near) continue;
      const far = Math.hypot(x, turned * 5.2) / radius;
      if (far < 1.28 || far > 1.92 || (far > 1.55 && far < 1.6)) continue;
      const inShadow = !near && x > 20 && x < 190;
      const tone = colors[Math.floor(far * 23) % colors.length]!;
      if (hashUnit(Math.floor(far * 60), Math.floor(Math.atan2(turned * 5.2, x) * 26), 5) < 0.09) continue;
      view.set(cx + x, cy + y, fromHex(inShadow ? mix(tone, "#0a0c18", 0.6) : tone));
    }
  }
}

interface Hull {
  readonly base: string;
  readonly lit: string;
  readonly dark: string;
  readonly lamp: string;
}

function tower(
  view: Landscape,
  x: number,
  top: number,
  width: number,
  foot: number,
  { base, lit, dark, lamp }: Hull,
  seed: number,
): void {
  // The upper corners are cut off: the top row is inset by cap and each row below by one less, so
  // a tower 52 wide starts 36 wide.
  const cap = Math.min(8, width / 3);
  for (let y = top; y < foot; y++) {
    const inset = Math.max(0, cap - (y - top));
    for (let i = inset; i < width - inset; i++) {
      const joint = (y - top) % 17 === 16 || (i % 13 === 12 && (y - top) % 34 < 17);
      view.set(
        x + i,
        y,
        fromHex(
          i < inset + 2 || y === top
            ? lit
            : joint
              ? dark
              : i > width * 0.74
                ? mix(base, dark, 0.6)
                : i < width * 0.3
                  ? mix(base, lit, 0.25)
                  : base,
        ),
      );
    }
  }
  for (let y = top + 14; y < foot - 6; y += 9) {
    for (let i = 6; i < width - 6; i += 5) {
      // One number decides both whether there is a window and its color: under 0.06 warm, under
      // 0.3 the lamp color, under 0.42 a dimmed lamp, otherwise bare wall. The x in the hash lets
      // towers with the same seed differ.
      const chance = hashUnit(x + i, y, seed);
      if (chance < 0.42)
        for (let a = 0; a < 3; a++)
          view.set(
            x + i + a,
            y,
            fromHex(chance < 0.06 ? "#ffcf8a" : chance < 0.3 ? lamp : mix(lamp, base, 0.55)),
          );
    }
  }
}

const mast = (view: Landscape, x: number, top: number, foot: number, tone: string, light: string) => {
  for (let y = top; y < foot; y++) view.set(x, y, fromHex(tone));
  for (let i = -3; i <= 3; i++) view.set(x + i, top + 9, fromHex(tone));
  for (const [i, j] of [
    [0, 0],
    [1, 0],
    [0, 1],
    [1, 1],
  ] as const)
    view.set(x + i, top - 2 + j, fromHex(light));
};

/** A glass dome with plants. */
function garden(view: Landscape, x: number, foot: number, radius: number, hull: Hull): void {
  for (let y = -radius; y < 0; y++) {
    for (let i = -radius; i < radius; i++) {
      const distance = Math.hypot(i, y) / radius;
      if (distance > 1) continue;
      const leaves = y > -radius * 0.5 + Math.sin(i * 0.7) * 3 + Math.sin(i * 0.23) * 4;
      const rib = Math.abs(i) % 14 < 1 || distance > 0.94;
      view.set(
        x + i,
        foot + y,
        fromHex(
          rib
            ? hull.lit
            : leaves
              ? hashUnit(i, y, 3) < 0.3
                ? "#7fc06a"
                : "#3f7a54"
              : i + y < -radius * 0.85
                ? "#cdf4f4"
                : mix(hull.lamp, hull.dark, 0.62),
        ),
      );
    }
  }
}

function shuttle(view: Landscape, x: number, y: number, hull: Hull): void {
  for (let i = 0; i < 58; i++) {
    // Half the thickness: the nose opens from a point over 14 columns, the body stays at 8 and the
    // tail narrows to 5.
    const half = i < 14 ? i * 0.55 : i > 46 ? 5 : 8;
    for (let j = -half; j < half; j++)
      view.set(
        x + i,
        y + j,
        fromHex(j < -half + 2 ? "#f0f4f4" : j < 1 ? "#b8c6d0" : j < half - 2 ? "#7a8a9c" : hull.dark),
      );
  }
  for (let i = 0; i < 16; i++)
    for (let j = 0; j < 14 - i * 0.8; j++)
      view.set(x + 42 + i, y - 8 - j + i * 0.8, fromHex(j > 9 - i ? "#d8603f" : "#8a9aac"));
  for (let i = 8; i < 20; i++)
    for (let j = -4; j < -1; j++) view.set(x + i, y + j, fromHex(i + j < 9 ? "#ffffff" : hull.lamp));
  for (let i = 0; i < 34; i++)
    for (let j = -3; j < 3; j++)
      if (Math.abs(j) < 3.4 - i * 0.1)
        view.set(
          x + 58 + i,
          y + j,
          fromHex(i < 6 ? "#ffffff" : i < 16 ? "#a8f0ff" : mix(hull.lamp, "#203060", (i - 16) / 20)),
        );
}

function watcher(view: Landscape, x: number, foot: number, suit: string, rim: string, light: string): void {
  for (let y = 0; y < 34; y++) {
    // Rows 0 to 9 are a round head, rows up to 23 the body and the rest the legs, parted by a gap
    // from row 25. The last row is foot - 1, so foot is the ground row.
    const half = y < 10 ? Math.sqrt(Math.max(0, 1 - ((y - 5) / 5.5) ** 2)) * 5.5 : y < 24 ? 6 : 5;
    for (let i = -half; i < half; i++)
      if (!(y > 24 && Math.abs(i) < 1)) view.set(x + i, foot - 34 + y, fromHex(i < -half + 2 ? rim : suit));
  }
  for (let j = 0; j < 11; j++)
    for (let i = 0; i < 5; i++)
      view.set(x + 2 + i, foot - 23 + j, fromHex(i === 0 ? rim : mix(suit, "#000000", 0.2)));
  view.set(x + 4, foot - 21, fromHex(light));
  view.set(x + 4, foot - 20, fromHex(light));
}

function ringedWorld(view: Landscape, { sky, ink }: ViewPalette): void {
  view.sky(
    between(
      [mix(sky, ink, 0.72), mix(sky, ink, 0.4), sky, mix(sky, "#3f4f8c", 0.5), mix(sky, "#5a5a9c", 0.55)],
      9,
    ),
    SIZE.height,
  );
  stars(view, sky);
  const storm = ["#e8c49a", "#d89a78", "#b8706c", "#e0b088", "#a8607c", "#d8a88c", "#c88070"].map((color) =>
    mix(color, sky, 0.14),
  );
  const dust = ["#d8c8b0", "#a89a98", "#c8b4a0", "#8a8494"];
  // The planet is an opaque disc, so the far half has to be down before it and the near half has
  // to follow it.
  ring(view, dust, false);
  world(view, storm, mix(sky, ink, 0.5));
  ring(view, dust, true);
}

/** A lit passage around a tower. */
function collar(view: Landscape, x: number, top: number, hull: Hull): void {
  // The 80 columns fit a tower 52 wide and stick out 14 on each side; x is the tower's left edge,
  // not the collar's.
  for (let i = -14; i < 66; i++)
    for (let j = 0; j < 12; j++)
      view.set(
        x + i,
        top + j,
        fromHex(
          j === 0
            ? hull.lit
            : j === 11
              ? hull.dark
              : j > 3 && j < 7
                ? i % 6 < 4
                  ? hull.lamp
                  : hull.dark
                : hull.base,
        ),
      );
}

function towers(view: Landscape, { land, accent, frame, ink }: ViewPalette): void {
  const far: Hull = {
    base: mix(land, "#44558a", 0.5),
    lit: mix(frame, "#a8b8dc", 0.35),
    dark: mix(land, "#26305a", 0.6),
    lamp: accent,
  };
  // Tower feet at 320 and 330 lie below the walkway's lowest crest of 312, so the walkway painted
  // afterwards hides where they end.
  for (const [x, top, width] of [
    [404, 150, 30],
    [470, 108, 26],
    [612, 142, 34],
    [446, 190, 34],
  ] as const)
    tower(view, x, top, width, 320, far, 3);
  shuttle(view, 352, 112, far);
  const middle: Hull = {
    base: mix(land, "#54658c", 0.3),
    lit: mix(frame, "#dfe8ee", 0.4),
    dark: mix(land, ink, 0.5),
    lamp: accent,
  };
  tower(view, 500, 62, 52, 330, middle, 5);
  collar(view, 500, 122, middle);
  tower(view, 562, 128, 40, 330, middle, 8);
  tower(view, 424, 214, 62, 330, middle, 11);
  garden(view, 455, 215, 29, middle);
  // The mast feet equal the tops of their towers, 62 and 128, because the foot row itself is not
  // painted. If a tower moves, its mast must follow.
  mast(view, 525, 34, 62, middle.lit, "#ff7a5c");
  mast(view, 582, 104, 128, middle.lit, "#ff7a5c");
}

/** The hull in the foreground, with a rail and a guard. */
function walkway(view: Landscape, { land, accent, frame, ink }: ViewPalette): void {
  // The crest is flat at 312 between x 140 and 380 and climbs to 302 at the left edge and 286 at
  // the right. Math.max also keeps a negative base out of the power, which would give NaN.
  const crest = (x: number) =>
    Math.round(312 - Math.max(0, (x - 380) / 260) ** 1.4 * 26 + Math.max(0, (140 - x) / 140) * -10);
  for (let x = 0; x < SIZE.width; x++) {
    for (let y = crest(x); y < SIZE.height; y++) {
      // Plates are 60 wide and 14 high, and every other course is shifted by 30. Counting rows
      // from the crest bends the courses along with the hull.
      const plate = (x + (Math.floor((y - crest(x)) / 14) % 2) * 30) % 60 === 0 || (y - crest(x)) % 14 === 13;
      view.set(
        x,
        y,
        fromHex(
          y < crest(x) + 2 ? mix(frame, accent, 0.45) : plate ? mix(land, ink, 0.85) : mix(land, ink, 0.5),
        ),
      );
    }
    if (x % 44 < 2) for (let y = 1; y < 17; y++) view.set(x, crest(x) - y, fromHex(mix(land, ink, 0.3)));
    for (const rail of [9, 16])
      view.set(x, crest(x) - rail, fromHex(rail === 16 ? mix(frame, accent, 0.3) : mix(land, ink, 0.3)));
  }
  for (let x = 20; x < SIZE.width; x += 88)
    for (let i = 0; i < 12; i++)
      for (let j = 0; j < 2; j++) view.set(x + i, crest(x) + 6 + j, fromHex(accent));
  watcher(view, 366, crest(366), mix("#b8c4cc", land, 0.35), mix(frame, "#dfe8ee", 0.5), accent);
}

export function station(palette: ViewPalette): Landscape {
  const view = new Landscape(SIZE.width, SIZE.height);
  ringedWorld(view, palette);
  towers(view, palette);
  walkway(view, palette);
  return view;
}

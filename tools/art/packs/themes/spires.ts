/*
 * Paints the title picture as layers from the sky to the nearest hill, all on one landscape, where
 * later steps cover earlier ones. `spires` fixes the order: sunrise, mountains, castle rock,
 * village, then the hillside with the road. `dawnOf` and `greenOf` supply tints shared between
 * layers, so that light and meadows match. `nearHill` gives the outline of the front hill and also
 * tells the road where its shade begins.
 */
import { fromHex } from "@halvane/shared/pixels/colors";
import { Landscape, ridge, tinted } from "../../terrain/landscape";
import { grass } from "../../terrain/materials";
import { bush, tallgrass } from "../../terrain/objects/plants";
import { pine, tree } from "../../terrain/objects/trees";
import { signpost } from "../../terrain/objects/village-things";
import { hashUnit } from "../../terrain/scatter";
import { between, mix, type ViewPalette } from "./view-colors";

/** The title picture: a castle with many spires on a rock in the morning, and a road from a village in the valley. */
const SIZE = { width: 640, height: 360 };

/**
 * Both lists run from dark to bright. `spire` reads four entries of `tones` and three of `roof`,
 * so shorter lists would leave pixels without a color.
 */
interface Stone {
  readonly tones: readonly string[];
  readonly roof: readonly string[];
  readonly lamp: string;
}

function spire(
  view: Landscape,
  x: number,
  top: number,
  width: number,
  foot: number,
  roof: number,
  { tones, roof: tiles, lamp }: Stone,
): void {
  const walls = tones.map((tone) => fromHex(tone));
  const roofs = tiles.map((tone) => fromHex(tone));
  for (let y = top; y < foot; y++) {
    for (let i = 0; i < width; i++) {
      // Every ninth row is a joint, broken up by leaving out two of five columns. It darkens the
      // wall by one tone, and the darkest tone stays as it is.
      const joint = (y - top) % 9 === 0 && (i + y) % 5 < 3;
      // Light comes from the left, so the tones step down to the right, as on a round tower. At a
      // width of 15, columns 0 to 3 get tone 3, 4 to 7 tone 2, 8 to 11 tone 1 and the rest tone 0.
      const tone = i < width * 0.22 ? 3 : i < width * 0.5 ? 2 : i < width * 0.8 ? 1 : 0;
      view.set(x + i, y, walls[Math.max(0, tone - (joint ? 1 : 0))]!);
    }
  }
  // The gallery below the roof.
  for (let i = -2; i < width + 2; i++)
    for (let j = 0; j < 4; j++) view.set(x + i, top + j, walls[j === 0 ? 3 : i < width * 0.4 ? 2 : 0]!);
  for (let row = 0; row < roof; row++) {
    // The roof widens from a point to almost 4 pixels beyond the wall on either side. An exponent
    // slightly above 1 curves its sides inward.
    const half = (row / roof) ** 1.15 * (width / 2 + 4);
    for (let i = -half; i <= half; i++)
      view.set(x + width / 2 + i, top - roof + row, roofs[i < -half * 0.35 ? 2 : i < half * 0.35 ? 1 : 0]!);
  }
  for (let i = 0; i < 6; i++) view.set(x + width / 2 + i, top - roof - 6 + (i >> 1), fromHex(lamp));
  // The pole comes after the pennant and covers its first column.
  for (let j = 0; j < 8; j++) view.set(x + width / 2, top - roof - 7 + j, roofs[1]!);
  // Windows start 10 rows below the top and repeat every 24 rows, so taller towers have more of
  // them. They stop 8 rows above the foot.
  for (let y = top + 10; y < foot - 8; y += 24)
    for (let j = 0; j < 5; j++) view.set(x + width / 2 - (j % 2 ? 1 : 0), y + j, fromHex(lamp));
}

function keep(view: Landscape, x: number, foot: number, stone: Stone): void {
  // The list runs from back to front, because each tower is painted over those before it. A tower
  // added at the end stands in front of the others.
  const towers: readonly (readonly [shift: number, height: number, width: number, roof: number])[] = [
    [40, 128, 15, 44],
    [72, 110, 13, 38],
    [14, 106, 12, 38],
    [98, 92, 14, 34],
    [58, 100, 20, 44],
    [-8, 74, 14, 30],
    [26, 84, 16, 32],
    [84, 72, 18, 30],
    [116, 60, 13, 26],
  ];
  for (const [shift, height, width, roof] of towers)
    spire(view, x + shift, foot - height, width, foot, roof, stone);
  const wall = stone.tones.map((tone) => fromHex(tone));
  for (let i = -14; i < 136; i++) {
    // Merlons 5 columns wide rise 4 pixels above the gaps. Adding 20 keeps the number positive for
    // the columns left of `x`, where a negative remainder would also count as odd.
    const top = foot - 34 - (Math.floor((i + 20) / 5) % 2 ? 4 : 0);
    for (let y = top; y < foot + 6; y++)
      view.set(x + i, y, wall[y < top + 2 ? 3 : (y - top) % 8 === 0 ? 0 : i < 50 ? 2 : 1]!);
  }
  // The gate is a half circle of radius 8 on top of a straight part. It ends on row foot + 5, the
  // same as the wall.
  for (let y = 0; y < 22; y++)
    for (let i = -8; i < 8; i++)
      if (y > 7 || i * i + (y - 8) ** 2 < 64) view.set(x + 46 + i, foot - 16 + y, fromHex(stone.lamp));
}

interface Timber {
  readonly wall: string;
  readonly shade: string;
  readonly roof: string;
  readonly rim: string;
}

/** A distant house with a lit gable and one lit window. */
function house(
  view: Landscape,
  x: number,
  foot: number,
  width: number,
  { wall, shade, roof, rim }: Timber,
): void {
  // Only the width is given, and the proportions follow from it: a house 24 wide has walls 11 high
  // and a gable 10 wide.
  const height = Math.round(width * 0.45);
  const gable = Math.round(width * 0.4);
  for (let y = 0; y < height; y++)
    for (let i = 0; i < width; i++) view.set(x + i, foot - y, fromHex(i < gable ? wall : shade));
  for (let row = 0; row < gable * 0.9; row++) {
    // Half the width of the gable in this row, zero at the tip. The roof uses it as its starting
    // column, so it always meets the slope of the gable without a gap.
    const half = (row / (gable * 0.9)) * (gable / 2 + 1);
    for (let i = -half; i <= half; i++)
      view.set(x + gable / 2 + i, foot - height - gable * 0.9 + row, fromHex(wall));
    for (let i = half; i < width - gable / 2 + 1; i++)
      view.set(
        x + gable / 2 + i,
        foot - height - gable * 0.9 + row,
        fromHex(row < 2 ? rim : row % 4 === 3 ? mix(roof, "#000000", 0.25) : roof),
      );
  }
  for (let j = 0; j < 4; j++)
    for (let i = 0; i < 3; i++) view.set(x + gable / 2 - 1 + i, foot - height + 1 + j, fromHex("#ffd983"));
  const chimney = x + width - 6;
  for (let j = 0; j < 8; j++)
    for (let i = 0; i < 3; i++)
      view.set(chimney + i, foot - height - gable * 0.9 - 4 + j, fromHex(i ? shade : rim));
  // Each puff is 4 pixels higher than the last, drifts to the right and grows, from radius 2 to 4.
  // The color moves toward the wall's as the smoke thins out.
  for (let puff = 0; puff < 6; puff++)
    view.disc(
      Math.round(chimney + puff * 1.6 + (puff % 2)),
      Math.round(foot - height - gable - 8 - puff * 4),
      2 + (puff >> 1),
      mix(rim, wall, 0.55 + puff * 0.06),
    );
}

/** A road from the village that bends, and gets wider toward the viewer. */
function road(view: Landscape, dust: string, edge: string): void {
  for (let y = 272; y < 360; y++) {
    // Runs from 0 at the village to almost 1 at the lower edge of the picture, and drives both the
    // bend and the width.
    const near = (y - 272) / 88;
    // The road starts at x = 344, swings right to about 375 halfway down, and returns to about 304
    // at the bottom.
    const middle = 344 + Math.sin(near * 3.4) * 46 - near * 30;
    const half = 3 + near ** 1.5 * 30 + hashUnit(y, 3, 5) * 2;
    for (let x = -half; x < half; x++) {
      // The road crosses the sunny valley first and then the dark front hill. Comparing with the
      // outline of the hill darkens it exactly where it enters that shade.
      const inShade = y > nearHill(middle + x);
      view.set(middle + x, y, fromHex(mix(x < -half + 2 ? edge : dust, "#1a1c2c", inShade ? 0.55 : 0)));
    }
  }
}

/**
 * Top row of the front hill for a column. The power term raises the sides to about 284 at x = 0,
 * and the bell curve digs a dip around x = 336, down to about 334, which opens the view to the
 * village and the road. `x` may be a fraction, since the shift drops it for the hash.
 */
const nearHill = (x: number) =>
  Math.round(
    318 -
      Math.abs((x - 350) / 350) ** 1.6 * 34 +
      16 * Math.exp(-(((x - 336) / 60) ** 2)) +
      hashUnit(x >> 1, 2, 7) * 3,
  );

const dawnOf = ({ accent }: ViewPalette) => mix(accent, "#fff2c8", 0.55);
const greenOf = ({ land }: ViewPalette) => mix(land, "#9cc456", 0.5);

function sunrise(view: Landscape, palette: ViewPalette): void {
  const { sky, accent } = palette;
  const dawn = dawnOf(palette);
  view.sky(
    between(
      [mix(sky, "#1c2250", 0.45), sky, mix(sky, "#b9c9d6", 0.55), mix(accent, "#f3c9a0", 0.6), dawn],
      10,
    ),
    226,
  );
  // The pale halo goes first, so that the smaller sun leaves only a ring of it.
  view.disc(330, 190, 30, mix(dawn, "#ffffff", 0.2));
  view.disc(330, 190, 25, "#fffbe6");
  const cloud = [mix(sky, "#8a86a8", 0.5), mix(sky, "#e8c4b4", 0.65), "#ffe9c4"] as const;
  view.cloud(120, 96, 1.6, cloud, 3);
  view.cloud(300, 66, 1.1, cloud, 8);
  view.cloud(604, 88, 1.3, cloud, 5);
  view.cloud(214, 146, 0.7, cloud, 12);
}

function mountains(view: Landscape, palette: ViewPalette): void {
  const { sky, land, ink } = palette;
  const far = mix(sky, dawnOf(palette), 0.42);
  // The distant range leans toward the dawn color and the nearer one toward land and ink, which
  // separates the two by haze.
  view.mountains(ridge(21, 178, 92), [mix(far, sky, 0.45), mix(far, sky, 0.25), far, "#fff0d0"], 240, 4);
  view.mountains(ridge(9, 208, 46), [mix(sky, ink, 0.2), mix(sky, land, 0.3), mix(far, land, 0.3)], 250, 6);
}

/** The rock with the castle, in front of the morning sky. */
function keepOnItsRock(view: Landscape, palette: ViewPalette): void {
  const { sky, ink } = palette;
  // A plateau with steep sides: the high power keeps the top nearly flat around x = 500, at about
  // row 170, and lets it fall to 228 at 118 pixels from there.
  const rock = (x: number) =>
    Math.round(228 - Math.max(0, 1 - Math.abs((x - 500) / 118) ** 3.4) * 58 + hashUnit(x >> 2, 1, 4) * 5);
  // Outside the rock the outline is 400, below the 360 rows of the picture, so the mountains
  // behind stay visible.
  view.mountains(
    (x) => (x > 372 && x < 628 ? rock(x) : 400),
    [mix(sky, ink, 0.55), mix(sky, ink, 0.38), mix(mix(sky, dawnOf(palette), 0.3), ink, 0.15)],
    262,
    8,
  );
  const shade = mix(sky, ink, 0.42);
  // The castle wall spans x = 426 to 575 and reaches down to row 187. At those ends the rock has
  // dropped to between 182 and 187, so moving or widening the castle could leave it hanging in the
  // air.
  keep(view, 440, 182, {
    tones: [shade, mix(shade, sky, 0.45), mix(sky, "#c8b8b4", 0.35), "#f0cfa4"],
    roof: [mix("#5c2438", ink, 0.35), "#7c3246", "#c0685a"],
    lamp: "#ffd983",
  });
}

function village(view: Landscape, palette: ViewPalette): void {
  const { sky, land, ink } = palette;
  const dawn = dawnOf(palette);
  const meadow = mix(land, sky, 0.3);
  // This flat fill lies under the forest and the hills, and covers the foot of the castle rock.
  view.fill(() => 240, meadow);
  view.forest(ridge(5, 236, 18), [mix(meadow, ink, 0.35), meadow, mix(meadow, dawn, 0.35)], 3, 0.9, 7);
  view.fill(ridge(15, 250, 6), mix(land, sky, 0.2));
  view.ground(ridge(15, 254, 12), grass(1, `ground ${greenOf(palette)}`), mix(land, dawn, 0.55));

  // Mixing in the sky makes the houses look distant. The rim keeps its full color, as it catches
  // the light.
  const timber = {
    wall: mix("#d8bd94", sky, 0.3),
    shade: mix("#8c6a58", sky, 0.35),
    roof: mix("#7c3246", sky, 0.2),
    rim: "#e0936c",
  };
  for (const [x, foot, width] of [
    [262, 262, 22],
    [300, 256, 18],
    [366, 258, 20],
    [238, 270, 26],
    [284, 276, 24],
    [392, 270, 26],
    [424, 262, 18],
    [330, 268, 20],
  ] as const)
    house(view, x, foot, width, timber);
}

/** The hill in the foreground with the road. */
function hillside(view: Landscape, palette: ViewPalette): void {
  const { sky, land, accent, ink } = palette;
  const dawn = dawnOf(palette);
  const green = greenOf(palette);
  const near = between([mix(sky, ink, 0.78), mix(green, ink, 0.62), mix(green, ink, 0.2), dawn], 7);
  view.ground(nearHill, grass(4, `ground ${mix(green, ink, 0.62)}`), mix(land, accent, 0.4));
  // The road must follow the ground of the hill, which would otherwise cover its lower part.
  road(view, mix(mix(land, accent, 0.45), ink, 0.1), mix(accent, land, 0.35));
  for (const [drawing, x, foot] of [
    [tree(1), -56, 336],
    [pine(4), 66, 322],
    [pine(1), 30, 340],
    [tree(5), 566, 344],
    [pine(2), 534, 330],
    [bush(1), 110, 346],
    [bush(3), 500, 352],
    [tallgrass(2), 200, 352],
    [tallgrass(5), 446, 352],
    [tallgrass(1), 320, 356],
  ] as const) {
    view.put(tinted(drawing, near), x, foot - drawing.h);
  }
  // The signpost gets brown tones of its own, because the plants' tones would turn it green.
  const wood = between([mix(land, ink, 0.8), "#6b4a34", dawn], 7);
  view.put(tinted(signpost("wood"), wood), 396, 266);
}

export function spires(palette: ViewPalette): Landscape {
  const view = new Landscape(SIZE.width, SIZE.height);
  sunrise(view, palette);
  mountains(view, palette);
  keepOnItsRock(view, palette);
  village(view, palette);
  hillside(view, palette);
  return view;
}

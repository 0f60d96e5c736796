/*
 * Paints the battle backgrounds and offers them, with the title picture, as functions by asset id.
 * Each scene function fills a landscape from back to front: sky and distance or a wall, then the
 * ground, then objects. Later paint covers earlier paint, so the order of the calls decides what
 * is in front. Scenes share a sunny distance or a hall as their base, and the export cuts each
 * painted view to the shown height.
 */
import { cropPicture } from "../drawing/picture";
import type { PictureFamily } from "../drawing/picture-family";
import { Landscape, ridge, tinted } from "./landscape";
import {
  cobbles,
  dirt,
  flagstones,
  grass,
  masonry,
  meadow,
  panelling,
  planks,
  stoneTiles,
  water,
} from "./materials";
import * as boundaries from "./objects/boundaries";
import * as containers from "./objects/containers";
import * as fires from "./objects/fires";
import * as furniture from "./objects/furniture";
import * as cover from "./objects/ground-cover";
import { cottage, forge } from "./objects/houses";
import * as market from "./objects/market";
import { bush, flowers, tallgrass } from "./objects/plants";
import * as practice from "./objects/practice";
import { rock } from "./objects/rocks";
import * as rooms from "./objects/rooms";
import * as street from "./objects/street";
import * as tombs from "./objects/tombs";
import { deadtree, pine, tree } from "./objects/trees";
import * as village from "./objects/village";
import type { Surface } from "./surface";
import { moonOverRedSpring } from "./title-view";

/**
 * Battle backgrounds, one for each tileset. Large objects are only in the distance and at both sides, because the
 * fighters are in the center.
 */
const WIDTH = 640;
/**
 * The top of a view in VIEWS plus this height must stay within the painted height. The largest top
 * is 90, which ends at 450 of 460.
 */
const HEIGHT = 360;
/** Backgrounds are painted taller than they are shown, then cropped at the top and bottom. */
const PAINTED_HEIGHT = 460;

/**
 * The x is the left edge of the picture and may be negative, which cuts the object off at the
 * side. The foot is the y of its lower edge, counted before the crop: in the field, whose top is
 * 64, a foot of 400 ends up at 336.
 */
type Placed = readonly [picture: Surface, x: number, foot: number];

/** Draws objects on the ground, from back to front. */
function place(view: Landscape, things: readonly Placed[]): void {
  // A lower foot on the screen means nearer, so sorting by it lets near objects cover far ones,
  // whatever their order in the list. Objects with the same foot keep the order of the list. The
  // list is copied because sort changes its array.
  for (const [picture, x, foot] of [...things].sort((a, b) => a[2] - b[2])) {
    view.put(picture, x, foot - picture.h);
  }
}

const DAY_SKY = ["#4f8fc4", "#66a6d0", "#84bedb", "#a6d4e2", "#cbe6e4", "#eaf0dc"];
const DAY_CLOUD = ["#a9cfe2", "#dcecec", "#fffbee"] as const;

/**
 * Paints only what lies behind the ground: sky, clouds, a pale far range, a darker near one, and
 * the forest. The caller has to add the ground before it places objects.
 */
function sunnyCountry(): Landscape {
  const view = new Landscape(WIDTH, PAINTED_HEIGHT);
  view.sky(DAY_SKY, 170);
  view.cloud(120, 114, 1.25, DAY_CLOUD, 1);
  view.cloud(420, 96, 1, DAY_CLOUD, 4);
  view.cloud(565, 140, 0.8, DAY_CLOUD, 8);
  view.mountains(ridge(3, 100, 70), ["#7fa6c4", "#8db3cd", "#a4c6d6", "#eef4ec"], 180, 2);
  view.mountains(ridge(9, 134, 36), ["#5d8fa6", "#6c9fae", "#84b3b4"], 190, 5);
  view.forest(ridge(5, 152, 16), ["#2f6a70", "#3c7d78", "#559483"], 3);
  return view;
}

function field(): Landscape {
  const view = sunnyCountry();
  // Three bands of grass begin further down each time, and each one covers the lower part of the
  // band before. The trail and the patches have to follow them, or the bands would hide them.
  view.ground(ridge(7, 180, 8), grass(), "#97c557");
  view.ground(ridge(14, 226, 12), meadow(), "#97c557");
  view.ground(ridge(12, 340, 16), grass(), "#70ab4e");
  view.trail(420, 240, 186, 112, dirt(), "#dcbd8a");
  view.patch(96, 300, 92, 24, grass(4), "#97c557", 2);
  view.patch(520, 306, 104, 26, grass(6), "#97c557", 5);
  place(view, [
    [pine(1), 70, 204],
    [pine(3), 118, 196],
    [pine(4), 470, 202],
    [pine(2), 520, 208],
    [tree(5), -50, 226],
    [tree(1), 560, 230],
    [bush(1), 60, 222],
    [bush(2, "leaf", "ruby"), 535, 240],
    [rock(), 24, 272],
    [rock(false), 590, 282],
    [flowers(1), 20, 332],
    [flowers(2, "gold"), 560, 350],
    [tallgrass(1), 120, 358],
    [flowers(3, "violet"), 600, 322],
    [flowers(4, "bone"), 420, 352],
    [flowers(5), 470, 396],
    [tallgrass(3), 330, 390],
    [flowers(6, "gold"), 40, 400],
    [tallgrass(4), 560, 420],
    [cover.flowerBed(), 470, 316],
  ]);
  return view;
}

/**
 * Objects are placed in two steps around the dirt and the front grass. The buildings and
 * everything near them have feet at 240 or above, and the dirt begins around 246. The barrel and
 * the rock, with feet at 276 and 280, stand on the dirt, so they would be painted over if they
 * came in the first step.
 */
function villageGreen(): Landscape {
  const view = sunnyCountry();
  view.ground(ridge(7, 178, 6), grass(), "#97c557");
  place(view, [
    [tree(2), 150, 204],
    [tree(5), 370, 202],
    [cottage(), 8, 236],
    [forge(), 470, 238],
    [street.well(), 232, 224],
    [boundaries.fenceRun(), 170, 214],
    [boundaries.fenceRun(), 330, 212],
    [street.lamp(), 430, 240],
    [flowers(1), 180, 240],
    [bush(3), 440, 232],
  ]);
  view.ground(ridge(31, 246, 7), dirt(), "#dcbd8a");
  view.ground(ridge(12, 346, 10), grass(), "#97c557");
  place(view, [
    [containers.barrel(), 10, 276],
    [rock(false), 598, 280],
  ]);
  return view;
}

/** A wall with a floor in front. */
function hall(wall: Surface, floor: Surface, foot: number, edge: string): Landscape {
  // The wall starts at row 0 and fills the view, then the floor is painted over it from the foot
  // downwards. Objects with a foot above that line hang on the wall, and those below it stand on
  // the floor.
  const view = new Landscape(WIDTH, PAINTED_HEIGHT);
  view.ground(() => 0, wall, edge);
  view.ground(() => foot, floor, edge);
  return view;
}

function livingRoom(): Landscape {
  const view = hall(panelling(), planks(), 160, "#cfa872");
  place(view, [
    [fires.hearth(2), 272, 168],
    [furniture.shelf(64, 1), 110, 172],
    [furniture.shelf(64, 7), 176, 172],
    [furniture.shelf(64, 3), 420, 172],
    [furniture.bed(), 20, 226],
    [rooms.medicineCabinet(), 520, 176],
    [furniture.pot(), 390, 178],
    [furniture.pot(), 246, 178],
    [street.banner("blue"), 226, 122],
    [street.banner("blue"), 388, 122],
    [furniture.stand(), 84, 214],
    [containers.barrel(), 596, 230],
  ]);
  // The rug is put by its top edge, unlike the objects in the list, which are placed by their
  // foot. It comes after them, so it would cover any object it overlaps.
  view.put(rooms.redRug(), 240, 220);
  // The light comes last, when all the furniture and the rug are in the view.
  view.candlelight([
    [320, 140, 330, 0.9],
    [96, 176, 160, 0.5],
    [320, 290, 420, 0.65],
  ]);
  return view;
}

function deepWood(): Landscape {
  const view = new Landscape(WIDTH, PAINTED_HEIGHT);
  view.sky(["#173f47", "#1f5550", "#2d6f5c", "#479069", "#7cb878", "#bfdc8f"], 190);
  // Two rows of tinted trees stand behind the ground. The second is darker and 28 pixels lower,
  // and is painted over the first, so it seems nearer.
  for (const [seed, colors, shift] of [
    [2, ["#1c4c4c", "#235a52", "#2c6a58", "#367a60", "#438a68", "#559b70", "#6fae78"], 34],
    [4, ["#143c42", "#194a48", "#20594e", "#296a55", "#347b5b", "#468d62", "#62a36a"], 62],
  ] as const) {
    for (let column = 0; column < 8; column++) {
      const drawing = tinted(tree(column + seed), colors);
      // Trees are 92 pixels apart, moved by up to 30 pixels sideways and 22 down, so that the rows
      // look irregular. The shifts come from column and seed, not from chance, so each run gives
      // the same picture. With seed 2, column 0 lands at -38, 34 and column 1 at 60, 41.
      view.put(drawing, column * 92 - 60 + ((column * 37 + seed * 11) % 31), shift + ((column * 53) % 23));
    }
  }
  view.ground(ridge(7, 188, 9), grass(1, "woodland"), "#7baf59");
  view.trail(300, 372, 192, 118, dirt(3, "ground #7f8152"), "#a9a868");
  // Sunlight through the leaves.
  for (const [x, y, rx, ry] of [
    [150, 262, 76, 17],
    [474, 254, 70, 15],
    [90, 372, 96, 22],
    [548, 364, 90, 22],
  ] as const) {
    // The x also serves as the number for the grass and the patch, which gives each spot of light
    // a different one.
    view.patch(x, y, rx, ry, grass(x, "turf"), "#97c557", x);
  }
  place(view, [
    [tree(1), -56, 236],
    [tree(4), 566, 240],
    [pine(2), 78, 214],
    [pine(5), 500, 214],
    [bush(4), 60, 246],
    [bush(2, "leaf", "ruby"), 548, 250],
    [rock(), 30, 300],
    [tallgrass(2), 110, 330],
    [tallgrass(5), 540, 340],
    [flowers(6, "violet"), 590, 310],
    [cover.ferns(), -18, 402],
    [cover.ferns(), 520, 424],
    [cover.fallenLog(), 476, 318],
    [flowers(2, "bone"), 158, 392],
    [tallgrass(4), 430, 404],
  ]);
  return view;
}

function moonlitGraves(): Landscape {
  const view = new Landscape(WIDTH, PAINTED_HEIGHT);
  view.sky(["#1b1f42", "#272a55", "#363a68", "#4b5079", "#67708b", "#8d9a9f"], 186);
  // Two discs share one center. The brighter one is 3 pixels smaller in radius and painted second,
  // which leaves a dull rim around the moon. The clouds follow, so that they can pass in front of
  // it.
  view.disc(462, 112, 27, "#c9d3c4");
  view.disc(462, 112, 24, "#f0f1dc");
  view.cloud(408, 136, 1.2, ["#3d4370", "#5b638a", "#9aa6ac"], 3);
  view.cloud(120, 112, 1.4, ["#2f335f", "#464c78", "#6c7592"], 6);
  view.mountains(ridge(21, 148, 48), ["#39406a", "#444c75", "#59628a"], 200, 3);
  view.forest(ridge(5, 164, 12), ["#232a4c", "#2c3557", "#3f4b6c"], 7);
  view.ground(ridge(7, 186, 8), grass(1, "moor"), "#84a571");
  view.trail(318, 300, 200, 140, flagstones("slab", 7, 2), "#8f99a4");
  view.patch(130, 320, 104, 22, grass(3, "heath"), "#84a571", 3);
  view.patch(520, 352, 112, 24, grass(5, "heath"), "#84a571", 6);
  // The rows of graves beside the gate have feet between 200 and 208, so they are sorted behind
  // the larger objects further down, which keep mostly to the sides.
  place(view, [
    [deadtree(3), 4, 232],
    [deadtree(8), 540, 236],
    [rooms.column(), 118, 214],
    [rooms.column(), 462, 214],
    [tombs.grave(), 196, 206],
    [tombs.grave("cross"), 246, 200],
    [tombs.grave(), 366, 202],
    [tombs.grave("cross"), 418, 208],
    [boundaries.ironGate(), 256, 206],
    [tombs.grave("cross"), 84, 262],
    [tombs.tomb(), 566, 292],
    [boundaries.brokenWall(), 0, 306],
    [tombs.grave("cross"), 496, 300],
    [tombs.grave(), 440, 326],
    [tombs.grave(), 142, 352],
    [tallgrass(2), 60, 384],
    [tallgrass(5), 556, 402],
  ]);
  return view;
}

function fallenTown(): Landscape {
  const view = new Landscape(WIDTH, PAINTED_HEIGHT);
  view.sky(["#5b5573", "#7a6a7c", "#a08382", "#c5a088", "#e2c096", "#f2dcae"], 176);
  view.cloud(150, 122, 1.5, ["#7c6c7e", "#a3898a", "#d3b095"], 2);
  view.cloud(500, 106, 1.2, ["#7c6c7e", "#a3898a", "#d3b095"], 5);
  view.mountains(ridge(9, 138, 44), ["#84738a", "#95838f", "#b49c98"], 190, 5);
  view.ground(ridge(7, 178, 7), dirt(3, "ash"), "#aca59c");
  view.trail(306, 330, 190, 220, cobbles("slab", 3), "#8f99a4");
  view.patch(120, 332, 100, 22, dirt(5, "clay"), "#bd9a7c", 4);
  view.patch(548, 320, 96, 20, dirt(2, "clay"), "#bd9a7c", 8);
  // The puddle reaches from 322 to 470 across and from 359 to 385 down. It is painted after the
  // ground and the trail, which would otherwise cover it.
  view.patch(396, 372, 74, 13, water(0, 5, "panel"), "#c9dcd9", 3);
  place(view, [
    [boundaries.stoneArch(), 258, 204],
    [boundaries.brokenWall(), 40, 200],
    [boundaries.brokenWall(), 150, 196],
    [boundaries.brokenWall(), 420, 198],
    [rooms.column(), 388, 210],
    [rooms.column(), 204, 212],
    [deadtree(5), 556, 230],
    [boundaries.barricade(), 10, 254],
    [village.cratePile(), 576, 274],
    [rock(), 120, 244],
    [rock(), 500, 246],
    [cover.rockPile(), 20, 358],
    [cover.rockPile(), 500, 372],
    [tallgrass(3), 186, 330],
    [tallgrass(1), 470, 330],
    [rock(false), 214, 392],
  ]);
  return view;
}

function catacomb(): Landscape {
  const view = hall(masonry("slab"), stoneTiles("slab"), 168, "#8f99a4");
  // The wide gap between the second and third column leaves room for the shrine at 272. The shrine
  // has its foot at 184, so it is painted just before the columns at 186, and the braziers at 190
  // follow.
  const columns = [60, 190, 386, 516];
  place(view, [
    ...columns.map((x): Placed => [rooms.column(), x, 186]),
    [village.shrine(), 272, 184],
    [village.brazier(1), 150, 190],
    [village.brazier(3), 458, 190],
    [street.banner("violet"), 136, 124],
    [street.banner("violet"), 472, 124],
    [tombs.tomb(), 6, 246],
    [tombs.tomb(), 570, 248],
  ]);
  // The first two lights belong to the braziers, 16 pixels to the right of their left edges at 150
  // and 458. Move them together.
  view.candlelight([
    [166, 152, 190, 0.9],
    [474, 152, 190, 0.9],
    [320, 150, 130, 0.6],
    [320, 290, 330, 0.5],
  ]);
  return view;
}

function arena(): Landscape {
  const view = hall(masonry("clay"), dirt(3, "sand"), 172, "#f2e5c6");
  // The sky is painted over the upper part of the finished hall, so the wall has to be painted
  // again below it, and then the floor, which the new wall covers.
  view.sky(["#35407c", "#5b4f8c", "#8f6594", "#c98490", "#f0ae8a", "#fbd49a"], 84);
  // The upper edge of the wall repeats every 40 pixels: 24 at row 72, then 16 at row 82. This
  // makes battlements against the sky.
  view.ground((x) => (x % 40 < 24 ? 72 : 82), masonry("clay"), "#dcc2a0");
  view.ground(() => 172, dirt(3, "sand"), "#f2e5c6");
  place(view, [
    ...[40, 168, 408, 536].map((x): Placed => [rooms.column(), x, 190]),
    [boundaries.ironGate(), 256, 178],
    [street.banner("red"), 128, 152],
    [street.banner("blue"), 232, 148],
    [street.banner("blue"), 376, 148],
    [street.banner("red"), 480, 152],
    [village.brazier(), 6, 226],
    [village.brazier(2), 602, 226],
    [practice.weaponRack(), 576, 286],
  ]);
  return view;
}

function meetingSquare(): Landscape {
  const view = sunnyCountry();
  view.ground(ridge(7, 178, 5), grass(), "#97c557");
  place(view, [
    [tree(1), 120, 200],
    [tree(3), 390, 200],
    [cottage(), -30, 234],
    [forge(), 506, 236],
    [village.memorialWall(), 272, 224],
    [village.noticeBoard(), 150, 232],
    [market.rationsStall(), 404, 236],
    [village.bannerOnPole(), 228, 234],
    [village.bannerOnPole(2), 364, 234],
  ]);
  // The pavement begins at 240, just below the lowest foot of the buildings, 236. Crates and lamp
  // stand on it and are therefore placed afterwards.
  view.ground(() => 240, flagstones("pave", 7, 2), "#c5c8c8");
  place(view, [
    [village.cratePile(), 6, 300],
    [street.lamp(), 600, 296],
  ]);
  return view;
}

/** The paint function of each background, and the top of its visible part. */
const VIEWS: Record<string, readonly [paint: () => Landscape, top: number]> = {
  outdoor: [field, 64],
  village: [villageGreen, 90],
  interior: [livingRoom, 60],
  forest: [deepWood, 66],
  graveyard: [moonlitGraves, 74],
  ruins: [fallenTown, 68],
  dungeon: [catacomb, 56],
  "battle-arena": [arena, 56],
  "solidarity-props": [meetingSquare, 90],
};

/**
 * Each entry is a function, so a background is painted only when its entry is called, and again
 * with each call. The words of VIEWS become part of the asset ids, so renaming one changes the id.
 * The title picture is returned as it is, without the crop.
 */
export const BACKGROUNDS: PictureFamily = {
  "asset-title-background": () => moonOverRedSpring().image,
  ...Object.fromEntries(
    Object.entries(VIEWS).map(([word, [paint, top]]) => [
      `asset-background-${word}`,
      () => cropPicture(paint().image, 0, top, WIDTH, HEIGHT),
    ]),
  ),
};

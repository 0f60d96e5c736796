import type { ImageBuffer } from "@halvane/shared/library/pictures/image-buffer";
import type { RampName } from "../../drawing/palette";
import { Card, type LockOptions, MATT } from "./card";
import { drawEye } from "./features";
import { blob, oval, type Place } from "./shapes";

export type Curve = readonly [Place, Place, Place];

/** What a sitter's hair is painted with: locks in front of the face, and darker ones behind it. */
export interface Brush {
  readonly card: Card;
  readonly hair: RampName;
  readonly front: (curve: Curve, width: number, options?: LockOptions) => void;
  readonly back: (curve: Curve, width: number, options?: LockOptions) => void;
}

export interface Sitter {
  readonly skin?: RampName;
  readonly hair: RampName;
  readonly brows?: RampName;
  readonly eyes: RampName;
  readonly hasLashes?: boolean;
  /** 1 for large young eyes; less for grown and old faces. */
  readonly eyeSize?: number;
  /** Moves the jaw out, in pixels. */
  readonly jaw?: number;
  readonly isOld?: boolean;
  readonly behind: (brush: Brush) => void;
  readonly clothes: (card: Card) => void;
  readonly collar?: (card: Card) => void;
  readonly front: (brush: Brush) => void;
  /** What lies over everything: hats and beards. */
  readonly over?: (brush: Brush) => void;
}

function drawFace(card: Card, skin: RampName, jaw: number): void {
  card.shape(
    blob([
      [55 - jaw, 78],
      [54 - jaw, 104],
      [73 + jaw, 104],
      [74 + jaw, 76],
    ]),
    skin,
    {
      tag: "neck",
      shade: (x, y) => (y < 95 + (x - 54) * 0.3 ? 2 : 3),
    },
  );
  card.shape(oval(88, 64, 5, 7.5, 0.2), skin, {
    tag: "skin",
    shade: (x, y) => (x > 87 && y > 60 && x < 90 ? 2 : 3),
  });
  const outline: Place[] = [
    [38, 40],
    [36, 54],
    [37.5 - jaw * 0.4, 67],
    [43 - jaw, 78],
    [51 - jaw, 85.5 + jaw * 0.2],
    [57, 88 + jaw * 0.4],
    [64 + jaw * 0.6, 86.5 + jaw * 0.3],
    [76 + jaw, 79],
    [84 + jaw * 0.4, 69],
    [87, 54],
    [86, 38],
    [62, 22],
  ];
  card.shape(blob(outline), skin, {
    tag: "skin",
    shade: (x, y) => {
      if (x + (y - 60) * 0.55 > 85 + jaw || (y > 80 && x > 60 + (88 - y) * 1.6 + jaw)) return 2;
      return x < 43 && y > 56 && y < 72 ? 4 : 3;
    },
  });
}

function drawFeatures(card: Card, sitter: Sitter, skin: RampName): void {
  const { eyes: ramp, hasLashes = false, eyeSize = 1, isOld = false } = sitter;
  const eye = { y: 64, ramp, hasLashes, skin };
  // The face looks a little to the left, so the far eye is narrower: no passport photo.
  drawEye(card, { ...eye, x: 46.5, width: 5.4 * (0.5 + eyeSize / 2), height: 7 * eyeSize, side: -1 });
  drawEye(card, { ...eye, x: 69, width: 6.6 * (0.5 + eyeSize / 2), height: 7.2 * eyeSize, side: 1 });
  for (const x of [42, 44, 73, 75, 77])
    card.line(
      [
        [x, 74],
        [x - 1, 75],
      ],
      skin === "umber" ? "chestnut" : "rose",
      3,
    );
  card
    .line(
      [
        [54, 72],
        [53, 74],
      ],
      skin,
      2,
    )
    .line(
      [
        [54, 75],
        [55, 75],
      ],
      skin,
      1,
    );
  const lips = hasLashes ? "rose" : skin;
  card.line(
    [
      [51, 79],
      [53, 80],
      [58, 80],
      [61, 78],
    ],
    lips,
    hasLashes ? 1 : 0,
  );
  card.line(
    [
      [54, 82],
      [57, 82],
    ],
    lips,
    hasLashes ? 3 : 2,
  );
  if (!isOld) return;
  card
    .line(
      [
        [41, 72],
        [46, 73],
      ],
      skin,
      2,
    )
    .line(
      [
        [65, 73],
        [72, 72],
      ],
      skin,
      2,
    );
  card
    .line(
      [
        [47, 76],
        [48, 80],
      ],
      skin,
      2,
    )
    .line(
      [
        [65, 76],
        [64, 80],
      ],
      skin,
      2,
    );
  card
    .line(
      [
        [77, 62],
        [80, 60],
      ],
      skin,
      2,
    )
    .line(
      [
        [77, 65],
        [80, 66],
      ],
      skin,
      2,
    );
}

/** Hair behind, clothes, face, collar, hair in front and its shadow, brows, hat: in this order. */
export function drawPortrait(sitter: Sitter): ImageBuffer {
  const card = new Card();
  const { skin = "skin", hair, brows = hair, hasLashes } = sitter;
  const brush: Brush = {
    card,
    hair,
    front: (curve, width, options) => card.lock(curve, width, hair, { root: 0.9, belly: 0.3, ...options }),
    back: (curve, width, options) =>
      card.lock(curve, width, hair, { ...MATT, root: 0.9, belly: 0.15, dark: 0.5, tag: "back", ...options }),
  };
  sitter.behind(brush);
  sitter.clothes(card);
  drawFace(card, skin, sitter.jaw ?? 0);
  drawFeatures(card, sitter, skin);
  sitter.collar?.(card);
  card.drop(["scarf"], ["body"], 1, 4);
  sitter.front(brush);
  card.drop(["hair"], ["skin"], 1, 4);
  const tone = hasLashes ? 1 : 0;
  const thickness = hasLashes ? 1 : 2;
  // Brows lie over the fringe.
  card.line(
    [
      [41, 54],
      [45, 52],
      [50, 53],
    ],
    brows,
    tone,
    thickness,
  );
  card.line(
    [
      [63, 53],
      [69, 51],
      [75, 54],
    ],
    brows,
    tone,
    thickness,
  );
  sitter.over?.(brush);
  card.drop(["hat"], ["skin", "hair"], 1, 5);
  return card.image();
}

/** Shoulders and chest; a positive `slim` draws them in. */
export function drawShoulders(card: Card, sleeve: RampName, top: RampName, slim = 0): void {
  const arms: Place[] = [
    [14 + slim, 134],
    [18 + slim, 116],
    [34 + slim, 104],
    [52, 98],
    [78, 98],
    [96 - slim, 104],
    [112 - slim, 116],
    [117 - slim, 134],
  ];
  card.shape(blob(arms), sleeve, {
    tag: "body",
    shade: (x, y) => (x > 94 ? 2 : x - 14 - slim < (y - 104) * 0.3 + 8 ? 4 : 3),
  });
  const chest: Place[] = [
    [30 + slim, 134],
    [32 + slim, 113],
    [44, 100],
    [84, 100],
    [97 - slim, 113],
    [98 - slim, 134],
  ];
  card.shape(blob(chest), top, {
    tag: "body",
    shade: (x, y) => (x > 90 - (y - 106) * 0.5 ? 2 : x < 44 - (y - 114) * 0.5 ? 4 : 3),
  });
}

import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import type { RampName } from "../../drawing/palette";
import { BEARDS, type BeardName, drawBeard } from "./beards";
import { BROW_SHAPES, type BrowShapeName, drawBrows } from "./brows";
import { Card, type Posture } from "./card";
import { drawEyes, EYE_SHAPES, type EyeShapeName } from "./eyes";
import { drawHairBehind, drawHairInFront, HAIR_STYLES, type HairStyleName } from "./hair";
import { drawHead, drawNeck, HEAD_SHAPES, type HeadShapeName } from "./head";
import { MARKS, type MarkName } from "./marks";
import { drawMouth, type MouthName } from "./mouths";
import { drawNose, type NoseName } from "./noses";
import type { Shape } from "./shapes";

/** Draws a piece of clothing, a hat, glasses or anything else that is worn. */
export type Worn = (card: Card) => void;

/** Describes a portrait. Each word is the name of a drawing in this folder, and all can be combined. */
export interface Sitter {
  readonly skin: RampName;
  readonly head: HeadShapeName;
  readonly hair: HairStyleName;
  readonly hairColor: RampName;
  readonly eyes: EyeShapeName;
  readonly eyeColor: RampName;
  readonly brows: BrowShapeName;
  readonly nose: NoseName;
  readonly mouth: MouthName;
  /** The color of painted lips. */
  readonly lips?: RampName;
  readonly hasLashes?: boolean;
  readonly beard?: BeardName;
  /** The beard's color, if it isn't the hair's. */
  readonly beardColor?: RampName;
  readonly marks?: readonly MarkName[];
  readonly isOld?: boolean;
  /** Replaces eyes, nose, mouth and brows. */
  readonly mask?: Worn;
  /** Parts behind the head that move with it, such as the back of a hood. */
  readonly behind?: readonly Worn[];
  /** Half the width of the neck. */
  readonly neck?: number;
  readonly posture?: Partial<Posture>;
  readonly clothes: readonly Worn[];
  /** Parts in front of the neck: collars, scarves, armor. */
  readonly collar?: readonly Worn[];
  /** Leaves out the hair on top, which would show through a hat. */
  readonly wearsHat?: boolean;
  /** Parts that move with the head. */
  readonly headwear?: readonly Worn[];
}

/** Draws a portrait from back to front: back hair, clothes, face, collar, front hair and its shadow, brows, hat. */
export function drawPortrait(sitter: Sitter): ImageBuffer {
  const card = new Card();
  const { skin, hairColor, lips, hasLashes = false, isOld = false, marks = [], headwear = [] } = sitter;
  const posture: Posture = { x: 0, y: 0, tilt: 0, ...sitter.posture };
  const head = HEAD_SHAPES[sitter.head];
  const hair = HAIR_STYLES[sitter.hair];
  const wear = (things: readonly Worn[]) => {
    for (const thing of things) thing(card);
  };

  const isHairSeen: Shape = (_x, y) => !sitter.wearsHat || y > 34;

  card.hold(posture, () => wear(sitter.behind ?? []));
  card.hold(posture, () => drawHairBehind(card, hair, hairColor), isHairSeen);
  wear(sitter.clothes);
  card.hold({ ...posture, tilt: posture.tilt / 2 }, () => drawNeck(card, skin, sitter.neck ?? 10));
  card.hold(posture, () => {
    drawHead(card, head, skin, isOld, !sitter.mask);
    for (const mark of marks) MARKS[mark](card, skin);
    if (sitter.mask) return sitter.mask(card);
    drawEyes(card, EYE_SHAPES[sitter.eyes], { iris: sitter.eyeColor, skin, hasLashes });
    drawMouth(card, sitter.mouth, 79 + Math.round(head.length * 0.3), skin, lips);
  });
  wear(sitter.collar ?? []);
  card.drop(["scarf"], ["body"], 1, 4);
  card.hold(posture, () => {
    if (sitter.beard) drawBeard(card, BEARDS[sitter.beard], sitter.beardColor ?? hairColor);
    if (!sitter.mask) drawNose(card, sitter.nose, skin);
  });
  card.hold(posture, () => drawHairInFront(card, hair, hairColor), isHairSeen);
  card.hold(posture, () => {
    card.drop(["hair"], ["skin"], 1, 4);
    if (!sitter.mask) drawBrows(card, BROW_SHAPES[sitter.brows], hairColor, isOld ? 2 : 0);
    wear(headwear);
  });
  card.drop(["hat"], ["skin", "hair"], 1, 5);
  return card.image();
}

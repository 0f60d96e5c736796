import type { AnimationBox, AttachmentPoint } from "../../../model/animations";
import type { VisualDirection } from "../../../model/directions";
import type { HandPlaces } from "./cast-hands";

/** Size of a body in pixels, measured from the feet. */
export interface BodyMeasure {
  readonly scale: number;
  /** Height and width of the area that can be hit. */
  readonly height: number;
  readonly width: number;
  /** Height including hair, helmets and horns. */
  readonly crown: number;
}

const PERSON: BodyMeasure = { scale: 1, height: 33, width: 24, crown: 49 };
const MEASURES: Readonly<Record<string, BodyMeasure>> = {
  grave_warden: { scale: 1.85, height: 36, width: 26, crown: 48 },
  crawler: { scale: 1, height: 20, width: 28, crown: 21 },
  runner: { scale: 1, height: 24, width: 28, crown: 31 },
};
export const bodyMeasure = (key: string): BodyMeasure => MEASURES[key] ?? PERSON;

const point = (id: string, x: number, y: number, scale: number): AttachmentPoint => ({
  id,
  x: Math.round(x * scale),
  y: Math.round(y * scale),
});

/** Attachment points of a body. The hands' positions come from the sheet. */
export function castAttachments(body: BodyMeasure, hands: HandPlaces): AttachmentPoint[] {
  const { scale, height, crown } = body;
  const tall = height / PERSON.height;
  return [
    { id: "main-hand", x: hands.main[0], y: hands.main[1] },
    { id: "off-hand", x: hands.off[0], y: hands.off[1] },
    point("head", 0, -34 * tall, scale),
    point("head-top", 0, -crown, scale),
    point("chest", 0, -22 * tall, scale),
    point("feet", 0, 0, scale),
    point("shadow", 0, -2, 1),
  ];
}

export const rectangleBox = (
  id: string,
  kind: AnimationBox["kind"],
  [x, y, width, height]: readonly [number, number, number, number],
  damageMultiplier = 1,
): AnimationBox => ({ id, kind, shape: { shape: "rectangle", x, y, width, height }, damageMultiplier });

/** Rounds to three decimals, because authors see these numbers: "22.2", not "22.200000000000003". */
const scaled = (value: number, scale: number) => Math.round(value * scale * 1000) / 1000;

export function castBodyBoxes({ scale, height, width }: BodyMeasure): AnimationBox[] {
  const sized = (value: number) => scaled(value, scale);
  return [
    rectangleBox("body", "body", [sized(-0.5), sized(-6), sized(width - 7), sized(12)]),
    rectangleBox("hurt", "hurt", [0, sized(-2 - height / 2), sized(width), sized(height)]),
  ];
}

/**
 * Hit box of an average character's attack, by direction. The reach from the attacker's feet to the target's is the
 * same in all directions.
 */
const CONTACT: Readonly<Record<VisualDirection, readonly [number, number, number, number]>> = {
  south: [0, -6, 30, 26],
  southwest: [-15, -13, 20, 18],
  west: [-19, -17, 24, 20],
  northwest: [-15, -26, 20, 18],
  north: [0, -34, 30, 18],
  northeast: [15, -26, 20, 18],
  east: [19, -17, 24, 20],
  southeast: [15, -13, 20, 18],
};

export function contactBox(
  direction: VisualDirection,
  { scale }: BodyMeasure,
  damageMultiplier: number,
): AnimationBox {
  const [x, y, width, height] = CONTACT[direction].map((value) => scaled(value, scale)) as [
    number,
    number,
    number,
    number,
  ];
  return rectangleBox("primary-attack", "attack", [x, y, width, height], damageMultiplier);
}

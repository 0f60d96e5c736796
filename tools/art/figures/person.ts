import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { boot } from "./boot";
import { faceStamps } from "./faces";
import type { DressLimb, Figure, Limb, Look, PutPart } from "./figure";
import { fallenHeading, type Heading, headingFrame, rollingHeading } from "./heading";
import { ACTIONS } from "./poses/actions";
import type { Action, Pose } from "./poses/pose";
import type { Part, View } from "./render/part";
import { renderParts } from "./render/render";
import { snapToPixels, tipBack } from "./solid/camera";
import { ball, rod } from "./solid/solids";
import {
  add,
  childFrame,
  directionIn,
  dot,
  type Frame,
  lengthOf,
  mix,
  normalize,
  placeIn,
  scale,
  subtract,
  type Vector,
  WORLD,
} from "./solid/vectors";
import { drawHair } from "./wardrobe/hair";
import { drawHeldThing, drawMagic, ghostParts } from "./wardrobe/light";

/**
 * Finds the elbow or knee of a limb (two-bone IK). The joint bends toward `pole`, and both bones keep their length.
 */
function jointBetween(from: Vector, to: Vector, bone: number, pole: Vector): Vector {
  const line = subtract(to, from);
  const distance = Math.min(lengthOf(line), bone * 1.98);
  const along = normalize(line);
  const out = normalize(subtract(pole, scale(along, dot(pole, along))));
  return add(mix(from, to, 0.5), scale(out, Math.sqrt(Math.max(0, bone * bone - (distance * distance) / 4))));
}

interface Skeleton {
  readonly root: Frame;
  readonly pelvis: Frame;
  readonly torso: Frame;
  readonly head: Frame;
  /** Whether the body is falling or rolling, and not standing on the ground. */
  readonly isLoose: boolean;
}

/** Center of a curled-up body. */
const ROLL_CENTER: Vector = [0, 13, 6];

/** The head's position during a roll, with the chin on the knees. */
const TUCKED_HEAD: Vector = [0, 14, 9];

/** Aligns the head and torso with whole pixels, except while falling or rolling. */
function buildSkeleton(look: Look, stance: Pose, heading: Heading): Skeleton {
  const fallen = stance.fall / 90;
  const facing = stance.fall ? fallenHeading(heading) : stance.roll ? rollingHeading(heading) : heading;
  let root = childFrame(headingFrame(facing, [0, 0, -(look.setBack ?? 0)]), [
    stance.aside,
    0,
    stance.forward,
  ]);
  if (stance.fall && facing % 4)
    root = childFrame(root, [0, 5 * fallen, look.lying * fallen], { x: -stance.fall });
  else if (stance.fall) root = childFrame(root, [look.lying * fallen, 7 * fallen, 0], { z: stance.fall });
  if (stance.roll) {
    const [, height, ahead] = ROLL_CENTER;
    root = childFrame(childFrame(root, ROLL_CENTER, { x: stance.roll }), [0, -height, -ahead]);
  }
  const isLoose = stance.fall > 0 || stance.roll > 0;
  const pixel = 1 / look.zoom;
  const settle = (frame: Frame) => (isLoose ? frame : snapToPixels(frame, pixel));
  const hip: Vector = [0, 12 + look.tall * 0.5 + stance.bob, 0];
  const nearLeft = root.x[2];
  const [openRight, openLeft] = stance.opening;
  const opening = nearLeft < 0 ? openRight * nearLeft : openLeft * nearLeft;
  const twist = stance.twist + (heading === 4 ? stance.aiming : 0) + opening;
  const torso = settle(childFrame(root, hip, { x: stance.lean, y: twist, z: stance.bank }));
  const pelvis = settle(childFrame(root, hip, { y: twist * 0.3 }));
  // The head keeps the direction of the body, even if the shoulders turn.
  const neck = placeIn(torso, [0, 15.4 + look.tall * 0.5, 0.3]);
  const upright: Frame = {
    ...root,
    origin: stance.roll ? placeIn(root, TUCKED_HEAD) : add(neck, scale(root.y, 9)),
  };
  const head = childFrame(upright, [0, 0, 0], { x: stance.nod, z: stance.tip });
  return { root, pelvis, torso, isLoose, head: isLoose ? head : snapToPixels(tipBack(head, 12), pixel) };
}

/**
 * Returns how far a foot is lowered in the picture. The near foot is lowered because the ground is drawn from a
 * steeper angle than the figures, and the far foot because clothes would hide it.
 */
const dropOf = (towardPlayer: number) => Math.max(towardPlayer * 0.12, towardPlayer * -0.3);

function drawLeg(
  put: PutPart,
  look: Look,
  { root, pelvis, isLoose }: Skeleton,
  side: 1 | -1,
  foot: Vector,
  toe: number,
): void {
  const id = side > 0 ? "left-leg" : "right-leg";
  const hip = placeIn(pelvis, [side * 2.9, 0.5, 0]);
  // Feet are raised less under a robe, or boots would poke through the cloth.
  const lift = look.hasLegs ? foot[1] : foot[1] * 0.3;
  const step = placeIn(root, [foot[0] * look.wide, lift + 2.3, foot[2] * look.stride]);
  const ankle = isLoose ? step : add(step, [0, -dropOf(step[2] - root.origin[2]), 0]);
  const knee = jointBetween(hip, ankle, 5.4, directionIn(root, [0, 0, 1]));
  const boot = childFrame({ ...root, origin: ankle }, [0, 0, 0], { x: toe, y: side * 10 });
  const leg: Limb = { id, side, start: hip, joint: knee, end: ankle, tip: boot };
  (look.dressLeg ?? plainLeg)(leg, put, look);
}

const plainLeg: DressLimb = ({ id, start, joint, end, tip }, put, look) => {
  if (look.hasLegs)
    put(id, WORLD, look.legs, [rod(start, joint, 2.9, 2.6), rod(joint, end, 2.6, 2.2)], {
      group: id,
      blend: 1,
    });
  put(`${id}-boot`, tip, look.boots, boot(3.4), { group: id, blend: 1.2 });
};

function drawArm(put: PutPart, look: Look, { torso, isLoose }: Skeleton, side: 1 | -1, aim: Vector): Vector {
  const id = side > 0 ? "left-arm" : "right-arm";
  const shoulder = placeIn(torso, [side * 5.6 * look.wide, 10.4, 0]);
  const target = placeIn(torso, [aim[0] * look.wide, aim[1], aim[2]]);
  const stretched = mix(shoulder, target, Math.min(1, 10.8 / lengthOf(subtract(target, shoulder))));
  // Hands are drawn lower if they reach toward the player, and higher if they reach away.
  const hand = isLoose ? stretched : add(stretched, [0, (torso.origin[2] - stretched[2]) * 0.28, 0]);
  const elbow = jointBetween(shoulder, hand, 5.3, directionIn(torso, [side * 0.8, -0.2, -1]));
  const arm: Limb = {
    id,
    side,
    start: shoulder,
    joint: elbow,
    end: hand,
    tip: { ...torso, origin: hand },
  };
  (look.dressArm ?? plainArm)(arm, put, look);
  put(`${id}-hand`, WORLD, look.glove ?? look.skin, [ball(...hand, 2.3)], { group: id });
  return hand;
}

const plainArm: DressLimb = ({ id, start, joint, end }, put, look) => {
  const sleeve = [rod(start, joint, 2.7, 2.5), rod(joint, mix(joint, end, 0.72), 2.4, look.sleeveWidth)];
  put(id, WORLD, look.sleeve, sleeve, { blend: 1, group: id });
};

function drawHead({ look, put, torso, head }: Figure): void {
  const nape = add(head.origin, scale(head.y, -9));
  put("neck", WORLD, look.neck ?? look.skin, [rod(placeIn(torso, [0, 10, 0.6]), nape, 4)], {
    group: "neck",
    light: -0.1,
  });
  if (look.hasFace) {
    const skull = [
      ball(0, 0.2, 0, 8.7, 8.6, 8.2),
      ball(0, -3.2, 1.4, 8.1, 5.6, 7),
      ball(0, -2.4, 8, 1, 1, 1.3),
    ];
    put("face", head, look.skin, skull, { blend: 2, group: "head", steps: [-0.75, -0.28, 0.93, 2] });
  }
  if (look.hasEars) {
    put(
      "ears",
      head,
      look.skin,
      [ball(8.6, -1.6, -0.6, 1.5, 2.2, 1.4), ball(-8.6, -1.6, -0.6, 1.5, 2.2, 1.4)],
      { group: "head" },
    );
  }
}

/** Staffs and spears are carried upright beside the body, because a swinging arm would hide them. */
const POLE_HAND: Vector = [-10, 7.4, 8];
const UPRIGHT: Vector = [-0.12, 1, 0.12];

/** A drawn blade points up in front of the body, where it is visible from every side. */
const READY = { rightHand: [-9.4, 3.4, 6.4], blade: [-0.5, 0.8, 0.5] } as const;

/** Keeps the weapon arm still while walking: if it swung, it would hide the weapon or seem to stab its owner. */
function carry(look: Look, action: string, steps: Pose): Pose {
  if (!/\b(idle|walk|run)$/.test(action)) return steps;
  if (look.holdsPole)
    return { ...steps, lean: steps.lean / 2, twist: steps.twist / 2, rightHand: POLE_HAND, blade: UPRIGHT };
  if (!look.weapon?.(action)) return steps;
  const [x, y, z] = steps.leftHand;
  return { ...steps, ...(look.ready ?? READY), leftHand: [x, y, z * 0.4] };
}

interface PosedPerson {
  readonly parts: readonly Part[];
  readonly figure: Figure;
}

export function posePerson(look: Look, wanted: Pose, heading: Heading, action: string): PosedPerson {
  const stance = carry(look, action, wanted);
  const parts: Part[] = [];
  const put: PutPart = (id, frame, ramp, solids, options) =>
    parts.push({ id, frame, ramp, solids, ...options });
  const skeleton = buildSkeleton(look, stance, heading);
  drawLeg(put, look, skeleton, 1, stance.leftFoot, stance.leftToe);
  drawLeg(put, look, skeleton, -1, stance.rightFoot, stance.rightToe);
  const left = drawArm(put, look, skeleton, 1, stance.leftHand);
  const right = drawArm(put, look, skeleton, -1, stance.rightHand);
  const figure: Figure = { look, pose: stance, put, ...skeleton, hands: { left, right } };
  for (const garment of look.clothes) garment(figure);
  drawHead(figure);
  drawHair(figure);
  for (const garment of look.headwear) garment(figure);
  look.weapon?.(action)?.(figure);
  drawHeldThing(figure);
  const body = stance.ghost ? ghostParts(parts, figure) : parts;
  const light: Part[] = [];
  drawMagic({
    ...figure,
    put: (id, frame, ramp, solids, options) => light.push({ id, frame, ramp, solids, ...options }),
  });
  return { parts: [...body, ...light], figure };
}

/** Draws one frame of an action. */
export function drawPerson(
  look: Look,
  action: string,
  frame: number,
  count: number,
  heading: Heading,
  view: Omit<View, "zoom">,
  actions: Readonly<Record<string, Action>> = ACTIONS,
): ImageBuffer {
  const { parts, figure } = posePerson(look, actions[action]!(frame, count), heading, action);
  const stamps =
    (look.hasFace || look.hasSlitEyes) && !figure.pose.ghost ? faceStamps(figure, heading, view) : [];
  return renderParts(parts, { ...view, zoom: look.zoom }, stamps);
}

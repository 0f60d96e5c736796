/*
 * Computes where a human character's head, torso, hands and feet are in one pose, seen from one
 * direction. `poseGeometry` moves the shared rig by the origin and the pose, `armAnchors` places
 * the hands from that geometry, and `characterAnchors` combines both into named points. Y grows
 * downward, so a crouch adds to y and a bob subtracts from it.
 */
import type { VisualDirection } from "../../../model/directions";
import { humanoidRig } from "../../starter/figures/starter-clips";
import { HUMANOID_ORIGIN_X, HUMANOID_ORIGIN_Y } from "../../starter/pictures/starter-sizes";
import type { CharacterDesign } from "./character-design";
import type { CharacterPose } from "./character-poses";
import { type View, viewOf } from "./views";

/** The proportions of a body type, in pixels. */
export interface BodyMetrics {
  readonly shoulderHalf: number;
  readonly waistHalf: number;
  readonly limb: number;
  readonly headRadiusX: number;
  readonly headRadiusY: number;
  readonly hipSpread: number;
}

export const BODY_METRICS = {
  slim: { shoulderHalf: 5, waistHalf: 4, limb: 3, headRadiusX: 4, headRadiusY: 4.5, hipSpread: 2.6 },
  average: { shoulderHalf: 6, waistHalf: 5, limb: 4, headRadiusX: 4.5, headRadiusY: 4.5, hipSpread: 3 },
  broad: { shoulderHalf: 7.5, waistHalf: 6.5, limb: 5, headRadiusX: 5, headRadiusY: 4.5, hipSpread: 3.4 },
} as const satisfies Record<string, BodyMetrics>;

/**
 * Unknown body names get the average proportions. The own-property check keeps names such as
 * "toString" from finding inherited members of the object.
 */
export const metricsFor = (body: string): BodyMetrics =>
  Object.hasOwn(BODY_METRICS, body) ? BODY_METRICS[body as keyof typeof BODY_METRICS] : BODY_METRICS.average;

/** The position of the feet. The default is their position in a generated frame. */
export interface OriginOptions {
  readonly originX?: number;
  readonly originY?: number;
}

interface PoseGeometry {
  readonly pose: CharacterPose;
  readonly metrics: BodyMetrics;
  readonly view: View;
  readonly cx: number;
  readonly shoulderY: number;
  readonly hipY: number;
  readonly groundY: number;
  readonly headX: number;
  readonly headY: number;
}

/** Scales half of a body's width for the view: 100 % from the front, 60 % from the side. */
export const torsoHalf = ({ view }: Pick<PoseGeometry, "view">, half: number): number =>
  half * (0.6 + 0.4 * view.depth);

export function poseGeometry(
  design: CharacterDesign,
  direction: VisualDirection,
  pose: CharacterPose,
  { originX = HUMANOID_ORIGIN_X, originY = HUMANOID_ORIGIN_Y }: OriginOptions = {},
): PoseGeometry {
  const view = viewOf(direction);
  const rig = humanoidRig();
  // The rig's heights are made for the default origin, so they move only by the difference from
  // it.
  const shift = originY - HUMANOID_ORIGIN_Y;
  // Seen from the front or back, `facing` is 0 and a lean has no horizontal effect.
  const lean = pose.lean * view.facing;
  // Crouch and bob move the shoulders, hips and head, but not the ground: with crouch 3 and bob 1,
  // the body sinks by 2 pixels while the feet stay in place.
  const sunk = shift + pose.crouch - pose.bob;
  return {
    pose,
    metrics: metricsFor(design.parts.body),
    view,
    cx: originX + lean,
    shoulderY: rig.shoulderY + sunk,
    hipY: rig.hipY + sunk,
    groundY: rig.groundY + shift,
    headX: originX + lean * 1.4,
    headY: rig.headCenterY + sunk,
  };
}

interface ArmAnchor {
  readonly shoulderX: number;
  readonly handX: number;
  readonly handY: number;
  /** -1 for arm A, 1 for arm B, the leading arm. */
  readonly side: -1 | 1;
}

/** The visible arms: in profile, only the leading one. */
export function armAnchors(geometry: PoseGeometry): ArmAnchor[] {
  const { pose, metrics, view, cx, hipY } = geometry;
  const { depth, facing, profile, away } = view;
  const half = torsoHalf(geometry, metrics.shoulderHalf);
  // Arm B takes the full reach and arm A a quarter of it. With facing 0, depth 1 and a reach of 8,
  // arm B's hand moves 4 pixels outward and 3.6 down, or up if the character faces away; arm A's
  // moves 1 outward and 0.9 down or up.
  const arm = (side: -1 | 1, swing: number): ArmAnchor => {
    const shoulderX = cx + side * (profile ? 0.5 : half - 0.5);
    const reach = pose.reach * (side === 1 ? 1 : 0.25);
    const reachX = facing === 0 ? reach * side * 0.5 : reach * facing * (1 - depth * 0.5);
    const reachY = reach * depth * 0.45 * (away ? -1 : 1);
    const liftX = pose.armLift * (depth * 0.35 * side + (1 - depth) * 0.3 * facing);
    // `facing || 0.5` keeps a little arm swing when facing is 0, where the product would otherwise
    // vanish. Outside profile, the swing is also reduced to 40 %, so a swing of 5 with facing 0
    // moves the hand by 1 pixel.
    return {
      shoulderX,
      handX: shoulderX + swing * (facing || 0.5) * (profile ? 1 : 0.4) + reachX + liftX,
      handY: hipY - 1 - pose.armLift * (side === 1 ? 1 : 0.85) + reachY,
      side,
    };
  };
  const lead = arm(1, pose.armB);
  return profile ? [lead] : [arm(-1, pose.armA), lead];
}

interface AnchorPoint {
  readonly x: number;
  readonly y: number;
}

export type Anchors = Readonly<
  Record<"main-hand" | "off-hand" | "head" | "chest" | "center" | "feet", AnchorPoint>
>;

export function characterAnchors(
  design: CharacterDesign,
  direction: VisualDirection,
  pose: CharacterPose,
  options: OriginOptions = {},
): Anchors {
  const geometry = poseGeometry(design, direction, pose, options);
  const { cx, shoulderY, groundY, headX, headY, view } = geometry;
  const arms = armAnchors(geometry);
  // The leading arm is in the list for all views, so the assertion holds. Arm A is missing in
  // profile.
  const lead = arms.find(({ side }) => side === 1)!;
  const off = arms.find(({ side }) => side === -1);
  // Without a visible arm A, the off hand is placed 2 pixels behind the leading hand, opposite to
  // the facing, so that attached items still have a position. The feet ignore the lean.
  return {
    "main-hand": { x: lead.handX, y: lead.handY },
    "off-hand": off
      ? { x: off.handX, y: off.handY }
      : { x: lead.handX - 2 * (view.facing || 1), y: lead.handY },
    head: { x: headX, y: headY },
    chest: { x: cx, y: shoulderY + 4 },
    center: { x: cx, y: shoulderY },
    feet: { x: options.originX ?? HUMANOID_ORIGIN_X, y: groundY },
  };
}

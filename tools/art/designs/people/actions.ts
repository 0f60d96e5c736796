import { ACTIONS } from "../../figures/poses/actions";
import { type Action, pose, through } from "../../figures/poses/pose";

/** The fist goes back, then the whole body follows it forward. */
const punch: Action = through(
  pose({
    bob: -2,
    forward: -2,
    twist: -34,
    lean: -6,
    rightHand: [-9, 6, -6],
    leftHand: [5, 8, 7],
    leftFoot: [3.6, 0, 3],
    rightFoot: [-4, 0, -4],
  }),
  pose({
    bob: -1,
    forward: 4,
    twist: 34,
    lean: 18,
    rightHand: [-2, 9, 13],
    leftHand: [8, 5, -5],
    leftFoot: [3.4, 0, 6],
    rightFoot: [-3.6, 0, -6],
    rightToe: 30,
    lift: 1,
  }),
  pose({
    bob: -2,
    forward: 4,
    twist: 28,
    lean: 14,
    rightHand: [-2, 8, 12],
    leftHand: [8, 4, -3],
    leftFoot: [3.4, 0, 5],
    rightFoot: [-3.6, 0, -5],
    lift: 0.5,
  }),
  pose({
    bob: -1,
    forward: 1,
    twist: 8,
    lean: 5,
    rightHand: [-6, 5, 5],
    leftHand: [7, 5, 3],
    leftFoot: [3.2, 0, 2],
    rightFoot: [-3.4, 0, -2],
  }),
);

/** What designed people do. They carry no weapon, so they strike with their fist. */
export const PEOPLE_ACTIONS: Readonly<Record<string, Action>> = { ...ACTIONS, attack: punch };

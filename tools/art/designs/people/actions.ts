import { ACTIONS } from "../../figures/poses/actions";
import { type Action, pose, through } from "../../figures/poses/pose";

/** With short arms, a turned body gives the reach. */
const STRIKE = pose({
  bob: -1,
  forward: 4,
  twist: 56,
  lean: 8,
  nod: 4,
  rightHand: [-15, 10.4, 6.4],
  leftHand: [8, 6, -5],
  leftFoot: [3.4, 0, 6],
  rightFoot: [-3.6, 0, -6],
  rightToe: 30,
  lift: 1,
});
/** The fist goes back, then the shoulder throws it forward. */
const punch: Action = through(
  pose({
    bob: -2,
    forward: -3,
    twist: -40,
    lean: -8,
    rightHand: [-10, 8, -7],
    leftHand: [5, 9, 7],
    leftFoot: [3.6, 0, 4],
    rightFoot: [-4, 0, -4],
  }),
  STRIKE,
  pose({ bob: -2, forward: 5, rightToe: 20, lift: 0.5 }, STRIKE),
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

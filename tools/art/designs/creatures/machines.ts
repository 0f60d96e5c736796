import { ball, hoop, rod, type Solid, tube } from "../../figures/solid/solids";
import { childFrame, type Frame, type Vector } from "../../figures/solid/vectors";
import { ACCENT, type Stage } from "./stage";

/** A lens in a dark ring, facing along the frame's z axis. Its light is off when the machine is defeated. */
export function drawLens(
  { put, pose }: Stage,
  id: string,
  frame: Frame,
  place: Vector,
  radius: number,
): void {
  const socket = childFrame(frame, place);
  const isOut = pose.collapse > 0.6;
  put(`${id}-ring`, socket, "night", [ball(0, 0, 0, radius, radius, radius * 0.7)], { group: id });
  put(
    `${id}-glass`,
    socket,
    isOut ? "iron" : ACCENT,
    [ball(0, 0, radius * 0.36, radius * 0.68, radius * 0.68, radius * 0.5)],
    {
      group: `${id}-glass`,
      weight: 1.2,
      light: isOut ? -0.5 : 0.3,
      steps: [-0.6, -0.1, 0.62, 0.94],
    },
  );
}

/** A rotor in a guard ring. It stops when the machine is defeated. */
export function drawRotor(
  { put, pose }: Stage,
  id: string,
  frame: Frame,
  place: Vector,
  radius: number,
): void {
  const turn = pose.collapse > 0.6 ? 30 : pose.stride * 300 + pose.bob * 50 + place[0] * 8 + place[2] * 3;
  const hub = childFrame(frame, place);
  put(`${id}-ring`, hub, "iron", [hoop(radius, 0.75)], { group: id, weight: 1.5, light: 0.2 });
  const blades = [0, 1].map((index): Solid => {
    const angle = ((turn + index * 90) * Math.PI) / 180;
    const end: Vector = [Math.sin(angle) * radius, 0, Math.cos(angle) * radius];
    return rod([-end[0], 0, -end[2]], end, 0.55);
  });
  put(`${id}-blades`, hub, "steel", blades, { group: id, weight: 1.3, light: 0.3 });
  put(`${id}-hub`, hub, "night", [tube([-1.4, 0.8], [1.2, 1.2], [1, 1])], { group: id });
}

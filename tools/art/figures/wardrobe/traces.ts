import type { RampName } from "../../drawing/palette";
import type { Figure, Garment } from "../figure";
import type { Burst, SwingArc } from "../poses/pose";
import type { PartOptions } from "../render/part";
import { alongGround, TOWARD_PLAYER, UP } from "../solid/camera";
import { placed, rod, type Solid } from "../solid/solids";
import { add, childFrame, type Frame, placeIn, scale, type Vector, WORLD } from "../solid/vectors";
import { gripOf } from "./weapons";

/** Colors of an attack's trace: its edge and its tail. */
export interface TraceColors {
  readonly edge: RampName;
  readonly tail: RampName;
}
const STEEL: TraceColors = { edge: "flash", tail: "glow" };

const IN_THE_AIR: PartOptions = { flatTone: 4, hasNoOutline: true, group: "trace" };

/** A crescent that gets thicker along the swing. `reach` is its outer radius, `width` its maximum thickness. */
function crescent({ from, to }: SwingArc, reach: number, width: number): Solid {
  const start = (from * Math.PI) / 180;
  const span = (to * Math.PI) / 180 - start;
  return {
    center: [0, 0, 0],
    radius: reach,
    distance(x, y, z) {
      const place = (Math.atan2(x, z) - start) / span;
      const distance = Math.hypot(x, z);
      const gap = Math.max(-place, place - 1);
      if (gap > 0) return Math.max(0.3, Math.abs(y) - 0.6, gap * Math.abs(span) * distance * 0.6);
      const thickness = width * place ** 1.2 * Math.min(1, (1 - place) * 3.4);
      return Math.max(Math.abs(y) - 0.6, (distance - reach) * 0.7, (reach - thickness - distance) * 0.7);
    },
  };
}

function drawArc({ put, root, torso, look }: Figure, arc: SwingArc, { edge, tail }: TraceColors): void {
  const { roll = 0, isClawed } = arc;
  // Vertical arcs have less space in the frame than horizontal ones.
  const reach = look.reach * (roll ? (root.z[2] > 0.3 ? 0.8 : 0.92) : 1);
  const center = placeIn(torso, [0, 7, 1.5]);
  // A vertical arc is drawn on the player's side. Seen edge-on, it would be invisible.
  const facesEast = root.z[0] > 0.5;
  const plane = childFrame({ ...alongGround(root), origin: center }, [0, 0, 0], {
    z: roll && facesEast ? roll - 180 : -roll,
  });
  if (isClawed) {
    const scratches = [0, 4.6, 9.2].map((inward) => placed(crescent(arc, reach - inward, 3), WORLD));
    put("trace", plane, edge, scratches, { ...IN_THE_AIR, weight: 1.3 });
    return;
  }
  put("trace", plane, edge, [placed(crescent(arc, reach, 11), WORLD)], {
    ...IN_THE_AIR,
    paint: (x, _y, z) => (Math.hypot(x, z) < reach - 3.4 ? tail : undefined),
  });
}

const RAYS = 8;

/** Rays from the point of a hit, always facing the player. Every second one is short. */
function drawBurst({ put, hands, head, root }: Figure, { at, from, to }: Burst, colors: TraceColors): void {
  const places: Readonly<Record<Burst["at"], Vector>> = {
    shield: add(hands.left, scale(TOWARD_PLAYER, 5)),
    head: add(head.origin, scale(TOWARD_PLAYER, -8)),
    ground: placeIn(alongGround(root), [0, 2, 10]),
  };
  const facing: Frame = { x: [1, 0, 0], y: UP, z: TOWARD_PLAYER, origin: places[at] };
  const star: Solid = {
    center: [0, 0, 0],
    radius: to,
    distance(x, y, z) {
      const turn = (Math.atan2(y, x) / (Math.PI * 2)) * RAYS + 0.3;
      const ray = Math.round(turn);
      const length = ray % 2 === 0 ? to - from : (to - from) * 0.6;
      const distance = Math.hypot(x, y);
      const place = (distance - from) / length;
      const across = Math.abs(Math.sin(((turn - ray) / RAYS) * Math.PI * 2)) * distance;
      const outside = Math.max(across - 3.4 * (1 - place ** 2), -place * length, distance - from - length);
      return Math.max(Math.abs(z) - 0.5, outside) * 0.5;
    },
  };
  put("burst", facing, colors.edge, [star], {
    ...IN_THE_AIR,
    weight: 1.3,
    paint: (x, y) => (Math.hypot(x, y) < from + (to - from) * 0.2 ? colors.tail : undefined),
  });
}

/** Draws the traces of an attack: an arc, scratches, a streak in front of a thrust, and a burst at the hit. */
export const traces: Garment = (figure) => {
  const { pose, look } = figure;
  const colors = look.traces ?? STEEL;
  if (pose.arc) drawArc(figure, pose.arc, colors);
  if (pose.streak) {
    const { along } = gripOf(figure);
    const [from, to] = pose.streak;
    figure.put("streak", WORLD, colors.edge, [rod(along(from), along(to), 1.5, 0.2)], {
      ...IN_THE_AIR,
      weight: 1.4,
    });
  }
  if (pose.burst) drawBurst(figure, pose.burst, colors);
};

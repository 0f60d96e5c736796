import { type Frame, mix, placeIn, type Vector } from "./vectors";

/** A shape defined by a signed distance function (SDF): the distance to its surface, negative inside. */
export interface Solid {
  readonly distance: (x: number, y: number, z: number) => number;
  readonly center: Vector;
  readonly radius: number;
  /** Whether this solid is cut out of the previous ones instead of added. */
  readonly isCut?: boolean;
}

export function ball(cx: number, cy: number, cz: number, rx: number, ry = rx, rz = rx): Solid {
  return {
    center: [cx, cy, cz],
    radius: Math.max(rx, ry, rz),
    distance(x, y, z) {
      const a = (x - cx) / rx;
      const b = (y - cy) / ry;
      const c = (z - cz) / rz;
      const length = Math.sqrt(a * a + b * b + c * c);
      const slope = Math.sqrt((a / rx) ** 2 + (b / ry) ** 2 + (c / rz) ** 2);
      return slope < 1e-6 ? -Math.min(rx, ry, rz) : (length * (length - 1)) / slope;
    },
  };
}

/** A rounded cone between two points, for limbs, locks, tails and horns. */
export function rod(from: Vector, to: Vector, startRadius: number, endRadius = startRadius): Solid {
  const [ax, ay, az] = from;
  const bx = to[0] - ax;
  const by = to[1] - ay;
  const bz = to[2] - az;
  const squared = bx * bx + by * by + bz * bz || 1e-6;
  return {
    center: mix(from, to, 0.5),
    radius: Math.sqrt(squared) / 2 + Math.max(startRadius, endRadius),
    distance(px, py, pz) {
      let x = px - ax;
      let y = py - ay;
      let z = pz - az;
      let along = (x * bx + y * by + z * bz) / squared;
      along = Math.max(0, Math.min(1, along));
      x -= bx * along;
      y -= by * along;
      z -= bz * along;
      return Math.sqrt(x * x + y * y + z * z) - startRadius - (endRadius - startRadius) * along;
    },
  };
}

/** A thin horizontal ring. */
export const hoop = (radius: number, thickness: number): Solid => ({
  center: [0, 0, 0],
  radius: radius + thickness,
  distance: (x, y, z) => Math.hypot(Math.hypot(x, z) - radius, y) - thickness,
});

export function box(center: Vector, half: Vector, rounding = 0.5): Solid {
  return {
    center,
    radius: Math.hypot(...half) + rounding,
    distance(px, py, pz) {
      const x = Math.abs(px - center[0]) - half[0];
      const y = Math.abs(py - center[1]) - half[1];
      const z = Math.abs(pz - center[2]) - half[2];
      const outside = Math.hypot(Math.max(x, 0), Math.max(y, 0), Math.max(z, 0));
      return outside + Math.min(Math.max(x, y, z), 0) - rounding;
    },
  };
}

export interface TubeOptions {
  /** Folds along the lower edge: their number, depth and start. */
  readonly folds?: number;
  readonly foldDepth?: number;
  readonly foldPhase?: number;
  readonly rounding?: number;
  /** Center of the lower end, and of the upper end if it is different. */
  readonly x?: number;
  readonly z?: number;
  readonly topX?: number;
  readonly topZ?: number;
}

/** An oval tube of cloth for tunics, skirts and hats, defined by the heights and half widths of its two ends. */
export function tube(
  [bottom, top]: readonly [number, number],
  [lowX, lowZ]: readonly [number, number],
  [highX, highZ]: readonly [number, number],
  options: TubeOptions = {},
): Solid {
  const { folds = 0, foldDepth = 0, foldPhase = 0, rounding = 0.8, x: cx = 0, z: cz = 0 } = options;
  const { topX = cx, topZ = cz } = options;
  const widest = Math.max(lowX, highX, lowZ, highZ) + foldDepth;
  return {
    center: [(cx + topX) / 2, (bottom + top) / 2, (cz + topZ) / 2],
    radius: Math.hypot((top - bottom) / 2, widest) + rounding + Math.abs(topX - cx) + Math.abs(topZ - cz),
    distance(px, y, pz) {
      let height = (y - bottom) / (top - bottom);
      height = Math.max(0, Math.min(1, height));
      const x = px - cx - (topX - cx) * height;
      const z = pz - cz - (topZ - cz) * height;
      const rx = lowX + (highX - lowX) * height - rounding;
      const rz = lowZ + (highZ - lowZ) * height - rounding;
      let side = (Math.sqrt((x / rx) ** 2 + (z / rz) ** 2) - 1) * Math.min(rx, rz);
      if (folds) side -= Math.cos(Math.atan2(x, z) * folds + foldPhase) * foldDepth * (1 - height);
      const end = Math.max(bottom + rounding - y, y - top + rounding);
      const outside = Math.hypot(Math.max(side, 0), Math.max(end, 0));
      // With folds the distance is slightly too long. The factor prevents rays from passing through them.
      return (outside + Math.min(Math.max(side, end), 0) - rounding) * 0.85;
    },
  };
}

/** Cuts the solid out of everything before it in the same part. */
export const cut = (solid: Solid): Solid => ({ ...solid, isCut: true });

/** Cuts away everything on one side of a plane or curved surface: all points where `inside` is negative. */
export const cutWhere = (inside: Solid["distance"]): Solid => ({
  center: [0, 0, 0],
  radius: 0,
  distance: inside,
  isCut: true,
});

/** Places a solid in a rotated frame. */
export function placed(solid: Solid, { x: fx, y: fy, z: fz, origin }: Frame): Solid {
  return {
    ...solid,
    center: placeIn({ x: fx, y: fy, z: fz, origin }, solid.center),
    distance(px, py, pz) {
      const x = px - origin[0];
      const y = py - origin[1];
      const z = pz - origin[2];
      return solid.distance(
        x * fx[0] + y * fx[1] + z * fx[2],
        x * fy[0] + y * fy[1] + z * fy[2],
        x * fz[0] + y * fz[1] + z * fz[2],
      );
    },
  };
}

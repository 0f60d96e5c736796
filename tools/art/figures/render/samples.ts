/*
 * Ray marches the parts into a grid that is finer than the pixels, and records what each sample
 * sees. The parts are cast one after another into the same depth buffer, where the greatest depth
 * wins because depth grows toward the player. Each cast returns a function that later computes
 * light and ramp, and it runs only for the samples its part has kept. Shadows come last, as they
 * need the final depths and change light that is already there.
 */
import { LIGHT, RAMP_NAMES } from "../../drawing/palette";
import { project, TOWARD_PLAYER, UP } from "../solid/camera";
import type { Solid } from "../solid/solids";
import { dot, mix, normalize, placeIn, scale, subtract, type Vector } from "../solid/vectors";
import type { Part, View } from "./part";

/** Samples per pixel in each direction: 4 × 4 (supersampling). */
export const SAMPLES = 4;
/**
 * Lies behind everything, so the first hit on a sample replaces it.
 */
export const NO_DEPTH = -1e9;
/**
 * Slightly more than the distance from a pixel's center to its corner, because the solids' distance functions aren't
 * exact.
 */
const PIXEL_RADIUS = 0.9;

/**
 * The stored ramp numbers are positions in RAMP_NAMES, which is also how they are turned back into
 * colors.
 */
const RAMP_INDEX = new Map(RAMP_NAMES.map((name, index) => [name, index]));

/** Depth, part, ramp and light of each sample. */
export interface Samples {
  /**
   * Width and height count samples, not pixels: a view 32 pixels wide gives 128.
   */
  readonly width: number;
  readonly height: number;
  readonly depth: Float32Array;
  readonly part: Int16Array;
  readonly ramp: Uint8Array;
  readonly light: Float32Array;
}

/**
 * Joins the solids of a part into one distance function. The order of the solids matters, because
 * a cut only removes what was added before it.
 */
function surfaceOf(solids: readonly Solid[], blend: number): Solid["distance"] {
  if (solids.length === 1 && !solids[0]!.isCut) return solids[0]!.distance;
  const distances = solids.map((solid) => solid.distance);
  const cuts = solids.map((solid) => solid.isCut === true);
  return (x, y, z) => {
    let nearest = 1e9;
    for (let index = 0; index < distances.length; index++) {
      const distance = distances[index]!(x, y, z);
      if (cuts[index]) nearest = Math.max(nearest, -distance);
      else if (blend > 0 && Math.abs(nearest - distance) < blend) {
        // With a blend of 2 and two distances of 1, the overlap is 2 and the result 1 - 4 / 8 =
        // 0.5, so the joint bulges outward by a quarter of the blend.
        const overlap = blend - Math.abs(nearest - distance);
        nearest = Math.min(nearest, distance) - (overlap * overlap) / (4 * blend);
      } else if (distance < nearest) nearest = distance;
    }
    return nearest;
  };
}

interface Bounds {
  left: number;
  right: number;
  bottom: number;
  top: number;
  far: number;
  near: number;
}

/**
 * Encloses the part in screen directions, in units of the model. Without any added solid the
 * bounds stay inverted, and the loops over them in castPart do nothing.
 */
function boundsOf({ solids, frame, blend = 0 }: Part): Bounds {
  const bounds = { left: 1e9, right: -1e9, bottom: 1e9, top: -1e9, far: 1e9, near: -1e9 };
  for (const solid of solids) {
    // A cut can only make the part smaller, so it doesn't affect the bounds.
    if (solid.isCut) continue;
    const [right, up, toward] = project(placeIn(frame, solid.center));
    // The quarter of the blend makes room for the bulge where two solids merge.
    const radius = solid.radius + blend / 4;
    bounds.left = Math.min(bounds.left, right - radius);
    bounds.right = Math.max(bounds.right, right + radius);
    bounds.bottom = Math.min(bounds.bottom, up - radius);
    bounds.top = Math.max(bounds.top, up + radius);
    bounds.far = Math.min(bounds.far, toward - radius);
    bounds.near = Math.max(bounds.near, toward + radius);
  }
  return bounds;
}

/** The surface normal, from four nearby distances. */
function normalAt(surface: Solid["distance"], x: number, y: number, z: number): Vector {
  // The four points are alternate corners of a small cube around the position. Adding and
  // subtracting their distances gives the gradient in all three axes, with two evaluations fewer
  // than a pair per axis.
  const e = 0.15;
  const a = surface(x + e, y - e, z - e);
  const b = surface(x - e, y - e, z + e);
  const c = surface(x - e, y + e, z - e);
  const d = surface(x + e, y + e, z + e);
  return normalize([a - b - c + d, -a - b + c + d, -a + b - c + d]);
}

type Shade = (sampleX: number, sampleY: number) => void;

/**
 * Finds the samples that show a part, by ray marching. Returns a function that lights one sample. It is called after
 * all parts have been cast, because a later part can cover an earlier one.
 */
function castPart(samples: Samples, part: Part, index: number, view: View): Shade {
  const { frame, round } = part;
  const surface = surfaceOf(part.solids, part.blend ?? 0);
  const bounds = boundsOf(part);
  const intoPart = (vector: Vector): Vector => [
    dot(vector, frame.x),
    dot(vector, frame.y),
    dot(vector, frame.z),
  ];
  // The screen directions are rotated into the part's frame once, so that the solids can be
  // evaluated in their own coordinates for every ray. This requires the frame's axes to be
  // perpendicular and of length 1.
  const right = intoPart([1, 0, 0]);
  const up = intoPart(UP);
  const toward = intoPart(TOWARD_PLAYER);
  const origin = intoPart(scale(frame.origin, -1));
  // LIGHT is given as right, up and toward the player, so it is rotated along with these
  // directions to be comparable with normals in the part's frame.
  const light: Vector = [
    dot(LIGHT, [right[0], up[0], toward[0]]),
    dot(LIGHT, [right[1], up[1], toward[1]]),
    dot(LIGHT, [right[2], up[2], toward[2]]),
  ];
  const { zoom, originX, originY } = view;
  const firstX = Math.max(0, Math.floor((originX + bounds.left * zoom) * SAMPLES));
  const lastX = Math.min(samples.width - 1, Math.ceil((originX + bounds.right * zoom) * SAMPLES));
  // Rows count downward while the model's heights count upward, so the top bound gives the first
  // row.
  const firstY = Math.max(0, Math.floor((originY - bounds.top * zoom) * SAMPLES));
  const lastY = Math.min(samples.height - 1, Math.ceil((originY - bounds.bottom * zoom) * SAMPLES));
  const ownRamp = RAMP_INDEX.get(part.ramp)!;

  /** Marches one ray, starting at a depth that is known to be in front of the surface. */
  const castRay = (sampleX: number, sampleY: number, start: number) => {
    // Takes the middle of the sample: with an origin at 16 and a zoom of 1, sample 64 is at 64.5 /
    // 4 - 16 = 0.125.
    const u = ((sampleX + 0.5) / SAMPLES - originX) / zoom;
    const v = (originY - (sampleY + 0.5) / SAMPLES) / zoom;
    const sample = sampleY * samples.width + sampleX;
    const baseX = origin[0] + u * right[0] + v * up[0];
    const baseY = origin[1] + u * right[1] + v * up[1];
    const baseZ = origin[2] + u * right[2] + v * up[2];
    // A ray can stop at whatever is already drawn here, since anything behind it would stay
    // invisible.
    const hidden = Math.max(bounds.far, samples.depth[sample]!);
    let depth = start;
    let isHit = false;
    // A ray that hasn't come within 0.04 of the surface after 40 steps counts as a miss.
    for (let step = 0; step < 40 && depth > hidden; step++) {
      const distance = surface(
        baseX + depth * toward[0],
        baseY + depth * toward[1],
        baseZ + depth * toward[2],
      );
      if (distance < 0.04) {
        isHit = true;
        break;
      }
      // Goes slightly less far than the distance allows, because some solids only approximate it
      // and a full step could pass through a thin part.
      depth -= distance * 0.95;
    }
    if (!isHit || depth <= samples.depth[sample]!) return;
    samples.depth[sample] = depth;
    samples.part[sample] = index;
  };

  // A pixel covers less of the model when the zoom is larger.
  const pixelRadius = PIXEL_RADIUS / zoom;
  /**
   * Returns a depth in front of the surface where all rays of a pixel can start, or undefined if they all miss. Most
   * pixels within the bounds are misses.
   */
  const nearestStart = (pixelX: number, pixelY: number): number | undefined => {
    const u = (pixelX + 0.5 - originX) / zoom;
    const v = (originY - pixelY - 0.5) / zoom;
    const baseX = origin[0] + u * right[0] + v * up[0];
    const baseY = origin[1] + u * right[1] + v * up[1];
    const baseZ = origin[2] + u * right[2] + v * up[2];
    let depth = bounds.near;
    while (depth > bounds.far) {
      // Marches a ball wide enough for the whole pixel instead of a single ray. As long as it is
      // free, none of the pixel's rays can have reached the surface: a distance of 5 at zoom 1
      // leaves 4.1 free and moves 3.69.
      const free =
        surface(baseX + depth * toward[0], baseY + depth * toward[1], baseZ + depth * toward[2]) -
        pixelRadius;
      if (free < 0.1) return depth;
      depth -= free * 0.9;
    }
    return undefined;
  };

  /** Whether the parts drawn so far cover everything that this part could show in a pixel. */
  const isCovered = (left: number, top: number): boolean => {
    for (let row = 0; row < SAMPLES; row++) {
      for (let column = 0; column < SAMPLES; column++) {
        // Compares with the nearest depth the part could reach, so one sample farther back is
        // enough to require casting.
        if (samples.depth[(top + row) * samples.width + left + column]! < bounds.near) return false;
      }
    }
    return true;
  };

  // Starts at a multiple of SAMPLES, so that each block is exactly one pixel: a first row of 10
  // becomes 8. The inner loops clamp the block to the bounds again.
  for (let top = firstY - (firstY % SAMPLES); top <= lastY; top += SAMPLES) {
    for (let left = firstX - (firstX % SAMPLES); left <= lastX; left += SAMPLES) {
      if (isCovered(left, top)) continue;
      const start = nearestStart(left / SAMPLES, top / SAMPLES);
      if (start === undefined) continue;
      for (let sampleY = Math.max(firstY, top); sampleY <= Math.min(lastY, top + SAMPLES - 1); sampleY++) {
        for (
          let sampleX = Math.max(firstX, left);
          sampleX <= Math.min(lastX, left + SAMPLES - 1);
          sampleX++
        ) {
          castRay(sampleX, sampleY, start);
        }
      }
    }
  }

  return (sampleX, sampleY) => {
    const u = ((sampleX + 0.5) / SAMPLES - originX) / zoom;
    const v = (originY - (sampleY + 0.5) / SAMPLES) / zoom;
    const sample = sampleY * samples.width + sampleX;
    // The final depth is enough to rebuild the hit point in the part's frame, so castRay doesn't
    // need to store it.
    const depth = samples.depth[sample]!;
    const x = origin[0] + u * right[0] + v * up[0] + depth * toward[0];
    const y = origin[1] + u * right[1] + v * up[1] + depth * toward[1];
    const z = origin[2] + u * right[2] + v * up[2] + depth * toward[2];
    let normal = normalAt(surface, x, y, z);
    // A share of 0 keeps the real normal, and a share of 1 uses only the direction from the
    // center.
    if (round) normal = normalize(mix(normal, normalize(subtract([x, y, z], round.center)), round.share));
    samples.light[sample] = dot(normal, light) + (part.light ?? 0) + (part.grain?.(x, y, z) ?? 0);
    const painted = part.paint?.(x, y, z);
    samples.ramp[sample] = painted ? RAMP_INDEX.get(painted)! : ownRamp;
  };
}

/** Maximum number of steps when searching for a shadow. Each step is half a pixel of the model. */
const SHADOW_STEPS = 9;

/** Casts shadows: follows a ray from each sample toward the light, and darkens the sample if a part is in the way. */
function castShadows(samples: Samples, parts: readonly Part[], zoom: number): void {
  const { width, height, depth, part, light } = samples;
  // Dividing by the light's length on the screen makes each step advance evenly across the
  // picture, while the rise follows the light's slope.
  const flat = Math.hypot(LIGHT[0], LIGHT[1]);
  const steps = Array.from({ length: SHADOW_STEPS }, (_, step) => {
    // The distances run from 1 to 5 in halves, so farther parts cast no shadow.
    const distance = 1 + step / 2;
    return {
      right: Math.round((LIGHT[0] / flat) * distance * SAMPLES * zoom),
      down: Math.round((-LIGHT[1] / flat) * distance * SAMPLES * zoom),
      rise: (LIGHT[2] / flat) * distance,
    };
  });
  // Group names as numbers, which are faster to compare. Parts without shadows have -1.
  const groups = new Map<string | undefined, number>();
  // Parts without a group share one number, so they don't shade each other.
  const groupOf = parts.map(({ group, flatTone }) => {
    if (flatTone !== undefined) return -1;
    if (!groups.has(group)) groups.set(group, groups.size);
    return groups.get(group)!;
  });
  const isInShadow = (x: number, y: number, own: number): boolean => {
    const here = depth[y * width + x]!;
    for (const { right, down, rise } of steps) {
      const column = x + right;
      const row = y + down;
      if (column < 0 || row < 0 || column >= width || row >= height) return false;
      const other = row * width + column;
      if (part[other]! < 0) continue;
      const group = groupOf[part[other]!]!;
      const gap = depth[other]! - (here + rise);
      // The other part must be clearly above the ray, but not so far in front that it would be
      // unrelated. Parts of the same group and flat ones never cast a shadow here.
      if (group !== own && group >= 0 && gap > 0.5 && gap < 12) return true;
    }
    return false;
  };
  const shaded: number[] = [];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const seen = part[y * width + x]!;
      if (seen < 0 || groupOf[seen]! < 0) continue;
      if (isInShadow(x, y, groupOf[seen]!)) shaded.push(y * width + x);
    }
  }
  // Light of 0.9 drops to 0.55 and is then capped at 0.28, while 0.4 becomes 0.05. The cap keeps
  // even bright surfaces out of the two lightest tones of the default steps.
  for (const sample of shaded) light[sample] = Math.min(light[sample]! - 0.35, 0.28);
}

export function takeSamples(parts: readonly Part[], view: View): Samples {
  const width = view.width * SAMPLES;
  const height = view.height * SAMPLES;
  const samples: Samples = {
    width,
    height,
    depth: new Float32Array(width * height).fill(NO_DEPTH),
    part: new Int16Array(width * height).fill(-1),
    ramp: new Uint8Array(width * height),
    light: new Float32Array(width * height),
  };
  // Casting must be finished for all parts before any shading, since a sample's owner can change
  // until the last part.
  const shades = parts.map((part, index) => castPart(samples, part, index, view));
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const seen = samples.part[y * width + x]!;
      if (seen >= 0) shades[seen]!(x, y);
    }
  }
  // Shading assigns the light anew, so shadows applied earlier would be lost.
  castShadows(samples, parts, view.zoom);
  return samples;
}

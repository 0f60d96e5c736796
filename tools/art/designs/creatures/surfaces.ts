/*
 * Translates the surface and feature of a design into a skin, which reshapes solids and completes
 * the drawing options of body parts. `skinOf` looks up both in tables, and the returned `over`
 * merges three sources for a part: its own options, those of the surface, and the markings. Grain
 * and paint are functions of a position, so patterns are computed point by point.
 */
import type {
  CreatureDesign,
  CreatureSurface,
} from "@halvane/shared/content/designs/creatures/creature-design";
import type { RampName } from "../../drawing/palette";
import type { PartOptions } from "../../figures/render/part";
import type { Solid } from "../../figures/solid/solids";
import { ACCENT, type MassOptions } from "./stage";

/** Roughens an even surface, for fur or smoke. */
const rough =
  (depth: number, size: number) =>
  (solid: Solid): Solid =>
    solid.isCut
      ? solid
      : {
          ...solid,
          radius: solid.radius + depth,
          // The wave stays between -1 and 1, so it raises the surface by at most `depth`, which
          // the enlarged radius allows for. The factor 0.7 reduces the reported distance without
          // moving the surface, as zero remains zero.
          distance: (x, y, z) => {
            const wave = Math.sin(x * size) * Math.sin(y * size + 1) * Math.sin(z * size + 2);
            return (solid.distance(x, y, z) - wave * depth) * 0.7;
          },
        };

interface Surface {
  readonly options?: PartOptions;
  readonly shape?: (solid: Solid) => Solid;
}

/**
 * A triangle wave that is 1 at multiples of `distance` and 0 halfway between them. The second
 * remainder is needed for negative values: -1 and 1 both give 0.5 at a distance of 4.
 */
const every = (value: number, distance: number) =>
  Math.abs(((((value % distance) + distance) % distance) / distance) * 2 - 1);

const SURFACES: Readonly<Record<CreatureSurface, Surface>> = {
  solid: {},
  /** A translucent surface, in which light collects at the lower edge. */
  gel: { options: { steps: [-0.9, -0.3, 0.5, 0.8], grain: (_x, y) => (y < -2 ? 0.9 : 0) } },
  /** Overlapping plates from head to tail. */
  chitin: {
    options: {
      isCalm: false,
      steps: [-0.4, 0.1, 0.6, 0.86],
      // Gives dark seams about 1.2 wide at multiples of 4.6, and a lighter band about 1.4 wide in
      // the middle of a plate.
      grain: (_x, _y, z) => (every(z, 4.6) > 0.74 ? -1.1 : every(z, 4.6) < 0.3 ? 0.2 : 0),
    },
  },
  fur: { shape: rough(0.8, 1.3) },
  /** A surface with sharp highlights. */
  metal: { options: { steps: [-0.25, 0.3, 0.62, 0.86] } },
  bone: { options: { light: 0.2 } },
  vapour: { options: { hasNoOutline: true, light: 0.2 }, shape: rough(1.8, 0.85) },
};

type Paint = NonNullable<PartOptions["paint"]>;

/** Glowing markings on the skin. */
const MARKINGS: Readonly<Partial<Record<CreatureDesign["feature"], Paint>>> = {
  /** Separate glowing bubbles. */
  glow: (x, y, z) => {
    const near = (value: number, distance: number) => value - Math.round(value / distance) * distance;
    const row = Math.round(y / 6.4);
    // Shifting x and z by row staggers the bubbles. In row 1, for example, centers lie at x = 3.6
    // and z = -2. Halving z stretches them to twice the length.
    return Math.hypot(near(x + row * 3.4, 7), near(y, 6.4), near(z + row * 2, 8) * 0.5) < 1.7
      ? ACCENT
      : undefined;
  },
  cracks: (x, y, z) =>
    Math.abs(Math.sin((x + z) * 0.7) * 2 + Math.sin(y * 1.5) * 0.7 + y * 0.2) < 0.5 ? ACCENT : undefined,
};

export interface Skin {
  readonly ramp: RampName;
  readonly shape: (solid: Solid) => Solid;
  readonly hasNoOutline?: boolean;
  /** Combines the surface with the options of a part. */
  readonly over: (options?: MassOptions) => PartOptions;
}

/** The surface and markings of a design. */
export function skinOf({ surface, feature }: CreatureDesign): Skin {
  const { options = {}, shape = (solid: Solid) => solid } = SURFACES[surface];
  // Machines have built-in lights instead of markings.
  const marking = surface === "metal" ? undefined : MARKINGS[feature];
  return {
    ramp: "own-body",
    shape,
    hasNoOutline: options.hasNoOutline,
    // Surface options replace those of the part, so chitin turns off `isCalm` even if a part sets
    // it. Light, grain and paint follow the spreads because they combine both sources.
    over: ({ isPale, ...own } = {}) => ({
      ...own,
      ...options,
      light: (own.light ?? 0) + (options.light ?? 0),
      grain: (x, y, z) =>
        (own.grain?.(x, y, z) ?? 0) +
        (options.grain?.(x, y, z) ?? 0) +
        (feature !== "none" && isPale?.(x, y, z) ? 0.7 : 0),
      // The first defined color wins: markings cover the part's own paint, which covers the pale
      // areas.
      paint: (x, y, z) =>
        marking?.(x, y, z) ??
        own.paint?.(x, y, z) ??
        (feature === "none" && isPale?.(x, y, z) ? ACCENT : undefined),
    }),
  };
}

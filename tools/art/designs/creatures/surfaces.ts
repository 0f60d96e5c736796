import type {
  CreatureDesign,
  CreatureSurface,
} from "@halvane/shared/content/designs/creatures/creature-design";
import type { RampName } from "../../drawing/palette";
import type { PartOptions } from "../../figures/render/part";
import type { Solid } from "../../figures/solid/solids";

/** Makes an even surface uneven: tufts of fur, billows of smoke. */
const rough =
  (depth: number, size: number) =>
  (solid: Solid): Solid =>
    solid.isCut
      ? solid
      : {
          ...solid,
          radius: solid.radius + depth,
          distance: (x, y, z) => {
            const wave = Math.sin(x * size) * Math.sin(y * size + 1) * Math.sin(z * size + 2);
            return (solid.distance(x, y, z) - wave * depth) * 0.7;
          },
        };

interface Surface {
  readonly options?: PartOptions;
  readonly shape?: (solid: Solid) => Solid;
}

const every = (value: number, distance: number) =>
  Math.abs(((((value % distance) + distance) % distance) / distance) * 2 - 1);

const SURFACES: Readonly<Record<CreatureSurface, Surface>> = {
  solid: {},
  /** Light falls through and gathers at the lower edge. */
  gel: { options: { steps: [-0.9, -0.3, 0.5, 0.8], grain: (_x, y) => (y < -2 ? 0.9 : 0) } },
  /** Plates that overlap from the head to the tail. */
  chitin: {
    options: {
      isCalm: false,
      steps: [-0.4, 0.1, 0.6, 0.86],
      grain: (_x, _y, z) => (every(z, 4.6) > 0.74 ? -1.1 : every(z, 4.6) < 0.3 ? 0.2 : 0),
    },
  },
  fur: { options: { isCalm: false }, shape: rough(1.1, 1.3) },
  /** Plates with seams, and hard lights. */
  metal: {
    options: {
      isCalm: false,
      steps: [-0.2, 0.3, 0.56, 0.8],
      grain: (x, y) => (every(y + 1, 7) > 0.84 || every(x, 8) > 0.87 ? -1.3 : 0),
    },
  },
  bone: {
    options: {
      isCalm: false,
      light: 0.2,
      paint: (x, y, z) => (y < 1 && Math.abs(x) > 1 && every(z + 1.2, 3.9) > 0.5 ? "ink" : undefined),
    },
  },
  vapour: { options: { hasNoOutline: true, light: 0.2 }, shape: rough(2.4, 0.85) },
};

type Paint = NonNullable<PartOptions["paint"]>;

/** Markings that shine through the skin. */
const MARKINGS: Readonly<Partial<Record<CreatureDesign["feature"], Paint>>> = {
  glow: (x, y, z) =>
    every(x + y * 0.3 + 2, 6) < 0.42 && every(y + 1, 5.6) < 0.44 && every(z, 6) < 0.7
      ? "own-accessory"
      : undefined,
  cracks: (x, y, z) =>
    Math.abs(Math.sin((x + z) * 0.7) * 2 + Math.sin(y * 1.5) * 0.7 + y * 0.2) < 0.5
      ? "own-accessory"
      : undefined,
};

export interface Skin {
  readonly ramp: RampName;
  readonly shape: (solid: Solid) => Solid;
  readonly options: PartOptions;
}

/** How the body of a design looks from near by. */
export function skinOf({ surface, feature }: CreatureDesign): Skin {
  const { options = {}, shape = (solid: Solid) => solid } = SURFACES[surface];
  const marking = MARKINGS[feature];
  return {
    ramp: "own-body",
    shape,
    options: { ...options, paint: (x, y, z) => marking?.(x, y, z) ?? options.paint?.(x, y, z) },
  };
}

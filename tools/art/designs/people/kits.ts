import type { Garment } from "../../figures/figure";
import type { Worn } from "../../figures/portraits/portrait";
import * as uniforms from "../../figures/portraits/uniforms";
import { ball, box, hoop, rod } from "../../figures/solid/solids";
import { childFrame } from "../../figures/solid/vectors";

interface Kit {
  readonly figure: Garment;
  readonly portrait: readonly Worn[];
}

/** Equipment by occupation and genre, so that two raiders in the same jacket look different. */
export const KITS = {
  /** Pieces of tires on the shoulders, with nails through them. */
  nailedTyres: {
    figure: ({ put, torso, look }) => {
      for (const side of [1, -1]) {
        const pad = childFrame(torso, [side * 6.9 * look.wide, 10, 0]);
        put(`tyre${side}`, pad, "rust", [ball(0, 0, 0, 4.2, 3.6, 4.6)], { group: `tyre${side}` });
        put(`nail${side}`, pad, "steel", [rod([side * 2, 2, 0], [side * 5, 5, 0.4], 1.3, 0.5)], {
          group: `nail${side}`,
          weight: 1.4,
        });
      }
    },
    portrait: [uniforms.scrapPlate("rust"), uniforms.scrapPlate("rust", 1)],
  },
  /** A lit ring around the neck, which connects the mask to an air tank on the back. */
  airSupply: {
    figure: ({ put, torso }) => {
      put("bottle", torso, "steel", [rod([0, 3, -6.6], [0, 10, -6.6], 3.2)], {
        group: "bottle",
        paint: (_x, y) => (Math.abs(y - 6.4) < 1 ? "cyan" : undefined),
      });
      put("ring", childFrame(torso, [0, 11.6, 0.6], { x: 12 }), "iron", [hoop(6.2, 1.6)], {
        group: "ring",
        light: 0.2,
      });
      put("gauge", torso, "cyan", [box([0, 7.4, 5.4], [2.2, 1.5, 0.8], 0.4)], {
        group: "gauge",
        light: 0.3,
        weight: 1.3,
      });
    },
    portrait: [uniforms.suitRing("iron", "cyan")],
  },
} as const satisfies Record<string, Kit>;

export type KitName = keyof typeof KITS;

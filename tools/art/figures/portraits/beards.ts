import type { RampName } from "../../drawing/palette";
import { type Card, lightOn } from "./card";
import { outline, places } from "./shapes";

interface Beard {
  /** Outlines, from the back to the front. */
  readonly masses: readonly string[];
  /** Root, bend, tip and width of each lock, one lock per line. */
  readonly locks: string;
}

const MOUSTACHE = `56,79 48,77 41,84 3.4
                   58,79 68,77 76,83 3.6`;

export const BEARDS = {
  moustache: { masses: [], locks: "56,78 48,76 40,83 3.6\n58,78 68,76 76,83 3.8" },
  /** A waxed mustache with its ends turned up. */
  twirled: {
    masses: ["51,87 57,86 64,87 64,95 58,104 52,96"],
    locks: "56,78 46,83 40,74 3.2\n58,78 70,84 78,74 3.4",
  },
  /** A short beard from ear to ear. */
  full: {
    masses: [
      "37,68 40,76 45,80 49,79 51,85 57,87 63,85 66,79 74,79 84,72 88,62 90,74 84,88 72,98 58,101 46,96 39,84",
    ],
    locks: `${MOUSTACHE}
            46,88 48,95 54,101 4
            58,90 58,96 60,103 4.4
            70,88 72,94 66,101 4.4`,
  },
  /** A beard down to the chest. */
  long: {
    masses: [
      "37,66 40,75 46,79 50,78 51,85 57,87 63,85 65,78 74,78 84,71 88,60 92,78 87,96 76,112 61,126 47,112 39,94",
    ],
    locks: `42,80 38,98 52,116 5
            86,76 90,98 72,116 6
            47,88 45,104 57,122 5
            76,86 79,104 64,122 5.5
            56,91 55,108 60,127 5
            67,90 69,108 62,127 5
            ${MOUSTACHE}`,
  },
} as const satisfies Record<string, Beard>;

export type BeardName = keyof typeof BEARDS;

const light = lightOn(66, 92, 36, 52);

export function drawBeard(card: Card, { masses, locks }: Beard, ramp: RampName): void {
  for (const mass of masses) {
    card.shape(outline(mass), ramp, {
      tag: "beard",
      tone: (x, y) => (light(x, y) < 0.15 ? 2 : light(x, y) > 0.8 ? 4 : 3),
    });
  }
  for (const line of locks.trim().split("\n")) {
    const words = line.trim().split(/\s+/);
    card.lock(places(words.slice(0, 3).join(" ")), Number(words[3]), ramp, {
      tag: "beard",
      isDull: true,
      light,
    });
  }
}

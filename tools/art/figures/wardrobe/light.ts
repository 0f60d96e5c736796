import type { Figure } from "../figure";
import type { HeldThing } from "../poses/pose";
import type { Part } from "../render/part";
import { ball, box, rod, type Solid } from "../solid/solids";
import { childFrame, mix, placeIn, WORLD } from "../solid/vectors";

const LIT = { flatTone: 4, hasNoOutline: true } as const;

/** A horizontal ring on the ground. */
const groundRing = (radius: number, width: number): Solid => ({
  center: [0, 0, 0],
  radius: radius + width,
  distance: (x, y, z) => Math.max(Math.abs(Math.hypot(x, z) - radius) - width, Math.abs(y) - 0.4) * 0.8,
});

/** Draws the magic light between the hands, and the circle around the feet. */
export function drawMagic({ look, pose, put, root, hands }: Figure): void {
  const middle = mix(hands.left, hands.right, 0.5);
  const away = placeIn(root, [0, 0, 0]);
  if (pose.magic) {
    const center = mix(middle, placeIn({ ...root, origin: middle }, [0, 1.5, 3]), 1);
    put("magic", WORLD, look.magic, [ball(...center, pose.magic)], { ...LIT, flatTone: 5, group: "magic" });
    const halo = [0, 1, 2].map((index) => {
      const angle = (index / 3) * Math.PI * 2 + pose.magic * 2;
      const reach = pose.magic + 2.6;
      return ball(center[0] + Math.cos(angle) * reach, center[1] + Math.sin(angle) * reach, center[2], 1);
    });
    put("sparks", WORLD, look.magic, halo, { ...LIT, flatTone: 3, group: "magic", weight: 1.4 });
  }
  if (pose.circle) {
    const ground = { ...WORLD, origin: [away[0], 0.5, away[2]] as const };
    // The maximum size is the same for large and small figures, because the space below their feet is about the same.
    const radius = Math.min(pose.circle, 20) / look.zoom;
    const rings = [groundRing(radius, 0.9), ...(pose.circle > 8 ? [groundRing(radius * 0.7, 0.5)] : [])];
    put("circle", ground, look.magic, rings, { ...LIT, flatTone: 3, group: "circle", weight: 1.2 });
  }
}

const HELD: Readonly<Record<HeldThing, Pick<Part, "ramp" | "solids" | "paint">>> = {
  potion: {
    ramp: "scarlet",
    solids: [ball(0, 2.6, 0, 2.6), rod([0, 4, 0], [0, 6.4, 0], 1.1)],
    paint: (_x, y) => (y > 5.6 ? "leather" : y > 4.4 ? "cream" : undefined),
  },
  book: {
    ramp: "plum",
    solids: [box([4, 1, 0.4], [4, 0.5, 3], 0.4)],
    paint: (x, y) => (y > 1.2 && Math.abs(x - 4) > 0.5 ? "cream" : undefined),
  },
  bandage: { ramp: "cream", solids: [rod([0, 1, 1], [11, 0, 1], 1.3), ball(11.6, 0, 1, 2.8)] },
  /** A cross that looks the same from every side. */
  remedy: {
    ramp: "wisp",
    solids: [
      box([6, 8, 2], [4, 1.3, 1.3], 0.3),
      box([6, 8, 2], [1.3, 4, 1.3], 0.3),
      box([6, 8, 2], [1.3, 1.3, 4], 0.3),
    ],
  },
  plank: {
    ramp: "leather",
    solids: [box([6, 1, 1.4], [9, 2, 0.8], 0.4), box([6, -4, 1.4], [8, 1.8, 0.8], 0.4)],
    paint: (x) => (Math.abs(Math.abs(x - 6) - 7) < 0.6 ? "steel" : undefined),
  },
};

/** Draws items that are briefly used, in or between the hands. */
export function drawHeldThing({ pose, put, root, hands }: Figure): void {
  if (!pose.held) return;
  const { ramp, solids, paint } = HELD[pose.held];
  const frame = childFrame({ ...root, origin: hands.right }, [0, 0, pose.held === "potion" ? 0.6 : 1.6]);
  put("held", frame, ramp, solids, { group: "held", paint });
}

/** Turns the body into a shape of light, or into a column. */
export function ghostParts(parts: readonly Part[], { pose, look, root }: Figure): readonly Part[] {
  if (pose.ghost === 1) {
    return parts.map((part) => ({
      ...part,
      ramp: look.magic,
      paint: undefined,
      flatTone: 4,
      group: "ghost",
    }));
  }
  const column = [
    rod([0, 2, 0], [0, 40, 0], 3.4, 0.6),
    ball(-7, 22, 0, 1.1),
    ball(6, 31, 0, 1.2),
    ball(8, 12, 0, 1),
    ball(-5, 9, 2, 1),
  ];
  return [{ id: "column", frame: root, ramp: look.magic, solids: column, ...LIT, flatTone: 5 }];
}

/*
 * Makes head coverings and face gear: the outer call takes the ramp, and the returned function
 * draws on a card. The hood comes in two parts that share one outline, so that a head can be
 * painted between them. Straps and other parts that run beneath something are drawn first, and
 * details such as filters, buttons and insets last. Sizes differ between left and right to suit a
 * turned head.
 */
import type { RampName } from "../../drawing/palette";
import { lightOn } from "./card";
import type { Worn } from "./portrait";
import { outline, oval, places, type Shape } from "./shapes";

const HOOD = outline(
  "14,122 12,96 17,66 22,38 40,14 64,4 88,10 104,32 110,64 115,96 114,122 90,112 64,108 38,112",
);
/**
 * The centre and radii return as plain numbers in the rim calculation of the hood's front. Change
 * them together, or the hem no longer follows the hole.
 */
const OPENING: Shape = oval(62, 61, 27, 39);

/** The dark inside of a hood, behind the head. */
export const hoodBack =
  (ramp: RampName): Worn =>
  (card) =>
    card.shape(HOOD, ramp, { tag: "back", tone: 1 });

/** The front of a hood, which leaves the face free and casts a shadow on it. */
export const hoodFront =
  (ramp: RampName): Worn =>
  (card) => {
    const light = lightOn(62, 52, 50, 56);
    card.shape((x, y) => HOOD(x, y) && !OPENING(x, y), ramp, {
      tag: "hat",
      tone: (x, y) => {
        // The distance from the opening's centre, scaled so that 1 is its edge. Up to 1.12 lies
        // the lit hem, up to 1.2 a dark groove, and beyond that the cloth.
        const rim = Math.hypot((x - 62) / 27, (y - 61) / 39);
        if (rim < 1.12) return x < 60 ? 4 : 3;
        if (rim < 1.2) return 2;
        // Small values form slanting creases about 24 pixels apart. They darken the cloth below y
        // 40 and leave the top of the hood smooth.
        const fold = Math.abs(Math.sin((x - 62) * 0.13 + y * 0.05));
        return light(x, y) < 0.2 || (fold < 0.13 && y > 40) ? 2 : light(x, y) > 0.84 ? 4 : 3;
      },
    });
  };

/** A cap with a peak in the direction of the face. */
export const peakedCap =
  (ramp: RampName): Worn =>
  (card) => {
    const light = lightOn(62, 40, 38, 34);
    card.shape(outline("33,42! 34,24 48,10 68,7 86,13 96,28 97,44! 64,36"), ramp, {
      tag: "hat",
      tone: (x, y) => (light(x, y) > 0.82 ? 4 : light(x, y) < 0.3 ? 2 : 3),
    });
    card
      .line(places("66,8 62,20 60,35"), ramp, 2)
      .shape(oval(67, 8, 3.4, 2.4), ramp, { tag: "hat", tone: 4 });
    // The peak follows the crown, so that it covers the crown's lower edge and the end of the
    // seam.
    card.shape(outline("18,47 28,38 46,34 66,35 78,41 64,43 44,44 28,50"), ramp, {
      tag: "hat",
      tone: (x, y) => (y > 44 - (x - 30) * 0.05 ? 2 : x < 44 ? 4 : 3),
    });
  };

/** A lit glass band over both eyes. */
export const visor =
  (ramp: RampName): Worn =>
  (card) => {
    // The strap is drawn before the glass, which hides its inner end.
    card.line(places("84,60 92,58"), "iron", 2, 4);
    card.shape(outline("33,55 44,52 66,52 84,54! 85,68 76,75 60,72 54,70 44,74 35,70"), ramp, {
      tag: "band",
      tone: (x, y) => {
        // Diagonal reflections that repeat every 34 pixels. At 56,60 the remainder is 2, the
        // brightest stripe; at 60,60 it is 6, the softer one; at 40,60 it is 20, plain glass.
        const stripe = (x + y * 0.8) % 34;
        return y < 56 ? 5 : stripe < 5 ? 6 : stripe < 9 ? 5 : y > 69 ? 2 : 3;
      },
    });
    card.line(places("36,57 44,54 66,54 82,56"), "flash", 4, 1, ["band"]);
  };

/** A gas mask with a filter on each side. */
export const respirator =
  (ramp: RampName): Worn =>
  (card) => {
    card.line(places("74,76 84,68 91,62"), "night", 2, 3).line(places("42,76 37,68"), "night", 2, 3);
    card.shape(outline("42,76 50,70 58,69 68,71 76,77 76,88 66,96 54,97 45,92 41,84"), ramp, {
      tag: "band",
      tone: (x, y) => (y < 75 ? 5 : x < 53 ? 4 : x > 68 || y > 90 ? 2 : 3),
    });
    // Each pair is a centre x and a radius. The filter on the left is smaller because that side of
    // the face is farther away.
    for (const [x, size] of [
      [42, 8],
      [76, 9.4],
    ] as const) {
      card.shape(oval(x, 88, size, size), "night", {
        tag: "band",
        // The filter's centre has the sum x + 88, so the limit of 82 keeps the light to the upper
        // left.
        tone: (px, py) => (px + py < x + 82 ? 4 : 3),
      });
      card.shape(oval(x, 88, size * 0.52, size * 0.52), ramp, { tag: "band", tone: 2 });
    }
    card.shape(oval(57, 84, 4.4, 4), "night", { tag: "band", tone: 3 });
  };

/** Ear cups on a headband. */
export const headphones =
  (ramp: RampName): Worn =>
  (card) => {
    // The space between two ellipses, cut off at y 58. The inner one sits 2 pixels lower, so the
    // band is 7 pixels thick at the top and about 4.6 at the sides.
    const band: Shape = (x, y) =>
      y < 58 &&
      Math.hypot((x - 64) / 37, (y - 52) / 46) < 1 &&
      Math.hypot((x - 64) / 32.4, (y - 54) / 41) > 1;
    card.shape(band, ramp, { tag: "hat", tone: (x) => (x < 54 ? 5 : x < 80 ? 4 : 2) });
    // The far cup is seen nearly edge-on, hence 4.6 against 8.4 for the near one.
    card.shape(oval(33, 62, 4.6, 10), ramp, { tag: "hat", tone: 4 });
    card.shape(oval(92, 62, 8.4, 12), ramp, { tag: "hat", tone: (x) => (x < 92 ? 4 : 2) });
    card.shape(oval(93, 62, 4, 6.4), "cyan", { tag: "hat", tone: (x, y) => (x + y < 153 ? 5 : 3) });
  };

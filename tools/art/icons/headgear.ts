/*
 * Paints headwear icons, mostly as a rounded shell, then bands, brims or plates over its lower
 * edge, then the outline and finally the trim. `dome` supplies the shell for several of them, and
 * `shaded` supplies a left-to-right falloff for straight surfaces. Parts that need a border
 * against the rest are drawn and outlined on a separate surface and then copied in. Every function
 * returns a new surface and shares no state with the others.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { glint, newIcon, orb } from "./brushes";

/** Hats, helmets and masks, seen from the front or a little from the side. */

/** The upper half of a helmet or hat. */
const dome = (icon: Surface, paint: Paint, cx: number, foot: number, rx: number, ry: number) =>
  icon.ball(cx, foot, rx, ry, paint, (_a, b, _c, lit) =>
    b > 0 ? null : lit > 0.86 ? 6 : lit > 0.55 ? 5 : lit > 0.1 ? 4 : lit > -0.15 ? 3 : 2,
  );

/**
 * Returns a callback that takes the column offset, so `width` should match the rectangle it
 * shades. For width 21 the limits are 4.2, 11.55 and 16.8: columns 0 to 4 get 5, 5 to 11 get 4, 12
 * to 16 get 3 and the rest get 2.
 */
const shaded = (width: number) => (i: number) =>
  i < width * 0.2 ? 5 : i < width * 0.55 ? 4 : i < width * 0.8 ? 3 : 2;

export function leatherCap(leather: Paint): Surface {
  const icon = newIcon();
  // The foot is the ball's centre row. Nothing is painted below it, so this shell spans from about
  // row 5 to row 18.
  dome(icon, leather, 16, 18, 11.5, 13);
  icon.poly(corners("9,18 23,18 21,26 11,26"), "umber", 2);
  // The loop draws both ear flaps from their left edge; `x < 10` picks out the left one, which
  // gets the brighter level.
  for (const x of [5, 22])
    icon.poly(
      [
        [x, 17],
        [x + 6, 17],
        [x + 4, 28],
        [x + 1, 28],
      ],
      leather,
      x < 10 ? 4 : 2,
    );
  // The band overlaps the foot of the dome and the tops of the flaps, hiding the joints between
  // them.
  icon.rect(5, 16, 23, 4, leather, (i, j) => (j === 3 ? 1 : i < 8 ? 5 : 3));
  icon.outline();
  icon.line(16, 6, 16, 15, leather, 2).line(11, 8, 9, 15, leather, 2).line(21, 8, 23, 15, leather, 1);
  return icon.rect(15, 17, 3, 2, "gold", 5).rect(8, 27, 1, 4, leather, 1).rect(24, 27, 1, 4, leather, 1);
}

/** An open helmet with a nose guard. */
export function nasalHelm(metal: Paint): Surface {
  const icon = newIcon();
  dome(icon, metal, 16, 19, 11.5, 16);
  icon.rect(10, 19, 12, 8, "umber", 2);
  // Both cheek plates share one callback. For the right plate `6 - i` mirrors the column, so the
  // first test trims the outer lower corner and the second trims the two inner columns from the
  // eighth row down. On the left plate, i 0 and j 8 give 0 + 2, below 3, so that pixel stays
  // empty.
  for (const x of [4, 21])
    icon.rect(x, 18, 7, 11, metal, (i, j) =>
      (x < 10 ? i : 6 - i) + (10 - j) < 3 || (j > 6 && (x < 10 ? 6 - i : i) < 2)
        ? null
        : x < 10
          ? 5 - (i > 3 ? 1 : 0)
          : i < 3
            ? 3
            : 2,
    );
  icon.rect(4, 16, 24, 4, "leather", (i, j) => (j === 3 ? 1 : i < 8 ? 5 : i < 17 ? 4 : 2));
  // The nose guard follows the leather band because it has to overlap the band's lower two rows.
  icon.rect(14, 18, 4, 9, metal, (i) => [6, 5, 3, 2][i]);
  icon.outline();
  // The rivets leave out the middle, where the nose guard begins just below.
  for (const x of [6, 11, 19, 25]) icon.rect(x, 17, 1, 1, "gold", 6);
  return icon.line(16, 4, 16, 15, metal, 6);
}

export function hardHat(paint: Paint): Surface {
  const icon = newIcon();
  dome(icon, paint, 15, 21, 11, 14);
  icon.rect(12, 6, 5, 15, paint, (i) => [6, 6, 5, 4, 2][i]);
  // The brim starts one row above the dome's foot and covers the end of the ridge as well.
  icon.poly(corners("2,20 29,20 31,24 2,24"), paint, (x, y) => (y < 22 ? 6 : x < 20 ? 4 : 3));
  icon.outline();
  return icon.rect(18, 14, 5, 4, "steel", (i) => (i < 2 ? 6 : 4));
}

export function crashHelmet(paint: Paint): Surface {
  const icon = newIcon();
  icon.ball(15, 16, 13, 13, paint, orb);
  icon.rect(9, 22, 19, 6, paint, (i, j) => (j > 4 ? 1 : i < 8 ? 4 : 2));
  icon.outline();
  // The visor comes after `outline()`, so the two lines at level 0 below give it its upper and
  // lower border. Its reflection runs in diagonal bands: 12,12 gets 5, 16,15 gets 4 and 20,16 gets
  // 2.
  icon.poly(corners("12,12 28,12 29,20 12,20"), "night", (x, y) => (x + y < 30 ? 5 : x + y < 33 ? 4 : 2));
  icon.line(12, 12, 28, 12, "night", 0).line(12, 20, 28, 20, "night", 0);
  return icon.poly(corners("5,8 9,4 16,4 8,12"), "bone", 5);
}

/** A knitted mask with an opening for the eyes. */
export function balaclava(cloth: Paint): Surface {
  const icon = newIcon();
  icon.ball(16, 14, 11, 12, cloth, orb).rect(6, 14, 20, 11, cloth, shaded(20));
  icon.poly(corners("7,24 25,24 28,30 4,30"), cloth, (x) => (x < 12 ? 4 : x < 21 ? 3 : 2));
  icon.outline();
  // Darkens every third column by one level to suggest ribs. It works on the shading already
  // there, and has to run before the eye opening so that the skin stays free of stripes.
  for (let x = 7; x < 26; x += 3) icon.shade(x, 4, 1, 25, -1);
  icon.rect(8, 12, 16, 6, "skin", (i, j) => (j === 0 ? 2 : i < 10 ? 3 : 2));
  for (const x of [11, 19]) icon.rect(x, 14, 3, 2, "bone", 6).rect(x + 1, 14, 1, 2, "night", 0);
  return icon.line(10, 12, 13, 13, "night", 1).line(19, 13, 22, 12, "night", 1);
}

/** A helmet made from a saucepan, with the rest of its handle. */
export function scrapHelm(metal: Paint): Surface {
  const icon = newIcon();
  icon
    .line(7, 25, 12, 30, "leather", 4, 2)
    .line(24, 25, 19, 30, "leather", 2, 2)
    .rect(12, 29, 8, 2, "leather", 3);
  // The handle is outlined here without the pot, which is copied over its inner end later.
  icon.rect(25, 16, 6, 5, "oak", (i, j) => (i > 4 ? 6 : j === 0 ? 4 : 2)).outline();
  // The pot is shaded from back to front: the wall, the flat top, then a rim one step wider that
  // covers the wall's lower rows.
  const pot = newIcon()
    .rect(5, 7, 21, 16, metal, shaded(21))
    .ball(15.5, 7, 10.5, 4.5, metal, (a, b) => (Math.hypot(a, b) > 0.78 ? 6 : a + b < 0.2 ? 5 : 4))
    .rect(3, 21, 25, 4, metal, (i, j) => (j === 0 ? 6 : j === 3 ? 1 : shaded(25)(i)))
    .outline();
  pot.rect(22, 16, 2, 1, "gold", 5).rect(22, 19, 2, 1, "gold", 5);
  pot.stamp(8, 13, [".22.", "2112", ".25."], metal).stamp(15, 17, ["33..", ".333"], "rust");
  return icon.blit(pot, 0, 0);
}

/** A hood with round glasses and a filter. */
export function gasMask(cloth: Paint): Surface {
  const icon = newIcon();
  icon.ball(16, 14, 12, 13, cloth, orb);
  icon.poly(corners("5,15 27,15 29,29 3,29"), cloth, (x) => (x < 10 ? 5 : x < 17 ? 4 : x < 23 ? 3 : 2));
  icon.outline();
  // The lenses get no outline; their bright rim comes from the test at 0.72 of the radius.
  for (const x of [10.5, 21.5]) {
    icon.blit(
      newIcon().ball(x, 14, 4.6, 4.6, "night", (a, b) =>
        Math.hypot(a, b) > 0.72 ? 5 : a + b < -0.2 ? 4 : 1,
      ),
      0,
      0,
    );
  }
  // Unlike the lenses, the filter is outlined before it is copied in, so it stands out from the
  // hood and overlaps the lower edge of the lenses.
  icon.blit(
    newIcon()
      .ball(16, 23, 5.4, 5.4, "iron", (a, b) => (Math.hypot(a, b) > 0.7 ? (a + b < 0 ? 5 : 2) : 3))
      .outline(),
    0,
    0,
  );
  for (const x of [14, 16, 18]) icon.rect(x, 21, 1, 5, "night", 0);
  return glint(icon, 9, 12);
}

export function cap(cloth: Paint, badge: Paint = "gold"): Surface {
  const icon = newIcon();
  dome(icon, cloth, 14, 19, 11, 12);
  // The peak is centred six pixels to the right of the dome, which turns the cap sideways. The
  // dark lower part, where b is above 0.35, forms its underside.
  icon.ball(20, 19.5, 11.5, 3.6, cloth, (a, b) => (b > 0.35 ? 1 : a < 0 ? 3 : 5));
  icon.outline();
  icon.line(14, 7, 14, 16, cloth, 2).rect(13, 6, 3, 2, cloth, 2);
  return icon.stamp(8, 11, [".555.", "56655", ".555.", "..5.."], badge);
}

/** A visor that reflects the sky, and a mask below. */
export function flightHelmet(metal: Paint): Surface {
  const icon = newIcon();
  icon
    .ball(16, 14, 12.5, 13, metal, orb)
    .rect(8, 20, 17, 8, "panel", (i, j) => (j > 6 ? 1 : i < 6 ? 5 : i < 12 ? 4 : 2));
  icon.outline();
  // The corner at 16,18 cuts a notch for the nose into the lower edge. The reflection is brightest
  // at the upper left: 8,12 gets 6, 20,15 gets 3 and 24,19 gets 2.
  icon.poly(corners("6,11 26,11 25,20 18,21 16,18 14,21 7,20"), "cyan", (x, y) =>
    x + y < 24 ? 6 : x + y < 27 ? 5 : x + y > 41 ? 2 : 3,
  );
  icon
    .line(6, 10, 26, 10, "night", 1)
    .rect(13, 23, 7, 3, "night", 1)
    .rect(3, 13, 3, 6, "red", 4)
    .rect(26, 13, 3, 6, "red", 2);
  return icon.line(12, 3, 19, 3, "gold", 5, 2);
}

/** A sealed glass helmet with a collar. */
export function sealedHelm(light: Paint): Surface {
  const icon = newIcon();
  icon.ball(16, 13, 12, 12.5, "steel", orb);
  // The smaller dark ball leaves a steel ring around the glass.
  icon.ball(16, 13.5, 9.2, 9, "navy", (a, b) => (a + b < -0.75 ? 5 : a + b < -0.2 ? 2 : 1));
  // The collar has to follow both balls, since it covers the bottom of the steel one from row 23
  // on.
  icon.poly(corners("5,23 27,23 30,30 2,30"), "steel", (x, y) => (y < 25 ? 6 : x < 11 ? 5 : x < 21 ? 4 : 2));
  icon.outline();
  icon.rect(8, 26, 17, 2, light, 5).rect(4, 12, 2, 4, light, 6).rect(26, 12, 2, 4, light, 4);
  return icon.line(11, 9, 14, 7, "steel", 6, 2).line(10, 12, 10, 13, "steel", 6);
}

import type { GenreIconPlan } from "@halvane/shared/content/packs/planning/icons";
import type { Paint } from "../../drawing/paints";
import { DEEDS } from "../../icons/deeds";
import { GLYPHS, type Glyph, lowered, raised } from "../../icons/glyphs";

type Sign = (tint: Paint) => Glyph;
const always =
  (glyph: Glyph): Sign =>
  () =>
    glyph;

/** The picture for each motif if the icon has no other content. */
const MOTIFS: Readonly<Record<string, Sign>> = {
  down: (tint) => lowered(GLYPHS.star(tint)),
  droplet: (tint) => GLYPHS.drop(tint),
  flame: always(GLYPHS.flame),
  frost: always(GLYPHS.frost),
  leaf: (tint) => DEEDS.leaf(tint),
  light: always(GLYPHS.sun),
  none: (tint) => GLYPHS.star(tint),
  shadow: always(GLYPHS.moon),
  skull: always(GLYPHS.skull),
  spark: always(GLYPHS.bolt),
  up: (tint) => raised(GLYPHS.star(tint)),
  wind: always(GLYPHS.gust),
};

/** Skills and status effects with their own picture, by a word in their id. */
const OWN: Readonly<Record<string, Sign>> = {
  "power-strike": always(GLYPHS.heavySlash),
  whirlwind: always(GLYPHS.spin),
  fireball: always(DEEDS.ball("fire")),
  "ice-lance": always(DEEDS.lances("cyan")),
  "field-repair": always(DEEDS.spanner),
  heal: always(GLYPHS.cross),
  blessing: always(GLYPHS.both(GLYPHS.halo, GLYPHS.sun)),
  entangle: always(GLYPHS.vine),
  "aimed-shot": always(GLYPHS.shot),

  firebomb: always(GLYPHS.both(GLYPHS.burst, GLYPHS.flame)),
  flashbang: always(DEEDS.flash),
  haymaker: always(DEEDS.fist),
  "cheap-shot": always(DEEDS.boot),
  "patch-up": always(DEEDS.plaster),
  "second-wind": always(
    GLYPHS.both(
      GLYPHS.gust,
      raised(() => {}),
    ),
  ),
  "take-cover": always(GLYPHS.shield("steel")),
  "case-the-joint": always(GLYPHS.eye),
  "shout-down": always(DEEDS.horn),

  "caustic-cloud": (tint) => DEEDS.fumes(tint),
  "hard-swing": always(GLYPHS.swing),
  "gut-shot": always(DEEDS.target("steel")),
  "field-care": always(DEEDS.plaster),
  "pull-through": always(GLYPHS.heart),
  "hold-the-line": always(GLYPHS.shield("iron")),
  "read-the-ground": always(GLYPHS.eye),
  "cull-the-blight": always(GLYPHS.both(DEEDS.leaf("moss"), GLYPHS.slash)),

  suppressing: always(DEEDS.bullets("steel")),
  "point-blank": always(DEEDS.target("ember")),
  nanite: (tint) => DEEDS.cells(tint),
  "shield-matrix": always(GLYPHS.both(GLYPHS.shield("blue"), GLYPHS.bubble)),
  "deep-scan": (tint) => DEEDS.scan(tint),

  bleeding: always(GLYPHS.drop("ruby")),
  poisoned: always(GLYPHS.skull),
  blessed: always(GLYPHS.both(GLYPHS.halo, GLYPHS.sun)),
  cursed: always(GLYPHS.moon),
  strengthened: always(raised(GLYPHS.sword)),
  weakened: always(lowered(GLYPHS.sword)),
  hastened: always(GLYPHS.onward),
  stunned: always(GLYPHS.star("gold")),
  winded: always(lowered(GLYPHS.gust)),
  braced: always(raised(GLYPHS.shield("steel"))),
  rattled: always(lowered(GLYPHS.eye)),
  wired: always(raised(GLYPHS.bolt)),
  blighted: always(GLYPHS.rot),
  spent: always(GLYPHS.sleep),
  "dug-in": always(raised(GLYPHS.shield("iron"))),
  exposed: always(lowered(GLYPHS.shield("bone"))),
  irradiated: always(DEEDS.trefoil("gold")),
  hypoxia: always(lowered(GLYPHS.lungs)),
  stimmed: always(raised(GLYPHS.heart)),
};

export function signOf({ spec, motif }: GenreIconPlan, tint: Paint): Glyph {
  const own = Object.keys(OWN).find((word) => spec.id.includes(word));
  const sign = own ? OWN[own]! : MOTIFS[motif];
  if (!sign) throw new Error(`Unknown sign "${motif}".`);
  return sign(tint);
}

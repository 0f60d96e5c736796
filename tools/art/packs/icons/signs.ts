/*
 * Chooses the symbol that is drawn on the plate of a skill or status effect. A word in the id
 * selects a symbol of its own, and otherwise the motif decides. Both tables hold functions from a
 * tint to a glyph, so a symbol can either follow the tint or ignore it. The result is a function
 * that the caller applies to the icon.
 */
import type { GenreIconPlan } from "@halvane/shared/content/packs/planning/icons";
import type { Paint } from "../../drawing/paints";
import { ACTION_GLYPHS } from "../../icons/action-glyphs";
import { GLYPHS, type Glyph, lowered, raised } from "../../icons/glyphs";

type Sign = (tint: Paint) => Glyph;
/**
 * Wraps a glyph with fixed colors so that it fits into the tables. The glyph is made once, when
 * the table is built, and is the same for every tint.
 */
const always =
  (glyph: Glyph): Sign =>
  () =>
    glyph;

/** The default symbol for each motif. */
const MOTIFS: Readonly<Record<string, Sign>> = {
  // The same star serves for up, down and no motif, and the lowered or raised version tells them
  // apart.
  down: (tint) => lowered(GLYPHS.star(tint)),
  droplet: (tint) => GLYPHS.drop(tint),
  flame: always(GLYPHS.flame),
  frost: always(GLYPHS.frost),
  leaf: (tint) => ACTION_GLYPHS.leaf(tint),
  light: always(GLYPHS.sun),
  // This entry is needed because icons without a motif still get a symbol here, unlike the emblems
  // of things.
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
  fireball: always(ACTION_GLYPHS.ball("fire")),
  "ice-lance": always(ACTION_GLYPHS.lances("cyan")),
  "field-repair": always(ACTION_GLYPHS.spanner),
  heal: always(GLYPHS.cross),
  blessing: always(GLYPHS.both(GLYPHS.halo, GLYPHS.sun)),
  entangle: always(GLYPHS.vine),
  "aimed-shot": always(GLYPHS.shot),

  firebomb: always(GLYPHS.both(GLYPHS.burst, GLYPHS.flame)),
  flashbang: always(ACTION_GLYPHS.flash),
  haymaker: always(ACTION_GLYPHS.fist),
  "cheap-shot": always(ACTION_GLYPHS.boot),
  "patch-up": always(ACTION_GLYPHS.plaster),
  "second-wind": always(
    GLYPHS.both(
      GLYPHS.gust,
      raised(() => {}),
    ),
  ),
  "take-cover": always(GLYPHS.shield("steel")),
  "case-the-joint": always(GLYPHS.eye),
  "shout-down": always(ACTION_GLYPHS.horn),

  "caustic-cloud": (tint) => ACTION_GLYPHS.fumes(tint),
  "hard-swing": always(GLYPHS.swing),
  "gut-shot": always(ACTION_GLYPHS.target("steel")),
  "field-care": always(ACTION_GLYPHS.plaster),
  "pull-through": always(GLYPHS.heart),
  "hold-the-line": always(GLYPHS.shield("iron")),
  "read-the-ground": always(GLYPHS.eye),
  "cull-the-blight": always(GLYPHS.both(ACTION_GLYPHS.leaf("moss"), GLYPHS.slash)),

  suppressing: always(ACTION_GLYPHS.bullets("steel")),
  "point-blank": always(ACTION_GLYPHS.target("ember")),
  // One of the few entries here that follow the tint. Most of the others keep their colors in
  // every genre.
  nanite: (tint) => ACTION_GLYPHS.cells(tint),
  "shield-matrix": always(GLYPHS.both(GLYPHS.shield("blue"), GLYPHS.bubble)),
  "deep-scan": (tint) => ACTION_GLYPHS.scan(tint),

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
  irradiated: always(ACTION_GLYPHS.trefoil("gold")),
  hypoxia: always(lowered(GLYPHS.lungs)),
  stimmed: always(raised(GLYPHS.heart)),
};

export function signOf({ spec, motif }: GenreIconPlan, tint: Paint): Glyph {
  // Finds the first key that occurs anywhere in the id, in the order of the table. A short word
  // such as "heal" also matches inside longer ones, so check existing ids before adding a key.
  const own = Object.keys(OWN).find((word) => spec.id.includes(word));
  // The word goes before the motif: an id with "nanite" shows cells even if its motif is the
  // skull.
  const sign = own ? OWN[own]! : MOTIFS[motif];
  // Reached when no word matches and the motif is not in the table. A new motif needs an entry
  // there before it can be used.
  if (!sign) throw new Error(`Unknown sign "${motif}".`);
  return sign(tint);
}

/*
 * Maps the id of each effect to its drawing function. The functions are stored without being
 * called, so loading the table draws none of these effects.
 */
import { dodgeDust, guardImpact, heavySlash, impact, swordSlash } from "./hits";
import { buff, corruption, debuff, healing, summon } from "./spells";
import { areaMarker, warning } from "./warnings";

export const EFFECTS = {
  "effect-sword-slash": swordSlash,
  "effect-heavy-slash": heavySlash,
  "effect-impact": impact,
  "effect-guard-impact": guardImpact,
  "effect-dodge-dust": dodgeDust,
  "effect-healing": healing,
  "effect-buff": buff,
  "effect-debuff": debuff,
  "effect-corruption": corruption,
  "effect-summon": summon,
  "effect-warning": warning,
  "effect-aoe-marker": areaMarker,
};

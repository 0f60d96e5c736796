import type { Score } from "../score/score";
import { barrow as fantasyBarrow } from "./fantasy/barrow";
import { battle as fantasyBattle } from "./fantasy/battle";
import { greenMan as fantasyGreenMan } from "./fantasy/green-man";
import { greenhollow as fantasyGreenhollow } from "./fantasy/greenhollow";
import { victory as fantasyVictory } from "./fantasy/victory";
import { highStreet as modernHighStreet } from "./modern/high-street";
import { indoors as modernIndoors } from "./modern/indoors";
import { sorted as modernSorted } from "./modern/sorted";
import { trouble as modernTrouble } from "./modern/trouble";
import { undercroft as modernUndercroft } from "./modern/undercroft";
import { commons as postApocCommons } from "./post-apoc/commons";
import { deep as postApocDeep } from "./post-apoc/deep";
import { held as postApocHeld } from "./post-apoc/held";
import { longhouse as postApocLonghouse } from "./post-apoc/longhouse";
import { raid as postApocRaid } from "./post-apoc/raid";
import { alert as sciFiAlert } from "./sci-fi/alert";
import { derelict as sciFiDerelict } from "./sci-fi/derelict";
import { lab as sciFiLab } from "./sci-fi/lab";
import { secured as sciFiSecured } from "./sci-fi/secured";
import { station as sciFiStation } from "./sci-fi/station";

/** The music of the genre packs by track id. */
export const PACK_SCORES: Readonly<Record<string, Score>> = {
  "fantasy-greenhollow": fantasyGreenhollow,
  "fantasy-green-man": fantasyGreenMan,
  "fantasy-barrow": fantasyBarrow,
  "fantasy-battle": fantasyBattle,
  "fantasy-victory": fantasyVictory,
  "modern-high-street": modernHighStreet,
  "modern-indoors": modernIndoors,
  "modern-undercroft": modernUndercroft,
  "modern-trouble": modernTrouble,
  "modern-sorted": modernSorted,
  "post-apoc-commons": postApocCommons,
  "post-apoc-longhouse": postApocLonghouse,
  "post-apoc-deep": postApocDeep,
  "post-apoc-raid": postApocRaid,
  "post-apoc-held": postApocHeld,
  "sci-fi-station": sciFiStation,
  "sci-fi-lab": sciFiLab,
  "sci-fi-derelict": sciFiDerelict,
  "sci-fi-alert": sciFiAlert,
  "sci-fi-secured": sciFiSecured,
};

import type { Score } from "../score/score";
import { battle } from "./starter/battle";
import { boss } from "./starter/boss";
import { cave } from "./starter/cave";
import { dungeon } from "./starter/dungeon";
import { ending } from "./starter/ending";
import { field } from "./starter/field";
import { forest } from "./starter/forest";
import { inn } from "./starter/inn";
import { sad } from "./starter/sad";
import { shop } from "./starter/shop";
import { tense } from "./starter/tense";
import { title } from "./starter/title";
import { town } from "./starter/town";
import { victory } from "./starter/victory";

/** The music of the starter library by track id. */
export const STARTER_SCORES: Readonly<Record<string, Score>> = {
  battle,
  boss,
  cave,
  dungeon,
  ending,
  field,
  forest,
  inn,
  sad,
  shop,
  tense,
  title,
  town,
  victory,
};

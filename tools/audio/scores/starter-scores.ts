import type { Score } from "../score/score";
import { battle } from "./battle";
import { boss } from "./boss";
import { cave } from "./cave";
import { dungeon } from "./dungeon";
import { ending } from "./ending";
import { field } from "./field";
import { forest } from "./forest";
import { inn } from "./inn";
import { sad } from "./sad";
import { shop } from "./shop";
import { tense } from "./tense";
import { title } from "./title";
import { town } from "./town";
import { victory } from "./victory";

/** The starter library's music by the id of its track. */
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

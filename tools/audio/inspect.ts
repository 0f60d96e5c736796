/*
 * Joins the music specs of the starter and the packs with their scores by id, reads each selected
 * score together with the plan made from its spec, and logs the result with its faults marked by
 * `!`.
 */
import { PACKS } from "@halvane/shared/content/packs/registry";
import { STARTER_MUSIC_SPECS } from "@halvane/shared/content/starter/audio/starter-tracks";
import { planGenreAudio } from "@halvane/shared/content/starter/audio/track-plan";
import { printScore } from "./measures/print-score";
import { findScoreFaults } from "./measures/score-faults";
import { readScore } from "./score/read-score";
import { PACK_SCORES } from "./scores/pack-scores";
import { STARTER_SCORES } from "./scores/starter-scores";

/** Prints the notes and composition errors of all pieces whose id contains a word, without rendering them. */
const words = process.argv.slice(2);
const scores = { ...STARTER_SCORES, ...PACK_SCORES };
for (const spec of [...STARTER_MUSIC_SPECS, ...PACKS.flatMap(({ audioSpecs }) => audioSpecs)]) {
  const score = scores[spec.id];
  // Without arguments `words` is empty, so `some` matches nothing and nothing is printed. Specs
  // that have no score are passed over silently.
  if (!score || !words.some((word) => spec.id.includes(word))) continue;
  const music = readScore(score, planGenreAudio(spec));
  console.log(`\n${spec.id}\n${printScore(music)}`);
  for (const fault of findScoreFaults(score, music)) console.log(`! ${fault}`);
}

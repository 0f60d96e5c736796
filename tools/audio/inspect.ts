import { STARTER_MUSIC_SPECS } from "@halvane/shared/content/starter/audio/starter-tracks";
import { planGenreAudio } from "@halvane/shared/content/starter/audio/track-plan";
import { printScore } from "./measures/print-score";
import { findScoreFaults } from "./measures/score-faults";
import { readScore } from "./score/read-score";
import { STARTER_SCORES } from "./scores/starter-scores";

/** Prints the notes of the named pieces and what is wrong with them, without playing anything. */
const words = process.argv.slice(2);
for (const spec of STARTER_MUSIC_SPECS.filter(({ id }) => words.length === 0 || words.includes(id))) {
  const score = STARTER_SCORES[spec.id];
  if (!score) continue;
  const music = readScore(score, planGenreAudio(spec));
  console.log(`\n${spec.id}\n${printScore(music)}`);
  for (const fault of findScoreFaults(score, music)) console.log(`! ${fault}`);
}

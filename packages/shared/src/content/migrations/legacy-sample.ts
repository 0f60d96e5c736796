import type { ProjectBundle } from "../../model/bundle";

/** All titles that the sample game has had, including the current one. */
const LEGACY_SAMPLE_TITLES: readonly string[] = [
  "Nerio versus Zombies",
  "Nerio vs. Zombies",
  "Nerio vs Zombies",
  "Tobble vs. Zombies",
  "Tobble versus Zombies",
];

/** Whether a project was created from the sample game, judging by its title and its hero. */
export function isLegacyBundledSample({ manifest, database }: ProjectBundle): boolean {
  return (
    LEGACY_SAMPLE_TITLES.includes(manifest.gameTitle) &&
    database.actors.some(({ id }) => id === "actor-nerio" || id === "actor-tobble")
  );
}

import type { ProjectBundle } from "../../model/bundle";

/** What the sample game has been called, today's title included. */
const LEGACY_SAMPLE_TITLES: readonly string[] = [
  "Nerio versus Zombies",
  "Nerio vs. Zombies",
  "Nerio vs Zombies",
  "Tobble vs. Zombies",
  "Tobble versus Zombies",
];

/** Whether a project began as the sample game, by its title and its hero. */
export function isLegacyBundledSample({ manifest, database }: ProjectBundle): boolean {
  return (
    LEGACY_SAMPLE_TITLES.includes(manifest.gameTitle) &&
    database.actors.some(({ id }) => id === "actor-nerio" || id === "actor-tobble")
  );
}

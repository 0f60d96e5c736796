import type { Actor } from "@halvane/shared/model/actors";
import { experienceForLevel, maximumLevel } from "@halvane/shared/rules/levels";
import { useMemo } from "react";

/** Invalid curve values can make the experience NaN. The line then stays at the bottom. */
const heightOf = (experience: number, highest: number) => (experience / highest) * HEIGHT || 0;

const WIDTH = 300;
const HEIGHT = 80;
const POINTS = 60;

/** Draws the experience needed for each level as a line. */
export function LevelCurve({ actor }: { actor: Actor }) {
  const line = useMemo(() => {
    const first = actor.startingLevel;
    const span = maximumLevel(actor) - first || 1;
    const highest = Math.max(1, experienceForLevel(actor, first + span));
    return Array.from({ length: POINTS + 1 }, (_, index) => {
      const gained = Math.round((span * index) / POINTS);
      const y = HEIGHT - heightOf(experienceForLevel(actor, first + gained), highest);
      return `${((gained / span) * WIDTH).toFixed(1)},${y.toFixed(1)}`;
    }).join(" ");
  }, [actor]);
  return (
    <svg
      className="level-curve"
      viewBox={`0 0 ${WIDTH} ${HEIGHT}`}
      preserveAspectRatio="none"
      aria-hidden="true"
    >
      <polygon points={`0,${HEIGHT} ${line} ${WIDTH},${HEIGHT}`} />
      <polyline points={line} />
    </svg>
  );
}

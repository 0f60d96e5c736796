import { someCommand } from "../../events/visit-commands";
import type { MapEvent } from "../../model/map-events";
import type { CheckedProject } from "../checked-project";
import { type Issues, warning } from "../issue";

/** Reports maps whose events start a separate-arena battle although the map has no battle background. */
export function* checkBattleBackgrounds({ maps, memory }: CheckedProject): Issues {
  for (const map of maps) {
    if (map.battleBackgroundAssetId || !memory.getOrCompute(startArenaBattle, map.events)) continue;
    yield warning(
      `map-battle-background:${map.id}`,
      `Map: ${map.name}`,
      "This map hosts a separate-arena battle but has no battle background, so the arena renders on an empty backdrop.",
      "Assign a battle background or switch the encounter to on-map.",
    );
  }
}

function startArenaBattle(events: readonly MapEvent[]): boolean {
  return someCommand(
    events.flatMap(({ pages }) => pages.flatMap(({ commands }) => commands)),
    (command) => command.type === "startBattle" && command.battleMode === "separate-arena",
  );
}

import { visitCommands } from "../events/visit-commands";
import type { MapEvent } from "../model/map-events";
import type { CheckedProject } from "./checked-project";
import { type Issues, warning } from "./issue";

/** Maps whose own events start a battle on a screen apart need something to draw behind it. */
export function* checkBattleBackgrounds({ maps, memory }: CheckedProject): Issues {
  for (const map of maps) {
    if (map.battleBackgroundAssetId || !memory.recall(startArenaBattle, map.events)) continue;
    yield warning(
      `map-battle-background:${map.id}`,
      `Map: ${map.name}`,
      "This map hosts a separate-arena battle but has no battle background, so the arena renders on an empty backdrop.",
      "Assign a battle background or switch the encounter to on-map.",
    );
  }
}

export function* checkMusic({ maps, assets, audio }: CheckedProject): Issues {
  const isPlayed = maps.some((map) => map.musicAssetId || map.battleMusicAssetId);
  const isInStock =
    assets.some((asset) => asset.category === "music") ||
    audio.some((entry) => entry.category === "music" || entry.category === "battle-music");
  if (isPlayed || isInStock) return;
  yield warning(
    "map-music-none",
    "Maps",
    "No map has music and the project contains no music assets, so the game plays in silence.",
    "Import a music track and assign it to the starting map; later maps inherit the previous track until changed.",
  );
}

function startArenaBattle(events: readonly MapEvent[]): boolean {
  let found = false;
  for (const page of events.flatMap((event) => event.pages)) {
    visitCommands(page.commands, (command) => {
      found ||= command.type === "startBattle" && command.battleMode === "separate-arena";
    });
  }
  return found;
}

/*
 * Yields a single warning for the whole project if its maps name no music or battle music and it
 * has none in stock.
 */
import type { CheckedProject } from "../checked-project";
import { type Issues, warning } from "../issue";

export function* checkMusic({ maps, assets, audio }: CheckedProject): Issues {
  const isPlayed = maps.some((map) => map.musicAssetId || map.battleMusicAssetId);
  const isInStock =
    assets.some((asset) => asset.category === "music") ||
    audio.some((entry) => entry.category === "music" || entry.category === "battle-music");
  // One track in stock is enough to prevent the warning, even if no map uses it.
  if (isPlayed || isInStock) return;
  yield warning(
    "map-music-none",
    "Maps",
    "No map has music and the project contains no music assets, so the game plays in silence.",
    "Import a music track and assign it to the starting map; later maps inherit the previous track until changed.",
  );
}

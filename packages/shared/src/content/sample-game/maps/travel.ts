import type { EventCommand } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent } from "../writing/event-builders";

/** Out of doors the journey has its tune and its fights, and those a backdrop of the place. */
export function setFightScenery(map: GameMap, backdrop: string): void {
  map.musicAssetId = "asset-music-field";
  map.battleMusicAssetId = "asset-music-battle";
  map.battleBackgroundAssetId = `asset-background-${backdrop}`;
}

/** Where a road leaves the map. Nothing is drawn there: the road itself tells. */
export const wayOut = (id: string, name: string, [x, y]: [number, number], leave: EventCommand): MapEvent =>
  mapEvent(`event-${id}`, name, x, y, [eventPage(`page-${id}`, [leave], { collision: false })]);

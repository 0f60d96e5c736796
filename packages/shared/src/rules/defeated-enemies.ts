import { ownValue } from "../model/own-value";
import type { SaveData } from "./save-data";

type DefeatedEnemies = Pick<SaveData, "defeatedPersistentEnemies" | "defeatedEnemiesByMap">;

/**
 * Checks both map id and event id, because event ids are unique only within a map. Old saves don't have the map id,
 * so their events count as defeated on every map.
 */
export function isEnemyDefeated(defeated: DefeatedEnemies, mapId: string, eventId: string): boolean {
  if (!defeated.defeatedPersistentEnemies.includes(eventId)) return false;
  if (ownValue(defeated.defeatedEnemiesByMap, mapId)?.includes(eventId)) return true;
  return !Object.values(defeated.defeatedEnemiesByMap).some((eventIds) => eventIds.includes(eventId));
}

/**
 * Records a defeated map event in place. Pass only ids of map events, because saving fails if an id has a different
 * format.
 */
export function recordDefeatedEnemy(defeated: DefeatedEnemies, mapId: string, eventId: string): void {
  if (!defeated.defeatedPersistentEnemies.includes(eventId)) defeated.defeatedPersistentEnemies.push(eventId);
  const eventIds = ownValue(defeated.defeatedEnemiesByMap, mapId) ?? [];
  if (!eventIds.includes(eventId)) eventIds.push(eventId);
  defeated.defeatedEnemiesByMap[mapId] = eventIds;
}

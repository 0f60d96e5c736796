import { ownValue } from "../model/own-value";
import type { SaveData } from "./save-data";

type DefeatedEnemies = Pick<SaveData, "defeatedPersistentEnemies" | "defeatedEnemiesByMap">;

/** Event ids are unique only within a map. A save from before maps were noted knows no map for the event. */
export function isEnemyDefeated(defeated: DefeatedEnemies, mapId: string, eventId: string): boolean {
  if (!defeated.defeatedPersistentEnemies.includes(eventId)) return false;
  if (ownValue(defeated.defeatedEnemiesByMap, mapId)?.includes(eventId)) return true;
  return !Object.values(defeated.defeatedEnemiesByMap).some((eventIds) => eventIds.includes(eventId));
}

/** Notes a beaten map event in place. Only ids of map events belong here: others could not be saved. */
export function recordDefeatedEnemy(defeated: DefeatedEnemies, mapId: string, eventId: string): void {
  if (!defeated.defeatedPersistentEnemies.includes(eventId)) defeated.defeatedPersistentEnemies.push(eventId);
  const eventIds = ownValue(defeated.defeatedEnemiesByMap, mapId) ?? [];
  if (!eventIds.includes(eventId)) eventIds.push(eventId);
  defeated.defeatedEnemiesByMap[mapId] = eventIds;
}

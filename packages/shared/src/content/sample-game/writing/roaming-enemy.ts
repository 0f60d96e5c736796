import type { CommandOfType } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import { eventPage, mapEvent } from "../../event-builders";

interface Prowler {
  /** The enemy's animation set on the map. */
  looks: string;
  gait?: "walk" | "run";
  movement?: MapEvent["movement"];
  battleMode?: CommandOfType<"startBattle">["battleMode"];
  enemyIds: string[];
}

/** An enemy that moves around the map. Touching it starts a battle, and once defeated it doesn't return. */
export function roamingEnemy(
  id: string,
  name: string,
  x: number,
  y: number,
  { looks, gait = "walk", movement = "approach", battleMode = "separate-arena", enemyIds }: Prowler,
): MapEvent {
  const page = eventPage(`page-${id}`, [{ type: "startBattle", enemyIds, battleMode }], {
    trigger: "player-touch",
    collision: false,
  });
  return mapEvent(`event-${id}`, name, x, y, [page], {
    spriteAssetId: `asset-sprite-${looks}-idle`,
    animationSetId: looks,
    animationAction: gait,
    movement,
  });
}

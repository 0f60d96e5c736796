import type { Point } from "@halvane/shared/model/identifiers";
import type { SaveData } from "@halvane/shared/rules/save-data";
import { runtimeStateToSave } from "../saves/save-conversion";
import { lastingStatuses } from "../systems/battle/battle-outcome";
import type { GameScene } from "./game-scene";
import { playingTracks } from "./saved-tracks";
import { captureVisit } from "./visit-state";

/**
 * Creates a save of the current game. During a battle, statuses that end with the battle are left out. In an arena,
 * the save contains the player's position on the map. `place` replaces the player's position.
 */
export function currentSave(scene: GameScene, slot: number, place?: Readonly<Point>): SaveData {
  const { state, world, bundle, layers } = scene;
  const { returnPosition, battleMode } = world;
  const { x, y } = place ?? returnPosition ?? state.playerPosition;
  const kept = {
    ...state,
    ...playingTracks(scene),
    pictures: layers.pictures.kept,
    ...captureVisit(scene, { x, y }),
    playerDirection: returnPosition?.direction ?? world.playerDirection,
    currentMapId: returnPosition?.mapId ?? state.currentMapId,
    playerPosition: { x, y },
    ...(battleMode && { actorStatusEffectIds: lastingStatuses(state, bundle) }),
  };
  return runtimeStateToSave(bundle, kept, slot);
}

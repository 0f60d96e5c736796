import type { Point } from "@halvane/shared/model/identifiers";
import type { SaveData } from "@halvane/shared/rules/save-data";
import { runtimeStateToSave } from "../saves/save-conversion";
import { lastingStatuses } from "../systems/battle/battle-outcome";
import type { GameScene } from "./game-scene";
import { keptVisit } from "./kept-visit";
import { playingTracks } from "./saved-tracks";

/**
 * The game as somebody can go on from it: an arena is no place to come back to, and what a fight has done to the party
 * wears off with it. `place`: where the player is to stand, if not where he does.
 */
export function currentSave(scene: GameScene, slot: number, place?: Readonly<Point>): SaveData {
  const { state, world, bundle, layers } = scene;
  const { returnPosition, battleMode } = world;
  const { x, y } = place ?? returnPosition ?? state.playerPosition;
  const kept = {
    ...state,
    ...playingTracks(scene),
    pictures: layers.pictures.kept,
    ...keptVisit(scene, { x, y }),
    playerDirection: returnPosition?.direction ?? world.playerDirection,
    currentMapId: returnPosition?.mapId ?? state.currentMapId,
    playerPosition: { x, y },
    ...(battleMode && { actorStatusEffectIds: lastingStatuses(state, bundle) }),
  };
  return runtimeStateToSave(bundle, kept, slot);
}

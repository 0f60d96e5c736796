import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import {
  type AccessibilitySettingsStore,
  sharedAccessibilitySettingsStore,
} from "./core/accessibility-settings";
import type { GameScene } from "./scenes/game-scene";
import { loadMap } from "./scenes/map-loading";
import type { AudioSnapshot } from "./sound/audio-mixer";

export interface DebugSnapshot {
  mapId: string;
  controlledActorId: string;
  partyActorIds: string[];
  /** In tiles. */
  position: Point;
  direction: string;
  animationKey?: string;
  followerActorIds: string[];
  busy: boolean;
  audio?: AudioSnapshot;
}

/** Looks into the running game and drives it; for tests and debugging only. */
export interface DebugInterface {
  bundle: ProjectBundle;
  accessibility: AccessibilitySettingsStore;
  snapshot(): DebugSnapshot;
  transfer(mapId: string, x: number, y: number): void;
}

export function createDebugInterface(scene: GameScene): DebugInterface {
  return {
    bundle: scene.bundle,
    accessibility: sharedAccessibilitySettingsStore(),
    snapshot: () => snapshot(scene),
    transfer(mapId, x, y) {
      if (!scene.records.maps.has(mapId)) throw new Error(`Map "${mapId}" does not exist.`);
      scene.state.playerPosition = { x, y };
      loadMap(scene, mapId);
    },
  };
}

function snapshot({ state, world }: GameScene): DebugSnapshot {
  const animationKey = world.player?.anims.currentAnim?.key;
  return {
    mapId: state.currentMapId,
    controlledActorId: world.controlledActorId,
    partyActorIds: [...state.partyActorIds],
    position: { ...state.playerPosition },
    direction: world.playerDirection,
    ...(animationKey && { animationKey }),
    followerActorIds: world.partyFollowers.map(({ actorId }) => actorId),
    busy: world.busy,
    ...(world.audio && { audio: world.audio.snapshot() }),
  };
}

import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { MapEvent } from "@halvane/shared/model/map-events";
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
  /** As an event of the map when there is one with the id. Ends when the commands have. */
  runCommands(commands: readonly EventCommand[], eventId?: string): Promise<void>;
  /** Runs the page that applies to the event now. */
  runEvent(eventId: string): Promise<void>;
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
    runCommands: (commands, eventId = "debug-event") =>
      scene.eventSystem.run(eventOf(scene, eventId) ?? { id: eventId, name: eventId }, commands),
    async runEvent(eventId) {
      const event = eventOf(scene, eventId);
      if (!event) throw new Error(`Event "${eventId}" does not exist on this map.`);
      const page = event.pages[scene.eventSystem.activePageIndex(event)];
      if (!page) throw new Error(`Event "${eventId}" has no active page.`);
      await scene.eventSystem.run(event, page.commands);
    },
  };
}

function eventOf({ map }: GameScene, eventId: string): MapEvent | undefined {
  return map?.events.find(({ id }) => id === eventId);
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

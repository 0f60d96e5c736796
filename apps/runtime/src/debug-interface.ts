import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { MapEvent } from "@halvane/shared/model/map-events";
import {
  type AccessibilitySettingsStore,
  sharedAccessibilitySettingsStore,
} from "./core/accessibility-settings";
import { initializeActorProgress } from "./core/actor-progress";
import type { BattleMode, BattleOutcome } from "./core/game-world";
import { requireMap } from "./core/project-records";
import { type DebugSnapshot, debugSnapshot } from "./debug-snapshot";
import { runBattle } from "./scenes/battle/battles";
import { performRangedSkill, playPlayerAction } from "./scenes/battle/player-actions";
import { performPrimaryAttack } from "./scenes/battle/player-combo";
import type { GameScene } from "./scenes/game-scene";
import { setDebugVisible } from "./scenes/hud";
import { loadMap } from "./scenes/map-loading";
import { createFollowers } from "./scenes/spawning";

/**
 * Inspects and controls the running game, for tests and debugging only. Its methods don't wait for files to load:
 * await `loadAllFiles` first.
 */
export interface DebugInterface {
  bundle: ProjectBundle;
  accessibility: AccessibilitySettingsStore;
  snapshot(): DebugSnapshot;
  loadAllFiles(): Promise<void>;
  /** Counts as a new visit, even to the map where the player already is. */
  transfer(mapId: string, x: number, y: number): void;
  recruit(actorIds: readonly string[]): void;
  startBattle(enemyIds: readonly string[], mode: BattleMode, troopId?: string): Promise<BattleOutcome>;
  defeatEnemies(): void;
  tryEscape(): void;
  performAction(action: "attack" | "ranged" | "dodge"): void;
  /** Plays the controlled character's animation for this action. */
  playAction(action: string): void;
  setOverlayVisible(visible: boolean): void;
  /** Runs the commands as part of the event with this id, if the map has one. Resolves when they have finished. */
  runCommands(commands: readonly EventCommand[], eventId?: string): Promise<void>;
  /** Runs the event's currently active page. */
  runEvent(eventId: string): Promise<void>;
}

const BATTLE_SOURCE = "debug-playtest-encounter";

export function createDebugInterface(scene: GameScene): DebugInterface {
  const { records, eventSystem } = scene;
  const need = (assets: readonly Asset[]) => scene.arriving.need(assets, () => {});
  return {
    bundle: scene.bundle,
    accessibility: sharedAccessibilitySettingsStore(),
    snapshot: () => debugSnapshot(scene),
    async loadAllFiles() {
      await need([...scene.needed.inOrderOfReach(scene.state.currentMapId)]);
    },
    transfer(mapId, x, y) {
      const map = requireMap(records, mapId);
      need(scene.needed.onArrival(map));
      scene.state.playerPosition = { x, y };
      scene.world.playerDirection = "south";
      loadMap(scene, mapId);
    },
    recruit(actorIds) {
      need(scene.needed.inScene(actorIds.map((actorId) => ({ type: "addActor", actorId }))));
      recruit(scene, actorIds);
    },
    startBattle: (enemyIds, mode, troopId) =>
      runBattle(scene, BATTLE_SOURCE, enemyIds, mode, troopId ? records.troops.get(troopId) : undefined),
    defeatEnemies() {
      for (const { combatant } of scene.world.enemyVisuals) Object.assign(combatant, { hp: 0, alive: false });
    },
    tryEscape: () => scene.battle.tryEscape(),
    performAction(action) {
      if (action === "attack") performPrimaryAttack(scene, 1);
      else if (action === "ranged") performRangedSkill(scene);
      else scene.movement.performDodge();
    },
    playAction: (action) => void playPlayerAction(scene, action),
    setOverlayVisible: (visible) => setDebugVisible(scene, visible),
    runCommands: (commands, eventId = "debug-event") =>
      eventSystem.runs.run(eventOf(scene, eventId) ?? { id: eventId, name: eventId }, commands),
    async runEvent(eventId) {
      const event = eventOf(scene, eventId);
      if (!event) throw new Error(`Event "${eventId}" does not exist on this map.`);
      const page = event.pages[eventSystem.activePageIndex(event)];
      if (!page) throw new Error(`Event "${eventId}" has no active page.`);
      await eventSystem.runs.run(event, page.commands);
    },
  };
}

function recruit(scene: GameScene, actorIds: readonly string[]): void {
  const { state, records, bundle } = scene;
  const recruits = actorIds.flatMap((actorId) => records.actors.get(actorId) ?? []);
  state.partyActorIds = [...new Set([...state.partyActorIds, ...recruits.map(({ id }) => id)])];
  for (const actor of recruits) initializeActorProgress(bundle, state, actor);
  createFollowers(scene);
}

function eventOf({ map }: GameScene, eventId: string): MapEvent | undefined {
  return map?.events.find(({ id }) => id === eventId);
}

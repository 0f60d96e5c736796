import { levelOf } from "../core/actor-progress";
import { t } from "../core/runtime-text";
import type { BattleCallbacks } from "../systems/battle-system";
import type { CombatFeedback, MapLookups, PlayerDefense, RecordLookups } from "../systems/callbacks";
import type { EventSystemCallbacks } from "../systems/event-system";
import type { FollowerCallbacks } from "../systems/follower-system";
import type { MovementCallbacks } from "../systems/movement-system";
import type { PartyAiCallbacks } from "../systems/party-ai-system";
import type { PluginHookCallbacks } from "../systems/plugin-hook-runner";
import type { ProjectileCallbacks } from "../systems/projectile-system";
import * as actors from "./actors";
import * as battles from "./battles";
import { reattachCamera } from "./camera";
import { createEventHost } from "./event-host";
import type { GameScene } from "./game-scene";
import { isButtonDown } from "./gamepad-routing";
import * as feedback from "./hit-feedback";
import { updateHud } from "./hud";
import { loadMap } from "./map-loading";
import { grantItem, reportQuestEvent } from "./party";
import * as places from "./places";
import * as playerActions from "./player-actions";
import * as defense from "./player-defense";

/**
 * What each system may ask of the scene. Systems are built in turn, so everything here looks the others up only
 * when it is called.
 */

function recordLookups(scene: GameScene): RecordLookups {
  return {
    actorById: (actorId) => scene.records.actors.get(actorId),
    skillById: (skillId) => scene.records.skills.get(skillId),
    skillIdsOf: (actor) => actors.skillIdsOf(scene, actor),
    statsOf: (actor) => actors.statsOf(scene, actor),
    spriteOf: (actor) => actors.spriteOf(scene, actor),
    setKeyOf: actors.setKeyOf,
    nameOf: (actor) => actors.nameOf(scene, actor),
  };
}

function mapLookups(scene: GameScene): MapLookups {
  return {
    currentMap: () => places.currentMap(scene),
    terrainCost: (x, y) => places.terrainCost(scene, x, y),
    formationOffsets: () => places.formationOffsets(scene),
    eightWay: () => scene.movement.eightWay,
  };
}

function combatFeedback(scene: GameScene): CombatFeedback {
  return {
    showEffect: (assetId, x, y) => feedback.showEffect(scene, assetId, x, y),
    showDamageNumber: (...number) => feedback.showDamageNumber(scene, ...number),
    aboveHead: (sprite, ratio) => feedback.aboveHead(scene, sprite, ratio),
  };
}

function playerDefense(scene: GameScene): PlayerDefense {
  return {
    resolveIncomingHit: (skill, x, y) => defense.resolveIncomingHit(scene, skill, x, y),
    rewardParry: (attacker) => defense.rewardParry(scene, attacker),
    onPlayerDamaged: (guarded) => feedback.onPlayerDamaged(scene, guarded),
  };
}

export function forMovement(scene: GameScene): MovementCallbacks {
  return {
    movementMode: () => scene.bundle.manifest.settings.gameplay.movementMode,
    currentActor: () => actors.currentActor(scene),
    battleStats: (actor) => actors.battleStatsOf(scene, actor),
    terrainCost: (x, y) => places.terrainCost(scene, x, y),
    setKeyOf: actors.setKeyOf,
    playPlayerAction: (action) => playerActions.playPlayerAction(scene, action),
    motionObstacles: (sprite) => feedback.motionObstacles(scene, sprite),
    playerPosition: () => scene.state.playerPosition,
    troopById: (troopId) => scene.records.troops.get(troopId),
    startTroopBattle: (troop) => void battles.startTroopBattle(scene, troop),
  };
}

export function forProjectiles(scene: GameScene): ProjectileCallbacks {
  return {
    ...combatFeedback(scene),
    ...playerDefense(scene),
    applySkill: (attacker, target, skill, enemy) =>
      playerActions.applySkill(scene, attacker, target, skill, enemy, true),
    applyFollowerSkillDamage: (attacker, target, skill) =>
      scene.followers.applySkillDamage(attacker, target, skill),
    followerCombatant: (actorId) => scene.followers.combatantFor(actorId),
    currentActorId: () => scene.world.controlledActorId,
    currentMap: () => (scene.world.battleMode === "separate-arena" ? undefined : places.currentMap(scene)),
  };
}

export function forPartyAi(scene: GameScene): PartyAiCallbacks {
  return { ...recordLookups(scene), state: scene.state };
}

export function forFollowers(scene: GameScene): FollowerCallbacks {
  return {
    ...recordLookups(scene),
    ...mapLookups(scene),
    ...combatFeedback(scene),
    state: scene.state,
    battleStats: (actor) => actors.battleStatsOf(scene, actor),
    addThreat: (enemy, actorId, amount) => scene.battle.addThreat(enemy, actorId, amount),
    showEnemyHitFeedback: (enemy, skill, defeated) =>
      feedback.showEnemyHitFeedback(scene, enemy, skill, defeated),
    inflictSkillStatuses: (target, skill) => playerActions.inflictSkillStatuses(scene, target, skill),
  };
}

export function forBattle(scene: GameScene): BattleCallbacks {
  const { state, bundle, ui } = scene;
  return {
    ...recordLookups(scene),
    ...mapLookups(scene),
    ...combatFeedback(scene),
    ...playerDefense(scene),
    state,
    bundle,
    ui,
    onStateChanged: (changed) => scene.dependencies.onStateChanged(changed),
    activePartyActorIds: () => actors.activePartyActorIds(scene),
    reservePartyActorIds: () => actors.reservePartyActorIds(scene),
    levelOf: (actor) => levelOf(state, actor),
    showArenaBackdrop: (assetId, width, height) => battles.showArenaBackdrop(scene, assetId, width, height),
    battleTransition: (phase) =>
      scene.layers.transitions[phase](bundle.manifest.settings.display.battleTransition),
    loadMap: (mapId) => loadMap(scene, mapId),
    showGameOver: () => battles.showGameOver(scene),
    grantItem: (itemId, amount) => grantItem(scene, itemId, amount),
    reportQuestEvent: (event) => reportQuestEvent(scene, event),
    updateHud: () => updateHud(scene),
    playPlayerAction: (action) => playerActions.playPlayerAction(scene, action),
    startBattleMusic: (troop) => battles.startBattleMusic(scene, troop),
    endBattleMusic: () => scene.world.audio?.endBattleMusic(),
    playFirstSfx: (assetIds, volume) => battles.playFirstSfx(scene, assetIds, volume),
    applySkill: (attacker, target, skill, enemy) =>
      playerActions.applySkill(scene, attacker, target, skill, enemy),
    inflictSkillStatuses: (target, skill) => playerActions.inflictSkillStatuses(scene, target, skill),
  };
}

export function forEvents(scene: GameScene): EventSystemCallbacks {
  const { state, bundle, ui } = scene;
  return {
    state,
    bundle,
    ui,
    onStateChanged: (changed) => scene.dependencies.onStateChanged(changed),
    currentMap: () => places.currentMap(scene),
    createHost: (event) => createEventHost(scene, event),
    reportQuestEvent: (event) => reportQuestEvent(scene, event),
    reattachCamera: () => reattachCamera(scene),
    updateHud: () => updateHud(scene),
    isBlocked: (map, x, y) => scene.movement.isBlocked(map, x, y),
    terrainCost: (x, y) => places.terrainCost(scene, x, y),
    isButtonPressed: (button) => isButtonDown(scene, button),
  };
}

export function forPlugins(scene: GameScene): PluginHookCallbacks {
  return {
    bundle: scene.bundle,
    runCommonEvent: (label, commonEventId) =>
      scene.eventSystem.runContributedCommonEvent(label, commonEventId),
    onFailure: ({ pluginName, hook, message }) =>
      scene.ui.showToast(
        t(
          "game.plugin.disabledAfterFailure",
          "{plugin} failed on {hook} and has been switched off for this session: {message}",
          { plugin: pluginName, hook, message },
        ),
        "error",
      ),
  };
}

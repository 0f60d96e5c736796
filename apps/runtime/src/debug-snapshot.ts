import { ownValue } from "@halvane/shared/model/own-value";
import { levelOf } from "./core/actor-progress";
import type { EnemyVisual, EntitySprite } from "./core/game-world";
import { currentActor, statusesOf } from "./scenes/actors";
import type { GameScene } from "./scenes/game-scene";
import { worldLights } from "./scenes/sky";

export type DebugSnapshot = ReturnType<typeof debugSnapshot>;

/** Returns the state of the running game as one flat record, for tests and debugging. */
export function debugSnapshot(scene: GameScene) {
  const { state, world, hud, layers, menus, roofFading } = scene;
  const actor = currentActor(scene);
  const now = scene.time.now;
  const animationKey = animationOf(world.player);
  return {
    mapId: state.currentMapId,
    controlledActorId: world.controlledActorId,
    partyActorIds: [...state.partyActorIds],
    /** In tiles. */
    position: { ...state.playerPosition },
    direction: world.playerDirection,
    ...(animationKey && { animationKey }),
    projectileCount: world.projectiles.length,
    enemyIds: world.enemyVisuals.map(({ definition }) => definition.id),
    followerActorIds: world.partyFollowers.map(({ actorId }) => actorId),
    eventAssetIds: world.eventVisuals.flatMap(({ assetId }) => assetId ?? []),
    inBattle: world.combat !== undefined,
    busy: world.busy,
    playerLevel: levelOf(state, actor),
    playerExperience: ownValue(state.actorExperience, actor.id) ?? 0,
    playTimeSeconds: Math.floor(state.playTimeSeconds),
    menuDepth: menus.depth,
    inventory: { ...state.inventory },
    hotbarItemIds: [...state.hotbarItemIds],
    actionLocked: now < world.actionLockedUntil,
    hitstopActive: now < world.hitstopUntil,
    guarding: world.guarding,
    swingStage: world.playerSwing?.stage ?? 0,
    comboQueued: world.comboQueued,
    attackKeyDown: world.keys?.attack.isDown ?? false,
    playerHp: world.combat?.combatants[0]?.hp ?? ownValue(state.actorHp, actor.id) ?? 0,
    ...(world.battleMode && { battleMode: world.battleMode }),
    battleEscapable: world.battleEscapable,
    failedEscapes: world.failedEscapes,
    playerStatuses: statusesOf(scene, actor).map(({ id }) => id),
    enemyPositions: world.enemyVisuals.map(({ combatant, object }) => ({
      id: combatant.id,
      ...pixelOf(object),
    })),
    followerPositions: world.partyFollowers.map(({ actorId, object }) => ({ actorId, ...pixelOf(object) })),
    enemyStates: world.enemyVisuals.map((enemy) => enemyState(scene, enemy)),
    screen: screenState(scene),
    partyAi: world.partyFollowers.map(({ actorId, ai }) => ({ actorId, ...ai.decision })),
    parallaxLayers: layers.parallax.offsets(),
    roofRegions: roofFading?.snapshot() ?? [],
    ...(world.audio && { audio: world.audio.snapshot() }),
    ...(hud.layoutId && { hudLayoutId: hud.layoutId }),
    hudWidgets: hud.widgetSnapshot,
  };
}

function animationOf(sprite: EntitySprite | undefined): string | undefined {
  return sprite?.anims.currentAnim?.key;
}

function pixelOf({ x, y }: EntitySprite) {
  return { x: Math.round(x), y: Math.round(y) };
}

function enemyState({ world }: GameScene, { combatant, object, phase, attack, nextAttackAt }: EnemyVisual) {
  const animationKey = animationOf(object);
  const { player, combat } = world;
  return {
    id: combatant.id,
    hp: combatant.hp,
    phase,
    statuses: combatant.statuses.map(({ id }) => id),
    ...(animationKey && { animationKey }),
    attacking: attack !== undefined,
    nextAttackInMs: combat ? Math.round(nextAttackAt - combat.timeMs) : 0,
    ...(player && {
      playerDistance: Number(Math.hypot(object.x - player.x, object.y - player.y).toFixed(2)),
    }),
  };
}

function screenState(scene: GameScene) {
  const { state, layers, cameras } = scene;
  const { screenEffects, lighting } = layers;
  const { x, y, width, height } = cameras.main.getBounds();
  return {
    tintColor: screenEffects.tintState.color,
    tintOpacity: screenEffects.tintState.opacity,
    weather: screenEffects.weatherKind,
    weatherParticles: screenEffects.particleCount,
    pictureIds: layers.pictures.ids(),
    cameraDetached: scene.cameraDetached,
    timeOfDay: state.timeOfDay,
    lightColor: lighting.tint.color,
    lightOpacity: lighting.tint.opacity,
    darkness: lighting.darkness,
    lightCount: worldLights(scene).length,
    darkModeActive: lighting.darkness > 0,
    litHoles: lighting.erasedLights,
    cameraZoom: cameras.main.zoom,
    cameraBounds: { x, y, width, height },
    transitioning: layers.transitions.active,
    particles: layers.particles.count,
    battleAnimations: layers.battleAnimations.running,
  };
}

import { type CombatStatus, isHarmfulStatus } from "@halvane/shared/combat/statuses";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EntitySprite } from "../../core/game-world";
import { isSprite, settle } from "../../systems/events/showing/event-appearance";
import { entityFeedbackY, entityHeadPosition } from "../../visual/figures/head-position";
import type { StatusBadge } from "../../visual/figures/status-indicators";
import { statusesOf } from "../actors";
import type { GameScene } from "../game-scene";

const FALLEN_SHADOW_OPACITY = 0.3;
const NO_BADGES: readonly StatusBadge[] = [];

/** Moves shadows, weapons, effects and status icons with their characters, after every frame. */
export function followFigures(scene: GameScene): void {
  sortByFeet(scene);
  syncAllOverlays(scene);
  syncStatusIndicators(scene);
}

/** Draws characters further down the screen in front of those further up. */
function sortByFeet({ world }: GameScene): void {
  if (world.player?.active) settle(world.player, world.playerShadow);
  for (const { object, shadow } of world.partyFollowers) if (object.active) settle(object, shadow);
  for (const { object, shadow, fallen } of world.enemyVisuals) {
    if (object.active) settle(object, shadow, "same", fallen ? FALLEN_SHADOW_OPACITY : undefined);
  }
  for (const { object, shadow, event, pageIndex } of world.eventVisuals) {
    if (isSprite(object) && object.active) settle(object, shadow, event.pages[pageIndex]?.priority);
  }
}

function syncAllOverlays({ world }: GameScene): void {
  const { overlays } = world;
  if (!overlays) return;
  if (world.player) overlays.sync(world.player, world.playerDirection);
  for (const { object, direction } of world.enemyVisuals) if (object.active) overlays.sync(object, direction);
  for (const { object, direction } of world.partyFollowers)
    if (object.active) overlays.sync(object, direction);
  for (const { object, direction } of world.eventVisuals) {
    if (object.active && isSprite(object)) overlays.sync(object, direction);
  }
}

function syncStatusIndicators(scene: GameScene): void {
  const { world, records } = scene;
  const { statusIndicators } = world;
  if (!statusIndicators) return;
  const badgesOfActor = (actorId: string) => {
    const actor = records.actors.get(actorId);
    return actor ? badgesFor(scene, statusesOf(scene, actor)) : NO_BADGES;
  };
  if (world.player) statusIndicators.update(world.player, badgesOfActor(world.controlledActorId));
  for (const { object, actorId } of world.partyFollowers) {
    if (object.active) statusIndicators.update(object, badgesOfActor(actorId));
  }
  for (const { object, combatant } of world.enemyVisuals) {
    if (!object.active) continue;
    statusIndicators.update(object, combatant.alive ? badgesFor(scene, combatant.statuses) : NO_BADGES);
  }
}

function badgesFor({ records }: GameScene, statuses: readonly CombatStatus[]): readonly StatusBadge[] {
  if (statuses.length === 0) return NO_BADGES;
  return statuses.flatMap(({ id }) => {
    const definition = records.statusEffects.get(id);
    if (!definition) return [];
    const { iconAssetId } = definition;
    return [{ id, harmful: isHarmfulStatus(definition), ...(iconAssetId && { iconAssetId }) }];
  });
}

export function headOf({ world }: GameScene, sprite: EntitySprite): Point {
  return entityHeadPosition(sprite, world.animations?.currentFrame(sprite));
}

/** The y position of numbers and other feedback on a character. `ratio` 0 is at the feet, 1 at the head. */
export function aboveHead({ world }: GameScene, sprite: EntitySprite, ratio?: number): number {
  return entityFeedbackY(sprite, world.animations?.currentFrame(sprite), ratio);
}

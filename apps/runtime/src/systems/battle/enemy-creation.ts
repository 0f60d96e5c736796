import { createCombatant } from "@halvane/shared/combat/combatants";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Enemy } from "@halvane/shared/model/enemies";
import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import type { EnemyVisual, GameWorld } from "../../core/game-world";
import { ENGINE_DEFAULT_ENEMY_KEY, resolveSpriteTexture } from "../../visual/figures/default-sprites";
import { updateYDepth } from "../../visual/figures/depths";
import { createEntitySprite, createShadow } from "../../visual/figures/entity-sprite";
import type { RecordLookups } from "../callbacks";

/** The prefix of a random encounter's source id; the troop's id follows. */
export const RANDOM_ENCOUNTER_PREFIX = "encounter:";
/**
 * The delay before an enemy's first attack. In a random encounter, players first have to notice the enemies. After
 * touching an enemy, players need time to step back.
 */
const GRACE_MS = { attacked: 1000, met: 450 } as const;

export function createEnemyVisual(
  scene: Phaser.Scene,
  world: GameWorld,
  { bundle, setKeyOf }: Pick<RecordLookups, "setKeyOf"> & { bundle: ProjectBundle },
  definition: Enemy,
  index: number,
  { x, y }: Point,
): EnemyVisual {
  const { id, name, stats, elementRates, spriteAssetId, spriteScale, shadowAssetId } = definition;
  const texture = resolveSpriteTexture(scene, spriteAssetId, ENGINE_DEFAULT_ENEMY_KEY);
  const object = createEntitySprite(scene, bundle, texture, x, y, spriteScale);
  // The body only provides the size: enemies are moved by setting their position.
  object.body!.enable = false;
  const shadow = createShadow(scene, bundle, shadowAssetId, object);
  world.animations?.play(object, setKeyOf(definition) ?? texture, "idle", "west");
  updateYDepth(object, shadow);
  return {
    definition,
    combatant: createCombatant(`${id}:${index}`, name, "enemy", stats, elementRates),
    object,
    direction: "west",
    nextAttackAt: 0,
    holdsBackUntilMs: world.battleSourceEventId.startsWith(RANDOM_ENCOUNTER_PREFIX)
      ? GRACE_MS.attacked
      : GRACE_MS.met,
    phase: 1,
    flankIndex: index,
    misses: 0,
    fallen: false,
    ...(shadow && { shadow }),
  };
}

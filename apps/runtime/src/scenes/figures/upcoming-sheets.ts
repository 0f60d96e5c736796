import { defaultAction } from "@halvane/shared/combat/skill-actions";
import type { Actor } from "@halvane/shared/model/actors";
import { ENGINE_DIRECTIONS_8 } from "@halvane/shared/model/directions";
import type { Skill } from "@halvane/shared/model/skills";
import type { AnimatedRecord } from "../../systems/callbacks";
import { skillIdsOf } from "../action-skills";
import { activePartyActorIds, setKeyOf } from "../actors";
import { SWORD_ACTIONS } from "../battle/player-combo";
import type { GameScene } from "../game-scene";

const WALKING = ["walk", "run"];
const FIGHTING = ["attack", "hurt", "dodge", "guard", "defeat"];

export function walkingSheets(scene: GameScene): string[] {
  return activeParty(scene).flatMap((actor) => sheetsOf(scene, actor, WALKING));
}

/** The sprite sheets for a battle with these enemies, each character's attacks first. */
export function battleSheets(scene: GameScene, enemyIds: readonly string[]): string[] {
  const { records } = scene;
  const skills = (ids: readonly string[]) => ids.flatMap((id) => records.skills.get(id) ?? []);
  const party = activeParty(scene).map((actor) => ({
    owner: actor,
    known: skills(skillIdsOf(scene, actor)),
  }));
  const enemies = [...new Set(enemyIds)]
    .flatMap((id) => records.enemies.get(id) ?? [])
    .map((enemy) => ({ owner: enemy, known: skills(enemy.skillIds) }));
  return [...party, ...enemies].flatMap(({ owner, known }) => [
    ...known.flatMap((skill) => sheetsOf(scene, owner, [defaultAction(skill)], skill)),
    ...sheetsOf(scene, owner, [...WALKING, ...FIGHTING, ...SWORD_ACTIONS]),
  ]);
}

function activeParty(scene: GameScene): Actor[] {
  return activePartyActorIds(scene).flatMap((id) => scene.records.actors.get(id) ?? []);
}

function sheetsOf(
  scene: GameScene,
  owner: AnimatedRecord,
  actions: readonly string[],
  skill?: Skill,
): string[] {
  const setKey = setKeyOf(scene, owner);
  const { animations } = scene.world;
  if (!setKey || !animations) return [];
  return actions.flatMap((action) =>
    ENGINE_DIRECTIONS_8.flatMap(
      (direction) => animations.skillSource(setKey, action, direction, skill)?.assetId ?? [],
    ),
  );
}

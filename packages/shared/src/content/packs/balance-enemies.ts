import type { AnimationClip } from "../../model/animations";
import { deepFreeze } from "../../model/deep-freeze";
import type { Skill } from "../../model/skills";
import type { Stats } from "../../model/stats";
import type { GenrePackContribution } from "./expand-pack";
import {
  packCharacterSheetAssetId,
  packCharacterSlug,
  packCreatureSheetAssetId,
  packCreatureSlug,
} from "./pack-paths";
import type { GenrePack } from "./pack-record";

/** Players notice an attack after a quarter of a second, and need as long again to guard or dodge. */
const WIND_UP_MS = 500;
/** Time for the player to hit back. */
const RECOVERY_MS = 800;
/** The actions that enemies use in battle. */
const BATTLE_ACTIONS = new Set(["idle", "walk", "attack", "cast", "hurt", "defeat"]);

/** Changes to skills that only enemies have, by skill id. */
const ENEMY_SKILLS: Readonly<Record<string, Partial<Skill>>> = {
  // The skill's own cast time of 220 ms is too short for players to leave the marked area. With a cast time of 0, the
  // warning has its usual length.
  "skill-fantasy-dark-bolt": { castTimeMs: 0 },
  // Hits don't interrupt these skills. Otherwise players who attack all the time would hardly lose any health.
  "skill-sci-fi-infected-claw": { superArmor: true },
  "skill-modern-taser-jolt": { superArmor: true },
  "skill-post-apoc-blight-touch": { superArmor: true, attackScaling: 0.7 },
};

/** Changes to enemies, by enemy id. */
const ENEMIES: Readonly<Record<string, { stats: Partial<Stats>; skillIds: string[] }>> = {
  // With less health, or with a skill that can be interrupted, two Strays would die before they attack. Their attack
  // is lower because this skill is stronger.
  "enemy-post-apoc-stray": {
    stats: { maxHp: 90, attack: 8 },
    skillIds: ["skill-post-apoc-hard-swing", "skill-post-apoc-shiv-jab"],
  },
};

const prepared = new WeakMap<GenrePackContribution, GenrePackContribution>();

/**
 * Returns a pack's records as they are installed: enemies have their own animation sets, with a visible wind-up
 * before each attack. The original clips stay unchanged for allies and townspeople.
 */
export function balanceEnemies(pack: GenrePack, contribution: GenrePackContribution): GenrePackContribution {
  const known = prepared.get(contribution);
  if (known) return known;
  const { animations, database } = contribution;
  const setOfSheet = enemySets(pack);
  const enemyClips = animations.flatMap((clip) => {
    const setId = setOfSheet.get(clip.assetId);
    return setId && BATTLE_ACTIONS.has(clip.action) ? [clipWithWindUp(clip, setId)] : [];
  });
  const enemies = database.enemies.map((enemy) => {
    const animationSetId = setOfSheet.get(enemy.spriteAssetId ?? "");
    const { stats, skillIds = enemy.skillIds } = ENEMIES[enemy.id] ?? {};
    return {
      ...enemy,
      ...(animationSetId && { animationSetId }),
      stats: { ...enemy.stats, ...stats },
      skillIds,
    };
  });
  const skills = database.skills.map((skill) => ({ ...skill, ...ENEMY_SKILLS[skill.id] }));
  const balanced = {
    ...contribution,
    animations: [...animations, ...enemyClips],
    database: { ...database, enemies, skills },
  };
  deepFreeze(balanced);
  prepared.set(contribution, balanced);
  return balanced;
}

/** Animation set ids for enemies, by sheet. Excludes sheets that an actor also uses. */
function enemySets({ id: packId, characters, creatures, database: { enemies, actors } }: GenrePack) {
  const usedByActors = new Set(actors.map(({ spriteAssetId }) => spriteAssetId));
  const usedByEnemies = new Set(enemies.map(({ spriteAssetId }) => spriteAssetId));
  const sheets = [
    ...characters.map(({ id }) => ({
      sheetId: packCharacterSheetAssetId(packId, id),
      slug: packCharacterSlug(packId, id),
    })),
    ...creatures.map(({ id }) => ({
      sheetId: packCreatureSheetAssetId(packId, id),
      slug: packCreatureSlug(packId, id),
    })),
  ];
  return new Map(
    sheets
      .filter(({ sheetId }) => usedByEnemies.has(sheetId) && !usedByActors.has(sheetId))
      .map(({ sheetId, slug }) => [sheetId, `${slug}-foe`]),
  );
}

function clipWithWindUp(clip: AnimationClip, setId: string): AnimationClip {
  const { phases } = clip;
  const durationOf = (index: number, durationMs: number) => {
    if (phases?.startupFrames.includes(index)) return WIND_UP_MS / phases.startupFrames.length;
    if (phases?.recoveryFrames.includes(index)) return RECOVERY_MS / phases.recoveryFrames.length;
    return durationMs;
  };
  return {
    ...clip,
    id: `${setId}${clip.id.slice(clip.id.indexOf("."))}`,
    name: clip.name.replace(" — ", " as an enemy — "),
    ownerId: setId,
    frames: clip.frames.map((frame, index) => ({
      ...frame,
      durationMs: durationOf(index, frame.durationMs),
    })),
  };
}

import { STAT_KEYS, type StatModifiers, type Stats } from "../../../model/stats";

/** The stats of a pack's people and foes, who all strike critically alike. */
export function stats(
  maxHp: number,
  maxMp: number,
  attack: number,
  defense: number,
  magicAttack: number,
  magicDefense: number,
  agility: number,
  movementSpeed = 120,
): Stats {
  return {
    maxHp,
    maxMp,
    attack,
    defense,
    magicAttack,
    magicDefense,
    agility,
    movementSpeed,
    criticalChance: 0.08,
    criticalDamage: 1.5,
  };
}

/** A whole record of modifiers: what a piece of equipment leaves alone stands in it as 0. */
export const mods = (changes: StatModifiers): StatModifiers => ({
  ...Object.fromEntries(STAT_KEYS.map((key) => [key, 0])),
  ...changes,
});

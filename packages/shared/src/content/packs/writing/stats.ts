import { STAT_KEYS, type StatKey, type StatModifiers, type Stats } from "../../../model/stats";

/** The stats of a pack's characters and enemies. Critical hits are the same for all. */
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

/** Fills a record of modifiers, with 0 for all stats that a piece of equipment doesn't change. */
export const mods = (changes: StatModifiers): StatModifiers => ({
  ...Object.fromEntries(STAT_KEYS.map((key) => [key, 0])),
  ...changes,
});

const STAT_NAMES: Readonly<Record<StatKey, string>> = {
  maxHp: "HP",
  maxMp: "MP",
  attack: "attack",
  defense: "defense",
  magicAttack: "magic attack",
  magicDefense: "magic defense",
  agility: "agility",
  movementSpeed: "speed",
  criticalChance: "critical chance",
  criticalDamage: "critical damage",
};

/** Describes the modifiers of a piece of equipment: "Attack +15, agility -3." Returns "" if there are none. */
export function describeModifiers(modifiers: StatModifiers): string {
  const changes = STAT_KEYS.flatMap((key) => {
    const change = modifiers[key] ?? 0;
    if (change === 0) return [];
    const amount = key.startsWith("critical") ? `${Math.round(change * 100)}%` : change;
    return `${STAT_NAMES[key]} ${change > 0 ? "+" : ""}${amount}`;
  });
  const [first = "", ...others] = changes.join(", ");
  return first && `${first.toUpperCase()}${others.join("")}.`;
}

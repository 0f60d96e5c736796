import type { StatKey, Stats } from "@halvane/shared/model/stats";
import type { defaultStatGrowth } from "@halvane/shared/rules/starting-stats";

interface StatField {
  key: StatKey;
  label: string;
  step: number;
  help?: string;
}

/** The statistics in the order of the form. */
export const STAT_FIELDS: readonly StatField[] = [
  { key: "maxHp", label: "Maximum HP", step: 1 },
  { key: "maxMp", label: "Maximum MP", step: 1 },
  { key: "attack", label: "Attack", step: 1 },
  { key: "defense", label: "Defense", step: 1 },
  { key: "magicAttack", label: "Magic attack", step: 1, help: "Used only for healing." },
  { key: "magicDefense", label: "Magic defense", step: 1, help: "No effect: the game uses Defense." },
  { key: "agility", label: "Agility", step: 1, help: "Used only for fleeing." },
  { key: "movementSpeed", label: "Movement speed", step: 1 },
  { key: "criticalChance", label: "Critical chance", step: 0.01, help: "0.08 is 8%." },
  { key: "criticalDamage", label: "Critical damage", step: 0.1, help: "1.5 is 50% more." },
];

/** The statistics that grow with the level. */
export const GROWTH_STATS: readonly (readonly [keyof typeof defaultStatGrowth, string])[] = [
  ["maxHp", "Max HP"],
  ["maxMp", "Max MP"],
  ["attack", "Attack"],
  ["defense", "Defense"],
  ["magicAttack", "Magic Attack"],
  ["magicDefense", "Magic Defense"],
  ["agility", "Agility"],
];

/** The names of the statistics within a sentence. */
export const STAT_LABELS: Readonly<Record<StatKey, string>> = {
  maxHp: "max HP",
  maxMp: "max MP",
  attack: "attack",
  defense: "defense",
  magicAttack: "magic attack",
  magicDefense: "magic defense",
  agility: "agility",
  movementSpeed: "speed",
  criticalChance: "crit chance",
  criticalDamage: "crit damage",
};

/** Describes changes to statistics, such as "+2 attack, -0.50 crit chance". A sign of -1 inverts them. */
export function formatStatDelta(delta: Partial<Stats>, sign = 1): string {
  return Object.entries(delta)
    .map(([key, change]) => {
      const amount = change * sign;
      const text = Math.abs(amount) < 1 ? amount.toFixed(2) : String(Math.round(amount));
      return `${amount > 0 ? "+" : ""}${text} ${STAT_LABELS[key as StatKey]}`;
    })
    .join(", ");
}

/** Describes the bonuses of a piece of equipment. Leaves out zeros, because some genre packs list every statistic. */
export function formatBonuses(modifiers: Partial<Stats>): string {
  const given = Object.entries(modifiers).filter(([, change]) => change !== 0);
  return formatStatDelta(Object.fromEntries(given));
}

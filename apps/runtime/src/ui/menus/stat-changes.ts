import { STAT_KEYS, type StatKey } from "@halvane/shared/model/stats";
import { t } from "../../core/runtime-text";

export function statLabels(): Record<StatKey, string> {
  return {
    maxHp: t("menu.equip.stat.maxHp", "HP"),
    maxMp: t("menu.equip.stat.maxMp", "MP"),
    attack: t("menu.equip.stat.attack", "ATK"),
    defense: t("menu.equip.stat.defense", "DEF"),
    magicAttack: t("menu.equip.stat.magicAttack", "MAT"),
    magicDefense: t("menu.equip.stat.magicDefense", "MDF"),
    agility: t("menu.equip.stat.agility", "AGI"),
    movementSpeed: t("menu.equip.stat.movementSpeed", "SPD"),
    criticalChance: t("menu.equip.stat.criticalChance", "CRT"),
    criticalDamage: t("menu.equip.stat.criticalDamage", "CDM"),
  };
}

/** Returns an empty string if no stat changes. */
export function formatDelta(delta: Readonly<Partial<Record<StatKey, number>>>): string {
  const labels = statLabels();
  const changes = STAT_KEYS.flatMap((stat) => {
    const change = delta[stat];
    if (change === undefined) return [];
    const amount = Math.abs(change) < 1 ? change.toFixed(2) : String(Math.round(change));
    return [`${change > 0 ? "+" : ""}${amount} ${labels[stat]}`];
  });
  return changes.join(", ");
}

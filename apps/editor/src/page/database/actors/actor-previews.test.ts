import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { DEFAULT_EQUIP_SLOTS } from "@halvane/shared/model/manifest";
import { createEntry } from "@halvane/shared/rules/new-database-records";
import { expect, it } from "vitest";
import { formatBonuses, formatStatDelta } from "../combatants/stat-labels";
import { slotRows } from "./equipment-section";
import { levelPreview } from "./level-preview";

const project = createSmallProject();
const actor = createEntry("actors", project);

it("previews a new actor's statistics at the starting level, the last level and some levels between them", () => {
  expect(
    levelPreview(actor).map(({ level, totalExperience, toNext, stats }) => [
      level,
      totalExperience,
      toNext,
      ...stats,
    ]),
  ).toEqual([
    [1, 0, 50, 100, 20, 10, 8, 10, 8, 10],
    [25, 78_599, 9409, 388, 116, 58, 44, 46, 44, 34],
    [50, 534_081, 28_016, 688, 216, 108, 82, 84, 82, 59],
    [99, 2_574_084, undefined, 1276, 412, 206, 155, 157, 155, 108],
  ]);
  const levels = (startingLevel: number, maximumLevel: number) =>
    levelPreview({ ...actor, startingLevel, maximumLevel }).map(({ level }) => level);
  expect(levels(30, 40)).toEqual([30, 40]);
  expect(levels(7, 3)).toEqual([7]);
});

it("describes the bonuses of each equipped item, within the limits of the statistics", () => {
  const item = createEntry("items", project);
  const weapon = { ...item, id: "sword", category: "weapon" as const, statModifiers: { attack: 5 } };
  const charm = {
    ...item,
    id: "charm",
    category: "material" as const,
    statModifiers: { criticalChance: 0.5 },
  };
  const worn = {
    ...actor,
    stats: { ...actor.stats, criticalChance: 0.8 },
    startingEquipment: { "slot-weapon": "sword", "slot-offhand": "gone", "slot-accessory": "charm" },
  };
  expect(slotRows(worn, DEFAULT_EQUIP_SLOTS, [weapon, charm]).map(({ note }) => note)).toEqual([
    "+5 attack",
    "no stat change",
    "no items fit this slot",
    "no items fit this slot",
    "+0.20 crit chance",
  ]);
});

it("rounds changes to statistics", () => {
  expect(formatStatDelta({ maxHp: -12, criticalChance: -0.05 }, -1)).toBe("+12 max HP, +0.05 crit chance");
  expect(formatStatDelta({ movementSpeed: 1.5 }, -1)).toBe("-1 speed");
  expect(formatStatDelta({ attack: 2.5 })).toBe("+3 attack");
  expect(formatStatDelta({})).toBe("");
  expect(formatBonuses({ maxHp: 0, attack: 16, defense: 0 })).toBe("+16 attack");
});

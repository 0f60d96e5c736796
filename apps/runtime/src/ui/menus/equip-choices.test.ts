/*
 * Checks the choice of the best item and the text for an item's effect against a small project,
 * whose items are replaced by four variants of one sword.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Item } from "@halvane/shared/model/items";
import { expect, it } from "vitest";
import { bestItem, describeEffect, type Wearer } from "./equip-choices";

const bundle = createSmallProject();
const actor = bundle.database.actors[0]!;
const slot = bundle.manifest.settings.equipSlots[0]!;
const sword = bundle.database.items.find(({ id }) => id === "item-sword")!;
/**
 * Copies the sword, so that the variants differ from it in nothing but id and stats and fit the
 * same slot.
 */
const blade = (id: string, attack: number, defense = 0): Item => ({
  ...sword,
  id,
  statModifiers: { attack, defense },
});
// The gains over an empty slot are 1, 5, 7 - 4 = 3 and 50. "heavy" has more attack than "fine" but
// a smaller sum.
bundle.database.items = [blade("rusty", 1), blade("fine", 5), blade("heavy", 7, -4), blade("lost", 50)];

it.each([
  { worn: undefined, best: "fine" },
  { worn: "rusty", best: "fine" },
  { worn: "fine", best: undefined },
  { worn: "lost", best: undefined },
])("chooses $best as the best item for a member who wears $worn", ({ worn, best }) => {
  // "lost" is not carried, so its 50 attack counts only in the case where it is worn.
  const inventory = { rusty: 1, fine: 1, heavy: 1 };
  const wearer: Wearer = { bundle, actor, level: 1, worn: { [slot.id]: worn }, inventory };
  expect(bestItem(wearer, slot)?.id).toBe(best);
});

it("shows a weapon's skills if no stat changes", () => {
  const [skill] = bundle.database.skills;
  const wearer: Wearer = { bundle, actor, level: 1, worn: {}, inventory: {} };
  const described = (item: Partial<Item>, attack?: number) =>
    describeEffect(wearer, { ...sword, ...item }, attack ? { attack } : {});
  // The change is passed in by hand, so the item's own modifiers play no part. Stat text wins over
  // skill names, and the fallback text needs both skills unset.
  expect(described({ meleeSkillId: skill!.id }, 5)).toBe("+5 ATK");
  expect(described({ meleeSkillId: skill!.id })).toBe(skill!.name);
  expect(described({ meleeSkillId: undefined, rangedSkillId: undefined })).toBe("no stat change");
});

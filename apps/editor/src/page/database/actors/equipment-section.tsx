import { itemAnimationCompatible } from "@halvane/shared/combat/action-skills";
import type { Actor } from "@halvane/shared/model/actors";
import type { Item } from "@halvane/shared/model/items";
import type { EquipSlot } from "@halvane/shared/model/manifest";
import { ownValue } from "@halvane/shared/model/own-value";
import { effectiveStats, equippedItems, itemsForSlot, statsDelta } from "@halvane/shared/rules/equipment";
import { useMemo } from "react";
import { RecordField } from "../../form/record-field";
import { formatStatDelta } from "../combatants/stat-labels";
import { FormSection } from "../fields/form-section";
import { useProject } from "../fields/record-form";
import { sectionOf } from "../fields/section-of";

interface SlotRow {
  slot: EquipSlot;
  candidates: Item[];
  itemId: string | undefined;
  /** What the equipped item adds, or why nothing can be equipped. */
  note: string;
}

export function slotRows(actor: Actor, slots: readonly EquipSlot[], items: readonly Item[]): SlotRow[] {
  const { startingEquipment: loadout, startingLevel } = actor;
  return slots.map((slot) => {
    const candidates = itemsForSlot(items, slot);
    const itemId = ownValue(loadout, slot.id);
    if (!itemId) return { slot, candidates, itemId, note: candidates.length ? "" : "no items fit this slot" };
    const { delta } = statsDelta(actor, startingLevel, slots, loadout, items, slot.id);
    return { slot, candidates, itemId, note: formatStatDelta(delta, -1) || "no stat change" };
  });
}

/** The actor's fields that determine its statistics and equipment. */
const SHOWN = [
  "stats",
  "statGrowth",
  "statCurves",
  "startingLevel",
  "maximumLevel",
  "startingEquipment",
  "animationSetId",
  "spriteAssetId",
] as const;

export const EquipmentSection = sectionOf<Actor>(SHOWN, ({ entry, update }) => {
  const slots = useProject(({ manifest }) => manifest.settings.equipSlots);
  const items = useProject(({ database }) => database.items);
  const rows = useMemo(() => slotRows(entry, slots, items), [entry, slots, items]);
  const totals = useMemo(
    () => effectiveStats(entry, entry.startingLevel, equippedItems(slots, entry.startingEquipment, items)),
    [entry, slots, items],
  );

  const wear = (slotId: string, itemId: string) =>
    update("Change starting equipment", (actor) => {
      const { [slotId]: _before, ...others } = actor.startingEquipment;
      actor.startingEquipment = itemId ? { ...others, [slotId]: itemId } : others;
    });

  return (
    <FormSection title="Starting equipment">
      {slots.length === 0 && <p className="muted">This project defines no equipment slots.</p>}
      <div className="record-fields">
        {rows.map(({ slot, candidates, itemId, note }) => (
          <div key={slot.id} className="equipment-slot stack">
            <RecordField
              label={slot.name}
              help={`Accepts ${slot.acceptedItemCategories.join(", ")}.`}
              value={itemId}
              records={wornAlso(candidates, itemId, items)}
              none="(empty)"
              onChoose={(id) => wear(slot.id, id)}
            />
            <span className="equipment-note panel-note">{note}</span>
            <MissingAnimation actor={entry} item={candidates.find(({ id }) => id === itemId)} />
          </div>
        ))}
      </div>
      <p className="totals-line">
        At level {entry.startingLevel} wearing this loadout: HP {totals.maxHp}, MP {totals.maxMp}, ATK{" "}
        {totals.attack}, DEF {totals.defense}, MAT {totals.magicAttack}, MDF {totals.magicDefense}, AGI{" "}
        {totals.agility}.
      </p>
    </FormSection>
  );
});

function MissingAnimation({ actor, item }: { actor: Actor; item: Item | undefined }) {
  const isShown = useProject((bundle) => !item || itemAnimationCompatible(item, actor, bundle));
  if (isShown) return null;
  return (
    <small className="field-error">
      This character has no animation for the item's skill, so the skill can't be used.
    </small>
  );
}

/**
 * Adds the equipped item even if it doesn't fit its slot. The game still uses the item, so the author has to see it.
 */
function wornAlso(candidates: readonly Item[], itemId: string | undefined, items: readonly Item[]) {
  const worn = items.find(({ id }) => id === itemId);
  return !worn || candidates.includes(worn) ? candidates : [...candidates, worn];
}

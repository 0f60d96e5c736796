/*
 * Builds the form fields with which event commands pick an item for an equipment slot or a shop,
 * plus the notes below them. The slot field and the item field share `slotId` and `itemId`: the
 * slot decides which items are listed, and a change of slot also rewrites the item. Shop fields
 * work on the `itemIds` array, where index 0 is the editable item and the rest is carried along.
 */
import { itemAnimationCompatible } from "@halvane/shared/combat/action-skills";
import type { Item } from "@halvane/shared/model/items";
import { isEquippable } from "@halvane/shared/rules/equipment";
import { counted } from "@halvane/shared/text/counted";
import { allOf } from "@halvane/shared/text/listed";
import { equipRestrictionNote, startsWith } from "../../database/items/equip-restriction-note";
import { useEditorStore } from "../../store/editor-store";
import { CommandRecordField, type FormField, firstId, switchValue } from "./form-field";

/**
 * Without a slot every item passes, so the item list isn't empty before a slot is chosen.
 */
const fitsSlot = (item: Item, slotId: unknown) => !slotId || item.equipSlotId === slotId;

export const EQUIPMENT_FIELDS: readonly FormField[] = [
  {
    View: ({ values, set, lists }) => (
      <CommandRecordField
        label="Slot"
        value={values.slotId as string}
        records={lists.equipSlots}
        none="Choose…"
        onChoose={(slotId) => {
          const item = lists.items.find(({ id }) => id === values.itemId);
          const fitting = item && fitsSlot(item, slotId) ? item.id : undefined;
          // Remembers the item per slot. If "sword" was chosen for "hand", switching to "head"
          // gives no item, because the sword doesn't fit, and switching back to "hand" restores
          // "sword". A remembered "Unequip" comes back too.
          set({ slotId, ...switchValue(values, "itemId", values.slotId as string, slotId, fitting) });
        }}
      />
    ),
    finish: ({ slotId }) => (slotId ? {} : undefined),
  },
  {
    View: ({ values, set, lists }) => (
      <CommandRecordField
        label="Item"
        help="Leave empty to empty the slot."
        value={values.itemId as string | undefined}
        records={lists.items.filter((item) => fitsSlot(item, values.slotId))}
        none="Unequip"
        onChoose={(itemId) => set({ itemId })}
      />
    ),
    // Unlike a missing slot, a missing item is valid: it is stored as undefined and empties the
    // slot.
    finish: ({ itemId }) => ({ itemId: itemId || undefined }),
  },
];

/** The first item of a shop. An existing shop keeps its other items. */
export const SHOP_ITEM_FIELD: FormField = {
  begin: (_, { items }) => ({ itemIds: [firstId(items)] }),
  View({ values, set, lists }) {
    const [first, ...others] = values.itemIds as string[];
    return (
      <CommandRecordField
        label="Shop item"
        value={first}
        records={lists.items}
        none="Choose…"
        onChoose={(id) => set({ itemIds: [id, ...others] })}
      />
    );
  },
  finish({ itemIds }) {
    const [first, ...others] = itemIds as string[];
    // The chosen item may already be further down the list. Choosing "c" in [a, b, c] gives [c, b,
    // c] while editing, and this stores [c, b].
    return first ? { itemIds: [first, ...others.filter((id) => id !== first)] } : undefined;
  },
};

export const SHOP_NOTE_FIELD: FormField = {
  wide: true,
  View({ values, nameOf }) {
    const others = (values.itemIds as string[]).slice(1);
    if (others.length === 0) return null;
    return (
      <p className="panel-note">
        {counted(others.length, "more shop item")} kept: {others.map((id) => nameOf("items", id)).join(", ")}
      </p>
    );
  },
};

/** A note that says which characters can use the equipment. */
export const WEARER_NOTE_FIELD: FormField = {
  wide: true,
  // Serves commands with a single `itemId` as well as those with `itemIds`. A key that the command
  // lacks adds nothing that matches an item.
  View: ({ values }) => <WearerNote itemIds={[values.itemId, ...((values.itemIds as string[]) ?? [])]} />,
};

function WearerNote({ itemIds }: { itemIds: readonly unknown[] }) {
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  const { items = [], actors = [] } = bundle?.database ?? {};
  // The assertion on `bundle` holds because `items` is empty without an opened project, so the
  // callbacks don't run then.
  const equipment = items
    .filter((item) => itemIds.includes(item.id) && isEquippable(item))
    .map((item) => ({
      name: item.name,
      wearers: actors.filter(
        (actor) => startsWith(actor, item) || itemAnimationCompatible(item, actor, bundle!),
      ),
    }));
  const unworn = equipment.filter(({ wearers }) => wearers.length === 0);
  const only = equipment.length === 1 && equipment[0]!;
  if (unworn.length > 0)
    return (
      <p className="panel-note">
        Nobody can equip {allOf(unworn.map(({ name }) => name))}: no character has an animation for its skill.
      </p>
    );
  // With several pieces of equipment, only those that nobody can wear are reported. A single piece
  // gets a note if, say, 3 of 4 actors can wear it, and none if all 4 can.
  return only && only.wearers.length < actors.length ? (
    <p className="panel-note">{equipRestrictionNote(only.wearers)}</p>
  ) : null;
}

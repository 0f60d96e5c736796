/*
 * Builds the equipment screen: a list of slots, and beside it the items for the slot that is open.
 * The id in the chosen row is the state that the parts share: it decides whether a picker is
 * shown, and it is cleared when an item is picked or a bulk action has run. Nothing is cached
 * between redraws, so a change goes through the equip callback first and a redraw then reads the
 * member, loadout and inventory again.
 */
import type { EquipSlot } from "@halvane/shared/model/manifest";
import { ownValue } from "@halvane/shared/model/own-value";
import { effectiveStats, equippedItems, type Loadout } from "@halvane/shared/rules/equipment";
import { t } from "../../core/runtime-text";
import { ChosenRow, moveBetweenPanes, rowOf } from "./chosen-row";
import {
  bestItem,
  describeEffect,
  type StatChange,
  statChange,
  type Wearer,
  wearableItems,
  wornItem,
} from "./equip-choices";
import type { MenuScreen } from "./menu-stack";
import {
  besideList,
  createActions,
  createEmptyState,
  createMenuFooter,
  createMenuList,
  type MenuOption,
} from "./menu-widgets";
import { type CharacterScreenDependencies, PartySwitcher } from "./party-switcher";
import { createScreenContent } from "./screen-content";
import { formatDelta } from "./stat-changes";

interface EquipDependencies extends CharacterScreenDependencies {
  /** Without an item, the slot becomes empty. */
  equip(actorId: string, slotId: string, itemId?: string): void;
  inventory(): Readonly<Record<string, number>>;
}

const EMPTY = "—";
/**
 * Limited to the slot list, because the picker's entries are menu rows too.
 */
const FIRST_SLOT = ".runtime-equip__slots .runtime-menu-row";

/** The equipment screen for each party member, with the effect on their stats. */
export function createEquipScreen(dependencies: EquipDependencies): MenuScreen {
  const { bundle, actor, level, loadout, equip, inventory, assetUrl } = dependencies;
  const { items } = bundle.database;
  const slots = bundle.manifest.settings.equipSlots;
  /** The slot whose choices are open. */
  const chosen = new ChosenRow(() => content);

  // Reads the current member afresh on each call. Passing a loadout lets a caller compare items
  // against equipment other than what the member wears now.
  const wearer = (worn: Loadout = loadout(actor())): Wearer => ({
    bundle,
    actor: actor(),
    level: level(actor()),
    worn,
    inventory: inventory(),
  });

  // Without an item id, statChange gives the effect of emptying the slot. Its reverse is what the
  // worn item contributes: if removal means -5 attack, the row shows a gain of 5.
  const slotRow = (slot: EquipSlot): MenuOption => {
    const worn = wornItem(wearer(), slot);
    return {
      id: slot.id,
      label: slot.name,
      trailing: worn?.name ?? EMPTY,
      iconUrl: assetUrl(worn?.iconAssetId),
      detail: worn
        ? describeEffect(wearer(), worn, reversed(statChange(wearer(), slot)))
        : t("menu.equip.slotEmpty", "empty"),
      current: slot.id === chosen.id,
      // Opens the picker, or moves the focus into it if this slot is already open.
      onSelect: () => chosen.choose(slot.id),
    };
  };

  // Builds the picker for one slot. All entries are compared against the same snapshot of the
  // wearer.
  const choices = (slot: EquipSlot): HTMLElement => {
    const chooser = wearer();
    const current = wornItem(chooser, slot);
    // Picking an item closes the picker and returns the focus to the slot's row. Removing leaves
    // the slot chosen, so the picker stays open with its entries compared against the empty slot.
    const wear = (itemId?: string) => {
      equip(actor().id, slot.id, itemId);
      if (itemId) chosen.id = undefined;
      content.redraw(itemId ? rowOf(slot.id) : undefined);
    };
    // Marked as needing care, so that pressing the slot's row repeatedly doesn't move the focus
    // here and then empty the slot.
    const remove: MenuOption = {
      id: "",
      label: t("menu.equip.removeChoice", "(remove)"),
      detail: current
        ? formatDelta(statChange(chooser, slot))
        : t("menu.equip.nothingEquipped", "nothing equipped"),
      disabled: !current,
      needsCare: true,
      onSelect: () => wear(),
    };
    const options = wearableItems(chooser, slot).map((item): MenuOption => {
      const isCurrent = item.id === current?.id;
      return {
        id: item.id,
        label: item.name,
        iconUrl: assetUrl(item.iconAssetId),
        disabled: isCurrent,
        detail: isCurrent
          ? t("menu.equip.alreadyEquipped", "equipped")
          : describeEffect(chooser, item, statChange(chooser, slot, item.id)),
        onSelect: () => wear(item.id),
      };
    });
    const picker = createMenuList([remove, ...options], "runtime-equip__picker");
    picker.dataset.pickerSlot = slot.id;
    picker.setAttribute("aria-label", t("menu.equip.pickerLabel", "{slot} choices", { slot: slot.name }));
    return picker;
  };

  // Goes through the slots in order and keeps a gain only if it is above zero. The loadout is
  // copied, so that writing to it leaves the member's own untouched, and is updated along the way,
  // so that later slots are compared with the earlier picks in place.
  const optimize = () => {
    const worn = { ...loadout(actor()) };
    for (const slot of slots) {
      const best = bestItem(wearer(worn), slot);
      if (!best) continue;
      worn[slot.id] = best.id;
      equip(actor().id, slot.id, best.id);
    }
  };

  const bulkActions = (): HTMLElement => {
    // Collected when the buttons are built. It decides whether "Remove All" is enabled and which
    // slots that action empties.
    const filled = slots.filter((slot) => ownValue(loadout(actor()), slot.id));
    // Wraps a bulk action so that it runs to its end before the picker closes and the screen is
    // redrawn once.
    const after = (act: () => void) => () => {
      act();
      chosen.id = undefined;
      content.redraw();
    };
    return createActions("runtime-equip__actions", t("menu.equip.title", "Equip"), [
      { id: "optimize", label: t("menu.equip.optimize", "Optimize"), onSelect: after(optimize) },
      {
        id: "remove-all",
        label: t("menu.equip.removeAll", "Remove All"),
        disabled: filled.length === 0,
        onSelect: after(() => {
          for (const slot of filled) equip(actor().id, slot.id);
        }),
      },
    ]);
  };

  // Computes the stats from the worn items, so the footer shows the effect of a change after the
  // next redraw.
  const totals = (): string => {
    const worn = equippedItems(slots, loadout(actor()), items);
    const { maxHp, attack, defense, magicAttack, agility } = effectiveStats(actor(), level(actor()), worn);
    return t(
      "menu.equip.totals",
      "{name} Lv{level} · HP {maxHp} · ATK {attack} · DEF {defense} · MAT {magicAttack} · AGI {agility}",
      {
        name: dependencies.nameOf(actor()),
        level: level(actor()),
        maxHp,
        attack,
        defense,
        magicAttack,
        agility,
      },
    );
  };

  // The content is passed as a function because the constant is declared further down and can't be
  // read yet.
  const switcher = new PartySwitcher(
    dependencies,
    () => content,
    () => {
      chosen.id = undefined;
    },
  );
  const content = createScreenContent("runtime-equip", () => {
    if (slots.length === 0) {
      return [
        ...switcher.tabs(),
        createEmptyState(t("menu.equip.noSlots", "This game defines no equipment slots.")),
      ];
    }
    // Undefined while no slot is chosen, and then no picker is built.
    const open = slots.find(({ id }) => id === chosen.id);
    return [
      ...switcher.tabs(),
      besideList(createMenuList(slots.map(slotRow), "runtime-equip__slots"), open && choices(open)),
      bulkActions(),
      createMenuFooter(totals()),
    ];
  });

  return {
    id: "equip",
    title: t("menu.equip.title", "Equip"),
    element: content.element,
    initialFocus: () => content.find(FIRST_SLOT),
    onResume: content.redraw,
    onCancel: chosen.leave,
    // The panes get the direction first. They decline it if no slot is open, for up and down, or
    // if the focus is outside them, and then the party switcher gets it.
    onCursor: (direction) => moveBetweenPanes(content, chosen.id, direction) || switcher.onCursor(direction),
  };
}

/**
 * Turns the change from removing an item into the change that the item brings: { attack: -5,
 * defense: 2 } becomes { attack: 5, defense: -2 }.
 */
function reversed(change: StatChange): StatChange {
  return Object.fromEntries(Object.entries(change).map(([stat, gain]) => [stat, -gain]));
}

/*
 * Builds the inventory screen: category tabs, the carried items of the active one, and beside them
 * the actions for the chosen item. The tabs and the chosen row hold the state, while counts,
 * target and hotbar are read through the dependencies at each redraw. An action therefore calls
 * its dependency first and redraws afterwards, which also corrects the tab counts and drops the
 * choice of an item that has run out.
 */
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Item } from "@halvane/shared/model/items";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Stats } from "@halvane/shared/model/stats";
import {
  canDiscard,
  canHaveEffect,
  canUseItem,
  describeRefusal,
  isQuickUsable,
  type Vitals,
} from "@halvane/shared/rules/item-use";
import { t } from "../../core/runtime-text";
import { keyLetters } from "../../input/key-letters";
import { CategoryTabs } from "./category-tabs";
import { ChosenRow, rowOf } from "./chosen-row";
import type { MenuScreen } from "./menu-stack";
import {
  besideList,
  createActions,
  createEmptyState,
  createMenuFooter,
  createMenuList,
  type MenuAction,
  type MenuOption,
} from "./menu-widgets";
import { createScreenContent } from "./screen-content";

/** The character that items are used on. */
interface ItemTarget extends Vitals {
  name: string;
  stats: Stats;
}

/**
 * What the screen needs from the game. The screen changes items and hotbar through these calls
 * alone and keeps no copy of either.
 */
interface InventoryDependencies {
  bundle: ProjectBundle;
  inventory(): Readonly<Record<string, number>>;
  target(): ItemTarget;
  /** Returns false if the item can't be used. The player has already seen the reason. */
  useItem(itemId: string): boolean;
  discardItem(itemId: string, amount: number): void;
  assignHotbarSlot(index: number, itemId: string | null): void;
  hotbar(): readonly (string | null)[];
  assetUrl(assetId: string | undefined): string | undefined;
  announce(message: string): void;
}

/**
 * A tab, with the item categories that it gathers.
 */
interface Category {
  id: string;
  label: string;
  members: readonly Item["category"][];
}

/**
 * A function, so that the labels are looked up when the screen is created. The tuple type promises
 * at least one tab, which CategoryTabs needs for its starting tab. The first one gathers three
 * item categories, the others one each.
 */
const categories = (): [Category, ...Category[]] => [
  {
    id: "consumable",
    label: t("menu.inventory.tab.consumable", "Items"),
    members: ["consumable", "battle", "field"],
  },
  { id: "weapon", label: t("menu.inventory.tab.weapon", "Weapons"), members: ["weapon"] },
  { id: "armor", label: t("menu.inventory.tab.armor", "Armor"), members: ["armor"] },
  { id: "key", label: t("menu.inventory.tab.key", "Key"), members: ["key"] },
  { id: "material", label: t("menu.inventory.tab.material", "Materials"), members: ["material"] },
  { id: "quest", label: t("menu.inventory.tab.quest", "Quest"), members: ["quest"] },
];

/** The inventory: players use, bind and discard items here. */
export function createInventoryScreen(dependencies: InventoryDependencies): MenuScreen {
  const { bundle, inventory, target, assetUrl } = dependencies;
  const chosen = new ChosenRow(() => content);
  const tabs = new CategoryTabs(categories(), chosen, () => content);

  // An item without an entry in the inventory counts as 0 and is therefore not listed.
  const carried = ({ id }: Item) => ownValue(inventory(), id) ?? 0;
  // Filters the project's items, so the list follows their order there and not the order in which
  // they were found.
  const itemsOf = ({ members }: Category) =>
    bundle.database.items.filter((item) => members.includes(item.category) && carried(item) > 0);

  // A stack of 3 shows "x3", while a single item shows no count.
  const option = (item: Item): MenuOption => ({
    id: item.id,
    label: item.name,
    detail: describeItem(item, target(), item.id === chosen.id),
    trailing:
      carried(item) > 1 ? t("menu.inventory.stackCount", "x{count}", { count: carried(item) }) : undefined,
    iconUrl: assetUrl(item.iconAssetId),
    current: item.id === chosen.id,
    onSelect: () => chosen.choose(item.id),
  });

  const content = createScreenContent("runtime-inventory", () => {
    // Also serves as the check on the choice: the id is looked up among the items that are still
    // listed in this tab.
    const items = itemsOf(tabs.active);
    const selected = items.find(({ id }) => id === chosen.id);
    // Forgets an item that is no longer listed, for example after the last one was used. Otherwise
    // cancel would first close details that aren't shown. This must happen before the rows are
    // built, because they read the chosen id.
    chosen.id = selected?.id;
    const { name, hp, mp } = target();
    return [
      tabs.bar((category) => itemsOf(category).length),
      items.length > 0
        ? besideList(
            createMenuList(items.map(option), "runtime-inventory__list"),
            selected && itemActions(selected),
          )
        : createEmptyState(t("menu.inventory.empty", "Nothing here.")),
      createMenuFooter(
        t("menu.inventory.footer", "{name}: {hp} HP, {mp} MP · Escape or {key} closes", {
          key: keyLetters("KeyM"),
          name,
          hp: Math.round(hp),
          mp: Math.round(mp),
        }),
      ),
    ];
  });

  // Builds the buttons beside the list. Items that can never have an effect get no "Use" button,
  // and the hotbar buttons appear for quick-usable items only, one per slot. "Discard" is there
  // for every item but may be disabled.
  const itemActions = (item: Item) => {
    const actions: MenuAction[] = [];
    if (canHaveEffect(item)) actions.push(useAction(item));
    if (isQuickUsable(item)) {
      actions.push(...dependencies.hotbar().map((bound, index) => hotbarAction(item, index, bound)));
    }
    actions.push(discardAction(item));
    const label = t("menu.inventory.actionsLabel", "{name} actions", { name: item.name });
    return createActions("runtime-inventory__actions", label, actions);
  };

  const useAction = (item: Item): MenuAction => {
    // Splits the target, because the rules take the vitals and the stats as separate arguments.
    const { name, stats, ...vitals } = target();
    const { usable, reason } = canUseItem(item, vitals, stats);
    return {
      id: "use",
      label: t("menu.inventory.use", "Use on {name}", { name }),
      disabled: !usable,
      tooltip: reason && describeRefusal(item, reason),
      onSelect() {
        // After a refusal nothing has changed and the player already knows the reason, so there is
        // no redraw.
        if (dependencies.useItem(item.id)) content.redraw();
      },
    };
  };

  // A toggle for one hotbar slot. If the slot holds this item, the button clears it; if it is
  // empty or holds another item, the button puts this item there. The index starts at 0 and the
  // label at 1, so index 0 reads "Bind 1".
  const hotbarAction = (item: Item, index: number, bound: string | null): MenuAction => {
    const slot = index + 1;
    const isBound = bound === item.id;
    return {
      id: `assign-${index}`,
      label: isBound
        ? t("menu.inventory.hotbarUnbind", "Unbind {slot}", { slot })
        : t("menu.inventory.hotbarBind", "Bind {slot}", { slot }),
      needsCare: true,
      onSelect() {
        dependencies.assignHotbarSlot(index, isBound ? null : item.id);
        dependencies.announce(
          isBound
            ? t("menu.inventory.hotbarCleared", "Cleared quick-use slot {slot}.", { slot })
            : t("menu.inventory.hotbarBound", "{name} bound to quick-use {slot}.", { name: item.name, slot }),
        );
        // The button remembers whether the slot was bound when it was built. Without a redraw, a
        // second press would repeat the same assignment instead of undoing it.
        content.redraw();
      },
    };
  };

  const discardAction = (item: Item): MenuAction => {
    const { name } = item;
    return {
      id: "discard",
      label: t("menu.inventory.discard", "Discard"),
      disabled: !canDiscard(item),
      tooltip: t("menu.inventory.discardRefused", "{name} cannot be discarded.", { name }),
      needsCare: true,
      onSelect() {
        // Discards one item of the stack. The details close even if more are left, so discarding
        // another one means choosing the row again.
        dependencies.discardItem(item.id, 1);
        dependencies.announce(t("menu.inventory.discarded", "Discarded {name}.", { name }));
        chosen.id = undefined;
        content.redraw(rowOf(item.id));
      },
    };
  };

  return {
    id: "inventory",
    title: t("menu.inventory.title", "Items"),
    element: content.element,
    // An empty first tab has no row to find.
    initialFocus: () => content.find(".runtime-menu-row"),
    onCancel: chosen.leave,
    onCursor: tabs.onCursor,
  };
}

/** Returns the item's description, or the reason why it can't be used now. The chosen item shows both. */
export function describeItem(item: Item, { stats, ...vitals }: ItemTarget, isChosen: boolean): string {
  // The default covers an item that is refused without a reason.
  const { usable, reason = "no-effect" } = canUseItem(item, vitals, stats);
  // An item that can never have an effect, such as a plain material, shows its description instead
  // of a refusal.
  if (usable || !canHaveEffect(item)) return item.description;
  const refusal = describeRefusal(item, reason);
  // The trim removes the leading space that an empty description would leave.
  return isChosen ? `${item.description} ${refusal}`.trim() : refusal;
}

/*
 * Builds the DOM pieces that menu screens are made of: rows, tabs, action buttons, definition
 * lists, notes and footers. The builders take plain data and return new elements that they don't
 * keep, so a changed value shows only after the caller builds the piece again. Clicks go straight
 * to the callbacks in the data. Ids of rows, tabs and actions become data attributes, by which a
 * screen can find a control again after a redraw.
 */
import { t } from "../../core/runtime-text";
import { element } from "../element";

export interface MenuOption {
  id: string;
  label: string;
  /** A smaller second line. */
  detail?: string | undefined;
  /** At the row's right end. */
  trailing?: string | undefined;
  iconUrl?: string | undefined;
  disabled?: boolean;
  disabledReason?: string | undefined;
  /** The screen shows this row's details. */
  current?: boolean;
  /** Ignores accidental presses. */
  needsCare?: boolean;
  /**
   * Leaving it out only means that a click does nothing. The row is greyed out by `disabled`
   * alone.
   */
  onSelect?: (() => void) | undefined;
}

export interface MenuTab {
  id: string;
  label: string;
  /**
   * 0 is shown too. Only a tab without a count has no brackets.
   */
  count?: number;
}

export interface MenuAction {
  id: string;
  label: string;
  disabled?: boolean;
  /** Why it is disabled. */
  tooltip?: string | undefined;
  /** Ignores accidental presses. */
  needsCare?: boolean;
  onSelect: () => void;
}

/** Controls that ignore accidental presses. */
export const NEEDS_CARE = "[data-needs-care]";

export function createMenuRow(option: MenuOption): HTMLButtonElement {
  const {
    id,
    label,
    detail,
    trailing,
    iconUrl,
    disabled = false,
    disabledReason,
    current,
    needsCare,
    onSelect,
  } = option;
  // There is room for one second line, and the detail wins. An undefined or empty detail gives way
  // to the reason, which a disabled row also carries as its tooltip.
  const more = detail || disabledReason;
  const text = element("span", "runtime-menu-row__text", [
    element("span", "runtime-menu-row__label", label),
    ...(more ? [element("span", "runtime-menu-row__detail", more)] : []),
  ]);
  const row = newButton("runtime-menu-row runtime-plain", [
    ...(iconUrl ? [menuIcon("runtime-menu-row__icon", iconUrl)] : []),
    text,
    ...(trailing ? [element("span", "runtime-menu-row__trailing", trailing)] : []),
  ]);
  row.setAttribute("role", "menuitem");
  row.dataset.optionId = id;
  row.disabled = disabled;
  if (disabled && disabledReason) row.title = disabledReason;
  if (current) row.setAttribute("aria-current", "true");
  // The empty value is enough, because NEEDS_CARE matches on the attribute's presence. The menu
  // stack starts ignoring presses when such a control gets the focus.
  if (needsCare) row.dataset.needsCare = "";
  if (onSelect) row.onclick = onSelect;
  return row;
}

/** Puts the details or actions of the chosen row beside the list. */
export function besideList(list: HTMLElement, aside?: HTMLElement): HTMLElement {
  aside?.classList.add("runtime-menu__aside");
  // The wrapper is built without an aside too, so the list has the same parent in both cases.
  return element("div", "runtime-menu__panes", aside ? [list, aside] : [list]);
}

export function createMenuList(options: readonly MenuOption[], className = ""): HTMLElement {
  const list = element("div", `runtime-menu-list ${className}`.trim(), options.map(createMenuRow));
  list.setAttribute("role", "menu");
  return list;
}

/**
 * A click only reports the tab's id. The selection is fixed when the bar is built, so the caller
 * has to build a new bar with the new `activeId` to show it.
 */
export function createTabBar(
  tabs: readonly MenuTab[],
  activeId: string,
  onSelect: (tabId: string) => void,
): HTMLElement {
  const buttons = tabs.map(({ id, label, count }) => {
    const text =
      count === undefined ? label : t("menu.common.tabWithCount", "{label} ({count})", { label, count });
    const tab = createTab(text, id === activeId, () => onSelect(id));
    tab.dataset.tabId = id;
    return tab;
  });
  return tabList(buttons);
}

export function createTab(label: string, selected: boolean, onSelect: () => void): HTMLButtonElement {
  const tab = newButton("runtime-menu-tab runtime-plain", label);
  tab.setAttribute("role", "tab");
  tab.setAttribute("aria-selected", String(selected));
  // Left and right switch tabs. Only the open tab can have the focus, so that down leads into its list.
  if (!selected) tab.tabIndex = -1;
  tab.onclick = onSelect;
  return tab;
}

export function tabList(tabs: readonly HTMLElement[], className = ""): HTMLElement {
  const bar = element("div", `runtime-menu-tabs ${className}`.trim(), tabs);
  bar.setAttribute("role", "tablist");
  return bar;
}

/** The actions for the chosen item. */
export function createActions(
  className: string,
  label: string,
  actions: readonly MenuAction[],
  before: readonly Node[] = [],
): HTMLElement {
  const buttons = actions.map(createActionButton);
  const panel = element("div", `runtime-menu-actions ${className}`, [...before, ...buttons]);
  panel.setAttribute("role", "group");
  panel.setAttribute("aria-label", label);
  return panel;
}

export function createActionButton(action: MenuAction): HTMLButtonElement {
  const { id, label, disabled = false, tooltip, needsCare, onSelect } = action;
  const button = newButton("", label);
  button.dataset.action = id;
  button.disabled = disabled;
  if (disabled && tooltip) button.title = tooltip;
  if (needsCare) button.dataset.needsCare = "";
  // Set on disabled buttons as well: browsers send them no click.
  button.onclick = onSelect;
  return button;
}

export type Definition = readonly [term: string, value: string | Node];

/**
 * Terms and values become direct siblings inside the list, in row order. A Node value is wrapped
 * in an array because `element` takes either text or a list of nodes.
 */
export function definitionList(rows: readonly Definition[], className: string): HTMLElement {
  return element(
    "dl",
    className,
    rows.flatMap(([term, value]) => [
      element("dt", "", term),
      element("dd", "", typeof value === "string" ? value : [value]),
    ]),
  );
}

export function createEmptyState(message: string): HTMLElement {
  const note = element("p", "runtime-menu-empty", message);
  // Makes the note a polite live region, so that screen readers can announce it without moving the
  // focus.
  note.setAttribute("role", "status");
  return note;
}

export function createMenuFooter(text: string): HTMLElement {
  return element("p", "runtime-menu-footer", text);
}

function menuIcon(className: string, url: string): HTMLImageElement {
  const icon = element("img", className);
  icon.src = url;
  // An empty alt text marks the icon as decoration, so screen readers skip it and read just the
  // row's text.
  icon.alt = "";
  return icon;
}

function newButton(className: string, content: string | readonly Node[]): HTMLButtonElement {
  const button = element("button", className, content);
  // A button's default type is "submit", which would send a surrounding form.
  button.type = "button";
  return button;
}

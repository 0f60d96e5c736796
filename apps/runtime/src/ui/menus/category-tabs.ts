/*
 * Keeps the active tab of a list and switches it from tab clicks or the cursor; either way the
 * chosen row is dropped and the screen's content redrawn.
 */
import type { PadDirection } from "../../input/gamepad-input";
import { stepOf } from "../focus-walk";
import type { ChosenRow } from "./chosen-row";
import { createTabBar, type MenuTab } from "./menu-widgets";
import type { ScreenContent } from "./screen-content";

/** The tabs of a long list. Left and right switch between them. */
export class CategoryTabs<Tab extends MenuTab> {
  active: Tab;
  readonly #tabs: readonly Tab[];
  readonly #chosen: ChosenRow;
  readonly #content: () => ScreenContent;

  /**
   * The tuple type rules out an empty list, so there is a first tab to start with.
   */
  constructor(tabs: readonly [Tab, ...Tab[]], chosen: ChosenRow, content: () => ScreenContent) {
    this.#tabs = tabs;
    this.active = tabs[0];
    this.#chosen = chosen;
    this.#content = content;
  }

  bar(countOf: (tab: Tab) => number): HTMLElement {
    const tabs = this.#tabs.map((tab) => ({ id: tab.id, label: tab.label, count: countOf(tab) }));
    return createTabBar(tabs, this.active.id, (tabId) =>
      this.#open(this.#tabs.find(({ id }) => id === tabId)),
    );
  }

  readonly onCursor = (direction: PadDirection): boolean => {
    if (direction === "up" || direction === "down") return false;
    const next = this.#tabs.indexOf(this.active) + stepOf(direction);
    // Wraps at both ends. With four tabs, a step of 1 from the last gives 4 % 4 = 0, the first; a
    // step of -1 from the first gives -1, which at() reads as the last.
    this.#open(this.#tabs.at(next % this.#tabs.length));
    return true;
  };

  #open(tab: Tab | undefined): void {
    if (!tab) return;
    this.active = tab;
    // Must come before the redraw, which reads the chosen id to build the details.
    this.#chosen.id = undefined;
    this.#content().redraw(`[data-tab-id="${tab.id}"]`);
  }
}

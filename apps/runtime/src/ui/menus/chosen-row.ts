import type { ScreenContent } from "./screen-content";

/** The first control beside the list, or the whole of it when it is only to be read. */
const FIRST_ASIDE = ".runtime-menu__aside[tabindex], .runtime-menu__aside button:enabled";

/** The row of a screen's list that more is shown of beside the list. */
export class ChosenRow {
  id: string | undefined;
  readonly #content: () => ScreenContent;

  constructor(content: () => ScreenContent) {
    this.#content = content;
  }

  /** Chosen once more, the row leads on to what is shown of it. */
  choose(id: string): void {
    const again = id === this.id;
    this.id = id;
    this.#content().redraw(again ? FIRST_ASIDE : rowOf(id));
  }

  /** False: none is chosen. */
  readonly leave = (): boolean => {
    if (!this.id) return false;
    this.id = undefined;
    this.#content().redraw(".runtime-menu-row");
    return true;
  };
}

export function rowOf(id: string): string {
  return `[data-option-id="${id}"]`;
}

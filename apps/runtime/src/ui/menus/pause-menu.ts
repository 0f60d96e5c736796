import { t } from "../../core/runtime-text";
import type { MenuScreen } from "./menu-stack";
import { besideList, createMenuFooter, createMenuList } from "./menu-widgets";
import { createScreenContent } from "./screen-content";

export interface PauseEntry {
  id: string;
  label: string;
  /** Absent: it cannot be chosen now. */
  onSelect?: () => void;
  unavailableReason?: string;
}

interface PauseMenuDependencies {
  /** The party in one line. */
  summary(): string;
  entries: readonly PauseEntry[];
}

/** The root of the in-game menus. */
export function createPauseMenu({ summary, entries }: PauseMenuDependencies): MenuScreen {
  const content = createScreenContent("runtime-pause", () => [
    besideList(
      createMenuList(
        entries.map(({ id, label, onSelect, unavailableReason }) => ({
          id,
          label,
          onSelect,
          disabled: !onSelect,
          disabledReason: unavailableReason,
        })),
        "runtime-pause__list",
      ),
    ),
    createMenuFooter(summary()),
  ]);
  return {
    id: "pause",
    title: t("menu.pause.title", "Paused"),
    element: content.element,
    onResume: content.redraw,
    initialFocus: () => content.find(".runtime-menu-row:enabled"),
  };
}

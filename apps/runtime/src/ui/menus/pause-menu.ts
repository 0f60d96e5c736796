import { t } from "../../core/runtime-text";
import { rowOf } from "./chosen-row";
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
  /** The player comes back from its screen. */
  let openedId: string | undefined;
  const content = createScreenContent("runtime-pause", () => [
    besideList(
      createMenuList(
        entries.map(({ id, label, onSelect, unavailableReason }) => ({
          id,
          label,
          onSelect:
            onSelect &&
            (() => {
              openedId = id;
              onSelect();
            }),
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
    initialFocus: () =>
      (openedId && content.find(`${rowOf(openedId)}:enabled`)) || content.find(".runtime-menu-row:enabled"),
  };
}

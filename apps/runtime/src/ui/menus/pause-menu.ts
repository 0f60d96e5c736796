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
  /** Absent: it is the menu itself, and no question of it. */
  question?: { id: string; title: string };
  /** One line under the entries. */
  summary(): string;
  entries: readonly PauseEntry[];
}

/** The root of the in-game menus, and what it asks before it ends the game. */
export function createPauseMenu({ question, summary, entries }: PauseMenuDependencies): MenuScreen {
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
    id: question?.id ?? "pause",
    title: question?.title ?? t("menu.pause.title", "Paused"),
    element: content.element,
    onResume: content.redraw,
    initialFocus: () =>
      (openedId && content.find(`${rowOf(openedId)}:enabled`)) || content.find(".runtime-menu-row:enabled"),
  };
}

import { t } from "../../core/runtime-text";
import { rowOf } from "./chosen-row";
import type { MenuScreen } from "./menu-stack";
import { besideList, createMenuFooter, createMenuList } from "./menu-widgets";
import { createScreenContent } from "./screen-content";

export interface PauseEntry {
  id: string;
  label: string;
  /** If undefined, the entry is disabled. */
  onSelect?: () => void;
  unavailableReason?: string;
}

interface PauseMenuDependencies {
  /** Set if this isn't the pause menu itself, but one of its questions. */
  question?: { id: string; title: string };
  /** One line under the entries. */
  summary(): string;
  entries: readonly PauseEntry[];
}

/** The pause menu, and the questions that it asks before it ends the game. */
export function createPauseMenu({ question, summary, entries }: PauseMenuDependencies): MenuScreen {
  /** The entry that gets the focus when the player returns from its screen. */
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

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
  /** Whoever comes back from an entry goes on from there. */
  let entered: string | undefined;
  const enter = ({ id, onSelect }: PauseEntry) =>
    onSelect &&
    (() => {
      entered = id;
      onSelect();
    });
  const content = createScreenContent("runtime-pause", () => [
    besideList(
      createMenuList(
        entries.map((entry) => ({
          id: entry.id,
          label: entry.label,
          onSelect: enter(entry),
          disabled: !entry.onSelect,
          disabledReason: entry.unavailableReason,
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
      (entered ? content.find(rowOf(entered)) : null) ?? content.find(".runtime-menu-row:enabled"),
  };
}

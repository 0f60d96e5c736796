import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { useEditorStore } from "../store/editor-store";

const store = useEditorStore.getState;

/** Undo and redo follow the whole project: the output names what they changed where the author isn't looking. */
export function undo(): void {
  const label = store().historyPast.at(-1)?.label;
  tellOutOfSight(`Undone: ${label}`, `Redone: ${label}`, store().undo);
}

export function redo(): void {
  const label = store().historyFuture[0]?.label;
  tellOutOfSight(`Redone: ${label}`, `Undone: ${label}`, store().redo);
}

function tellOutOfSight(message: string, opposite: string, step: () => void): void {
  const { openedProject: projectBefore, output } = store();
  const before = projectBefore?.bundle;
  step();
  const { openedProject, activeMapId, activeTabId, openTabs, addOutput } = store();
  if (!before || !openedProject || openedProject.bundle === before) return;
  const maps = changedMaps(before, openedProject.bundle);
  const kind = openTabs.find((tab) => tab.id === activeTabId)?.kind;
  const showsMap = kind === "map" || kind === "events";
  const inSight = showsMap ? maps.some((map) => map.id === activeMapId) : maps.length === 0;
  // The latest line stays on show, and must not say the opposite of what is seen.
  if (inSight && !output.at(-1)?.message.startsWith(opposite)) return;
  addOutput("info", maps.length ? `${message} (${maps.map((map) => map.name).join(", ")})` : message);
}

function changedMaps(before: ProjectBundle, after: ProjectBundle) {
  const removed = before.maps.filter((map) => !after.maps.some(({ id }) => id === map.id));
  return [...after.maps.filter((map) => !before.maps.includes(map)), ...removed];
}

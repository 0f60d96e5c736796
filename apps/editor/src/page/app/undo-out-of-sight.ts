import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { paintingIsSaved } from "../animation/paint/painting-is-saved";
import { useEditorStore } from "../store/editor-store";
import type { HistoryEntry } from "../store/history";
import { keptRecords } from "../store/kept-bundle";

const store = useEditorStore.getState;

/** Undo and redo follow the whole project: the output names what they changed where the author isn't looking. */
export function undo(): void {
  const entry = store().historyPast.at(-1);
  if (!entry || !keepsPainting(entry)) return;
  const { label } = entry;
  tellOutOfSight(`Undone: ${label}`, `Redone: ${label}`, store().undo);
}

export function redo(): void {
  const entry = store().historyFuture[0];
  if (!entry || !keepsPainting(entry)) return;
  const { label } = entry;
  tellOutOfSight(`Redone: ${label}`, `Undone: ${label}`, store().redo);
}

/** A step may take sheets out of the project, but none with unsaved pixels. */
function keepsPainting({ kept }: HistoryEntry): boolean {
  const files = new Set(keptRecords(kept).assets.map(({ path }) => path));
  return paintingIsSaved(store().openedProject!.bundle.assets.filter(({ path }) => !files.has(path)));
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

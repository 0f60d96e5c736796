import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { paintingIsSaved } from "../animation/paint/painting-is-saved";
import { stepInPainting } from "../animation/paint/undo-in-painting";
import { type OutputEntry, useEditorStore } from "../store/editor-store";
import type { HistoryEntry } from "../store/history";
import { snapshotRecords } from "../store/history-snapshot";
import { type PlaceOfChange, placeOfChange } from "./place-of-change";

const store = useEditorStore.getState;

/** Undo and redo apply to the whole project, even to parts that aren't visible. The output names each step. */
export const undoInProject = () => takeStep("Undone", store().historyPast.at(-1), store().undo);
export const redoInProject = () => takeStep("Redone", store().historyFuture[0], store().redo);

/** While a painting is open, undo and redo apply to its strokes, too, in the order of the edits. */
export const undo = () => void (stepInPainting("undo") || undoInProject());
export const redo = () => void (stepInPainting("redo") || redoInProject());

interface TakenSteps {
  done: "Undone" | "Redone";
  label: string;
  place: PlaceOfChange;
  count: number;
}

/** The last output line about undo or redo, the steps that it describes, and the project after them. */
let latest: { steps: TakenSteps; line: OutputEntry; project: WeakRef<ProjectBundle> } | undefined;

function takeStep(done: TakenSteps["done"], entry: HistoryEntry | undefined, step: () => void): void {
  const before = store().openedProject?.bundle;
  if (!entry || !before || !keepsPainting(entry)) return;
  step();
  const after = store().openedProject!.bundle;
  const taken = { done, label: entry.label, place: placeOfChange(before, after), count: 1 };
  const goesOn = latest?.project.deref() === before && latest.line === store().output.at(-1);
  const joined = goesOn ? joinSteps(latest!.steps, taken) : undefined;
  const steps = joined ?? taken;
  store().addOutput("info", inWords(steps), joined && latest?.line);
  latest = { steps, line: store().output.at(-1)!, project: new WeakRef(after) };
}

/** Refuses a step that would remove a sheet with unsaved pixels. */
function keepsPainting({ snapshot }: HistoryEntry): boolean {
  const files = new Set(snapshotRecords(snapshot).assets.map(({ path }) => path));
  return paintingIsSaved(store().openedProject!.bundle.assets.filter(({ path }) => !files.has(path)));
}

/**
 * Merges equal steps into one output line, for example while a key is held down or the author switches back and forth
 * to compare.
 */
function joinSteps(last: TakenSteps, next: TakenSteps): TakenSteps | undefined {
  if (last.label !== next.label || last.place.ids !== next.place.ids) return undefined;
  if (last.done === next.done) return { ...next, count: last.count + 1 };
  return last.count === 1 ? next : undefined;
}

function inWords({ done, label, place, count }: TakenSteps): string {
  return `${count > 1 ? `${done} ${count} steps` : done}: ${label}${place.name && ` (${place.name})`}`;
}

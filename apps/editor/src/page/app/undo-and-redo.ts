import { paintingIsSaved } from "../animation/paint/painting-is-saved";
import { type OutputEntry, useEditorStore } from "../store/editor-store";
import type { HistoryEntry } from "../store/history";
import { keptRecords } from "../store/kept-bundle";
import { type PlaceOfChange, placeOfChange } from "./place-of-change";

const store = useEditorStore.getState;

/** Both follow the whole project, also where the author isn't looking: the output names every step that they take. */
export const undo = () => takeStep("Undone", store().historyPast.at(-1), store().undo);
export const redo = () => takeStep("Redone", store().historyFuture[0], store().redo);

type Done = "Undone" | "Redone";

function takeStep(done: Done, entry: HistoryEntry | undefined, step: () => void): void {
  const before = store().openedProject?.bundle;
  if (!entry || !before || !keepsPainting(entry)) return;
  step();
  tell({ done, label: entry.label, place: placeOfChange(before, store().openedProject!.bundle), count: 1 });
}

/** A step may take sheets out of the project, but none with unsaved pixels. */
function keepsPainting({ kept }: HistoryEntry): boolean {
  const files = new Set(keptRecords(kept).assets.map(({ path }) => path));
  return paintingIsSaved(store().openedProject!.bundle.assets.filter(({ path }) => !files.has(path)));
}

interface TakenSteps {
  done: Done;
  label: string;
  place: PlaceOfChange;
  count: number;
}

/** The steps that were told last, and their line in the output. */
let told: { steps: TakenSteps; line: OutputEntry } | undefined;

/** Steps of one kind share a line: a key that is held down takes many, and who compares goes back and forth. */
function tell(step: TakenSteps): void {
  const { output, addOutput } = store();
  const last = told?.line === output.at(-1) ? told : undefined;
  const joined = last && joinSteps(last.steps, step);
  const steps = joined ?? step;
  addOutput("info", inWords(steps), joined && last?.line);
  told = { steps, line: store().output.at(-1)! };
}

function joinSteps(last: TakenSteps, next: TakenSteps): TakenSteps | undefined {
  if (last.label !== next.label || last.place.ids !== next.place.ids) return undefined;
  if (last.done === next.done) return { ...next, count: last.count + 1 };
  return last.count === 1 ? next : undefined;
}

function inWords({ done, label, place, count }: TakenSteps): string {
  return `${count > 1 ? `${done} ${count} steps` : done}: ${label}${place.name && ` (${place.name})`}`;
}

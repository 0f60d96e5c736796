import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Change } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";

/**
 * Edits the record in the form as one undo step with this label. Edits with the same group key are undone together.
 */
export type UpdateRecord<Entry> = (label: string, change: Change<Entry>, groupKey?: string) => void;

/** The props of every form and section in the database. */
export interface RecordForm<Entry> {
  entry: Entry;
  update: UpdateRecord<Entry>;
  /** Validation errors, by the path of the value. */
  faults: ReadonlyMap<string, string>;
}

/** Selects a part of the open project. The database editor is only shown while a project is open. */
export function useProject<Part>(select: (bundle: ProjectBundle) => Part): Part {
  return useEditorStore((state) => select(state.openedProject!.bundle));
}

import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Change } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";

/** One labelled edit of the record that the form shows; edits that share a group key are undone as one. */
export type UpdateRecord<Entry> = (label: string, change: Change<Entry>, groupKey?: string) => void;

/** What every form and section of the database is given. */
export interface RecordForm<Entry> {
  entry: Entry;
  update: UpdateRecord<Entry>;
  /** What the record's rules refuse, by the path of the value. */
  faults: ReadonlyMap<string, string>;
}

/** A part of the open project. The editor is only shown while there is one. */
export function useProject<Part>(select: (bundle: ProjectBundle) => Part): Part {
  return useEditorStore((state) => select(state.openedProject!.bundle));
}

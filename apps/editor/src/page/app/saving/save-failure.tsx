import { create } from "zustand";
import { Button } from "../../form/button";
import { useEditorStore } from "../../store/editor-store";
import { save } from "./project-writes";

interface SaveFailure {
  /** Why the last save failed; nothing once a save succeeded. */
  message: string | null;
  /** The save was refused for a value in the project, so mending the value mends the failure. */
  valueRefused: boolean;
}

const NO_FAILURE: SaveFailure = { message: null, valueRefused: false };

export const useSaveFailure = create<SaveFailure>()(() => NO_FAILURE);

export function reportSaveFailure(message: string): void {
  useSaveFailure.setState({ message, valueRefused: hasRefusedValue() });
}

export function clearSaveFailure(): void {
  useSaveFailure.setState(NO_FAILURE);
}

export function clearMendedFailure(): void {
  if (useSaveFailure.getState().valueRefused && !hasRefusedValue()) clearSaveFailure();
}

function hasRefusedValue(): boolean {
  return useEditorStore.getState().validationIssues.some((issue) => issue.id.startsWith("schema:"));
}

/** Stays in sight until the project can be saved again. */
export function SaveFailureNotice() {
  const message = useSaveFailure((state) => state.message);
  const saving = useEditorStore((state) => state.saving);
  if (!message) return null;
  return (
    <div className="save-failure" role="alert">
      <div>
        <strong>The project is not saved.</strong> <span className="selectable">{message}</span>{" "}
        <span className="muted">Your work is kept in the recovery copy.</span>
      </div>
      <Button small disabled={saving} onClick={save}>
        Save again
      </Button>
    </div>
  );
}

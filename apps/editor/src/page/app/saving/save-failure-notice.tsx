/*
 * Tells the author that the project couldn't be saved or, failing that, that the recovery copy
 * couldn't be written. The two reasons come from separate stores; the editor store adds whether
 * work is unsaved, whether a save is running and which value was refused. The buttons lead to that
 * value or start another save.
 */
import { useShallow } from "zustand/react/shallow";
import { Button } from "../../form/button";
import { issueNavigation } from "../../project/validation/issue-navigation";
import { useEditorStore } from "../../store/editor-store";
import { saveAsAsked } from "./project-writes";
import { useRecoveryCopy } from "./recovery-copy";
import { isRefusedValue, useSaveFailure } from "./save-failure";

/** Stays visible until the author's work is saved again. */
export function SaveFailureNotice() {
  const saveFailure = useSaveFailure((state) => state.message);
  const recovery = useRecoveryCopy();
  const { saving, dirty } = useEditorStore(useShallow(({ saving, dirty }) => ({ saving, dirty })));
  // Compares by identity: once an edit has replaced the bundle, the work doesn't count as copied
  // until the new bundle is.
  const isCopied = useEditorStore((state) => state.openedProject?.bundle === recovery.bundle);
  const refused = useEditorStore((state) => state.validationIssues.find(isRefusedValue));
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  // Stays falsy, which hides the button, unless a save has failed and a refused value has a place
  // to navigate to.
  const showRefused = saveFailure && bundle && refused && issueNavigation(bundle, refused);
  const message = saveFailure ?? recovery.failure;
  if (!message) return null;
  return (
    <div className="save-failure row" role="alert">
      <div>
        <strong>
          {saveFailure ? "The project is not saved." : "Your latest changes are not on the disk."}
        </strong>{" "}
        <span className="selectable">{message}</span>{" "}
        {dirty && (
          <span className="muted">
            {isCopied
              ? "Your work is kept in the recovery copy."
              : "Don't close the editor before saving: your latest changes are only here."}
          </span>
        )}
      </div>
      {showRefused && (
        <Button small onClick={showRefused}>
          Show it
        </Button>
      )}
      <Button small disabled={saving} onClick={saveAsAsked}>
        Save again
      </Button>
    </div>
  );
}

import { useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import type { RecoveryOffer } from "../../../bridge/operations";
import { Button } from "../../form/button";
import { FailureNotice } from "../../form/failure-notice";
import { Modal } from "../../form/modal";
import { shownTime } from "../../form/shown-time";
import { useEditorStore } from "../../store/editor-store";
import { useWorkbench } from "../../workbench/workbench-store";
import { discardRecoveryCopy, scheduleRecoveryWrite } from "../saving/recovery-copy";
import { type Restored, restoreRecovery } from "./restore-recovery";

/**
 * Offers to restore the unsaved changes of an interrupted session. The dialog can only be closed with its buttons.
 */
export function RecoveryDialog() {
  const rootPath = useEditorStore((state) => state.openedProject?.rootPath);
  return <Recovery key={rootPath} />;
}

function Recovery() {
  const [restored, setRestored] = useState<Restored>();
  return restored ? <Report {...restored} /> : <Question onReport={setRestored} />;
}

function Question({ onReport }: { onReport: (restored: Restored) => void }) {
  const project = useEditorStore((state) => state.openedProject);
  const [failure, setFailure] = useState("");
  const [restoring, setRestoring] = useState(false);
  const [share, setShare] = useState(0);

  function discard() {
    if (project) discardRecoveryCopy(project.rootPath);
    endQuestion();
  }

  async function restore() {
    if (!project) return;
    setRestoring(true);
    try {
      const restored = await restoreRecovery(project, setShare);
      if (useEditorStore.getState().openedProject?.rootPath !== project.rootPath) return;
      if (restored.losses.length + restored.notes.length > 0) onReport(restored);
      else endQuestion();
    } catch (reason) {
      setFailure(failureMessage(reason));
    } finally {
      setRestoring(false);
    }
  }

  return (
    <Modal
      id="recovery"
      title="Recovery Data Found"
      onClose={() => {}}
      footer={
        <>
          <Button disabled={restoring} onClick={discard}>
            Discard Recovery
          </Button>
          <Button look="primary" autoFocus disabled={restoring} onClick={restore}>
            Restore Changes
          </Button>
        </>
      }
    >
      <p>{whatHappened(project?.recovery)}</p>
      {project?.recovery && <p className="muted">{aboutCopy(project.recovery)}</p>}
      {restoring && <p role="status">{shareShown(share)}</p>}
      <FailureNotice title="The recovery copy could not be restored">{failure}</FailureNotice>
    </Modal>
  );
}

/** The progress is shown because restoring large sheets takes a while. */
const shareShown = (share: number) =>
  share > 0 ? `Restoring painted pixels: ${Math.round(share * 100)}%` : "Restoring…";

function Report({ losses, notes }: Restored) {
  return (
    <Modal
      id="recovery"
      title="Recovery Data Found"
      onClose={endQuestion}
      footer={
        <Button look="primary" onClick={endQuestion}>
          Continue
        </Button>
      }
    >
      <p>{losses.length > 0 ? "Your changes are back, except for these:" : "Your changes are back."}</p>
      <Sentences sentences={losses} />
      <Sentences sentences={notes} />
    </Modal>
  );
}

function Sentences({ sentences }: { sentences: readonly string[] }) {
  if (sentences.length === 0) return null;
  return (
    <ul className="selectable">
      {sentences.map((sentence) => (
        <li key={sentence}>{sentence}</li>
      ))}
    </ul>
  );
}

/** Restored work is unsaved again, so it needs a new recovery copy. */
function endQuestion(): void {
  useWorkbench.getState().closeDialog();
  scheduleRecoveryWrite();
}

function whatHappened(recovery: RecoveryOffer | undefined): string {
  if (recovery?.holdsProject === false) {
    return 'An editor session was interrupted before painted pixels were saved with "Save sheet". Restore them to continue painting where you left off.';
  }
  return recovery?.savedSince
    ? "An editor session was interrupted, and the project was later saved, probably without its changes. Restoring adds them to the current project. If the same part was changed in both, the interrupted session's version replaces the current one. You can undo this."
    : "Recovery data is newer than the last normal project save. Restore it to recover changes from an interrupted editor session.";
}

function aboutCopy({ writtenAt, others, damagedAt }: RecoveryOffer): string {
  const rest =
    others > 0 ? " Other sessions left changes, too. Open the project again later to restore them." : "";
  const damaged = damagedAt ? ` Newer changes, from ${shownTime(damagedAt)}, can't be read.` : "";
  return `Last changed ${shownTime(writtenAt)}.${damaged}${rest} Discarded changes are lost, even if they are someone else's.`;
}

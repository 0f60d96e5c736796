import { useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import type { RecoveryOffer } from "../../../bridge/operations";
import { Button } from "../../form/button";
import { Modal } from "../../form/modal";
import { useFrame } from "../../frame/frame-store";
import { useEditorStore } from "../../store/editor-store";
import { discardRecoveryCopy, scheduleRecoveryWrite } from "../saving/recovery-copy";
import { restoreRecovery } from "./restore-recovery";

/** Offers the copy that is newer than the last save. Only its buttons end it. */
export function RecoveryDialog() {
  const rootPath = useEditorStore((state) => state.openedProject?.rootPath);
  return <Recovery key={rootPath} />;
}

function Recovery() {
  const [losses, setLosses] = useState<string[]>([]);
  return losses.length > 0 ? <Losses losses={losses} /> : <Question onLosses={setLosses} />;
}

function Question({ onLosses }: { onLosses: (losses: string[]) => void }) {
  const project = useEditorStore((state) => state.openedProject);
  const [failure, setFailure] = useState("");
  const [restoring, setRestoring] = useState(false);

  function discard() {
    discardRecoveryCopy(project?.rootPath);
    endQuestion();
  }

  async function restore() {
    if (!project) return;
    setRestoring(true);
    try {
      const losses = await restoreRecovery(project);
      if (useEditorStore.getState().openedProject?.rootPath !== project.rootPath) return;
      if (losses.length > 0) onLosses(losses);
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
          <Button look="primary" disabled={restoring} onClick={restore}>
            Restore Changes
          </Button>
        </>
      }
    >
      <p>{whatHappened(project?.recovery)}</p>
      {project?.recovery && <p className="muted">{aboutCopy(project.recovery)}</p>}
      {failure && (
        <div className="notice" role="alert">
          <strong>The recovery copy could not be restored</strong>
          {failure}
        </div>
      )}
    </Modal>
  );
}

function Losses({ losses }: { losses: readonly string[] }) {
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
      <p>Your changes are back, except for what was damaged in the recovery copy:</p>
      <ul className="selectable">
        {losses.map((loss) => (
          <li key={loss}>{loss}</li>
        ))}
      </ul>
    </Modal>
  );
}

/** What was restored is unsaved work again, and belongs into a copy of its own. */
function endQuestion(): void {
  useFrame.getState().closeDialog();
  scheduleRecoveryWrite();
}

function whatHappened(recovery: RecoveryOffer | undefined): string {
  if (recovery?.holdsProject === false) {
    return 'An editor session was interrupted before painted pixels were saved with "Save sheet". Restore them to go on painting where you were.';
  }
  return recovery?.savedSince
    ? "An editor session was interrupted, and the project has been saved since without its changes. Restoring them replaces the project as it is now; Undo brings that back."
    : "Recovery data is newer than the last normal project save. Restore it to recover changes from an interrupted editor session.";
}

function aboutCopy({ writtenAt, others, damagedAt }: RecoveryOffer): string {
  const rest =
    others > 0
      ? " More sessions left changes. You are asked about them when you open the project again."
      : "";
  const damaged = damagedAt ? ` Newer changes, of ${shownTime(damagedAt)}, can't be read.` : "";
  return `Last changed ${shownTime(writtenAt)}.${damaged}${rest}`;
}

const shownTime = (time: string) =>
  new Date(time).toLocaleString([], { dateStyle: "medium", timeStyle: "short" });

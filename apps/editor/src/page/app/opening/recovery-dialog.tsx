import { useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import type { RecoveryOffer } from "../../../bridge/operations";
import { Button } from "../../form/button";
import { Modal } from "../../form/modal";
import { useFrame } from "../../frame/frame-store";
import { prepareProject } from "../../store/check-project";
import { useEditorStore } from "../../store/editor-store";
import { discardRecoveryCopy, recoveryWorkEnded } from "../saving/recovery-copy";

/** Offers the copy that is newer than the last save. Only its two buttons end it. */
export function RecoveryDialog() {
  const recovery = useEditorStore((state) => state.openedProject?.recovery);
  const [failure, setFailure] = useState("");
  const [restoring, setRestoring] = useState(false);

  function discard() {
    discardRecoveryCopy(rootPath());
    useFrame.getState().closeDialog();
  }

  async function restore() {
    const askedFor = rootPath();
    setRestoring(true);
    try {
      await recoveryWorkEnded();
      const bundle = await prepareProject(await window.halvane.restoreRecovery(askedFor), false);
      if (rootPath() !== askedFor) return;
      const { replaceBundle, addOutput } = useEditorStore.getState();
      useFrame.getState().closeDialog();
      replaceBundle(bundle, "Restore crash recovery");
      addOutput("success", "Recovery data restored.");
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
      <p>
        {recovery?.savedSince
          ? "An editor session was interrupted, and the project has been saved since without its changes. Restoring them replaces the project as it is now; Undo brings that back."
          : "Recovery data is newer than the last normal project save. Restore it to recover changes from an interrupted editor session."}
      </p>
      {recovery && <p className="muted">{aboutCopy(recovery)}</p>}
      {failure && (
        <div className="notice" role="alert">
          <strong>The recovery copy could not be restored</strong>
          {failure}
        </div>
      )}
    </Modal>
  );
}

function aboutCopy({ writtenAt, others }: RecoveryOffer): string {
  const time = new Date(writtenAt).toLocaleString([], { dateStyle: "medium", timeStyle: "short" });
  const rest =
    others > 0
      ? " More sessions left changes. You are asked about them when you open the project again."
      : "";
  return `Last changed ${time}.${rest}`;
}

function rootPath(): string | undefined {
  return useEditorStore.getState().openedProject?.rootPath;
}

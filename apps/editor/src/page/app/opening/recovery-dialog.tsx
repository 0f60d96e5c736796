import { useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import { Button } from "../../form/button";
import { Modal } from "../../form/modal";
import { useFrame } from "../../frame/frame-store";
import { prepareProject } from "../../store/check-project";
import { useEditorStore } from "../../store/editor-store";
import { discardRecoveryCopy, recoveryWorkEnded } from "../saving/recovery-copy";

/** Offers the copy that is newer than the last save. Only its two buttons end it. */
export function RecoveryDialog() {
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
        Recovery data is newer than the last normal project save. Restore it to recover changes from an
        interrupted editor session.
      </p>
      {failure && (
        <div className="notice" role="alert">
          <strong>The recovery copy could not be restored</strong>
          {failure}
        </div>
      )}
    </Modal>
  );
}

function rootPath(): string | undefined {
  return useEditorStore.getState().openedProject?.rootPath;
}

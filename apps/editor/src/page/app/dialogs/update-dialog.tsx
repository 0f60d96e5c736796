import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { useEffect, useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import type { UpdateCheckState, UpdateOutcome } from "../../../bridge/operations";
import { Button } from "../../form/button";
import { Modal } from "../../form/modal";
import { shownTime } from "../../form/shown-time";
import { useEditorStore } from "../../store/editor-store";
import { describeUpdateOutcome } from "./update-outcome";

/** Checks for updates. This is the only network request of the editor, and it needs the author's consent. */
export function UpdateDialog({ onClose }: { onClose: () => void }) {
  const addOutput = useEditorStore((state) => state.addOutput);
  const [state, setState] = useState<UpdateCheckState>();
  const [outcome, setOutcome] = useState<UpdateOutcome>();
  const [busy, setBusy] = useState(false);

  const reportFailure = (failure: unknown) =>
    addOutput("error", `Update check failed: ${failureMessage(failure)}`);

  // biome-ignore lint/correctness/useExhaustiveDependencies: asks once, when the dialog opens.
  useEffect(() => {
    let open = true;
    window.halvane
      .getUpdateCheckState()
      .then((answer) => open && setState(answer))
      .catch(reportFailure);
    return () => {
      open = false;
    };
  }, []);

  async function whileBusy(work: () => Promise<void>) {
    setBusy(true);
    try {
      await work();
    } catch (failure) {
      reportFailure(failure);
    } finally {
      setBusy(false);
    }
  }

  async function check() {
    const answer = await window.halvane.checkForUpdates();
    setOutcome(answer);
    addOutput(answer.kind === "unreachable" ? "info" : "success", describeUpdateOutcome(answer));
    setState(await window.halvane.getUpdateCheckState());
  }

  async function allowAndCheck() {
    setState(await window.halvane.setUpdateConsent("granted"));
    await check();
  }

  async function decline() {
    setState(await window.halvane.setUpdateConsent("declined"));
    addOutput("info", "Update checks stay off. Nothing was requested.");
  }

  const granted = state?.consent === "granted";
  return (
    <Modal
      id="updates"
      title="Check for Updates"
      onClose={onClose}
      footer={
        <>
          <Button disabled={busy} onClick={onClose}>
            Close
          </Button>
          {state?.hasSource && !granted && (
            <Button disabled={busy} onClick={() => whileBusy(decline)}>
              No, Never Check
            </Button>
          )}
          {state?.hasSource && (
            <Button look="primary" disabled={busy} onClick={() => whileBusy(granted ? check : allowAndCheck)}>
              {busy ? "Checking…" : granted ? "Check Now" : "Allow and Check Now"}
            </Button>
          )}
        </>
      }
    >
      <p className="muted">
        You are running {ENGINE_NAME} {state?.currentVersion ?? "…"}.
      </p>
      {state && <SourceText state={state} />}
      {outcome && <OutcomeBox outcome={outcome} />}
      {state?.lastUpdateCheckAt && (
        <p className="muted">Last checked {shownTime(state.lastUpdateCheckAt)}.</p>
      )}
    </Modal>
  );
}

function SourceText({ state }: { state: UpdateCheckState }) {
  if (!state.hasSource) {
    return (
      <div className="card">
        <strong>This build has no update source</strong>
        <p>
          Nothing was requested, and nothing can be. A published build names one place to look; this one names
          none, so checking would have nowhere to check. Look for new releases wherever you got this copy.
        </p>
      </div>
    );
  }
  if (state.consent === "granted") {
    return (
      <p className="muted">
        Checks are allowed and happen only when you ask. Source: <code>{state.feedUrl}</code>
      </p>
    );
  }
  return (
    <>
      <div className="card">
        <strong>This is the only network request {ENGINE_NAME} can make</strong>
        <p>
          Allowing it sends one plain request to <code>{state.feedUrl}</code> and reads a version number back.
          No account, no identifier, no information about you, your machine or your projects is sent, and
          nothing is ever downloaded or installed for you. Checking only ever happens when you open this
          dialog and ask — never on launch, never on a timer, never in the background.
        </p>
      </div>
      {state.consent === "declined" && (
        <p className="muted">You previously declined. Choosing to check again will allow it.</p>
      )}
    </>
  );
}

function OutcomeBox({ outcome }: { outcome: UpdateOutcome }) {
  const available = outcome.kind === "update-available" ? outcome : undefined;
  return (
    <div className={available ? "notice notice-success" : "card"} role="status">
      <strong>{describeUpdateOutcome(outcome)}</strong>
      {available?.releaseNotes && <p className="selectable">{available.releaseNotes}</p>}
      {available?.downloadUrl && (
        <p>
          Download it yourself from <code>{available.downloadUrl}</code>. The editor will not open a page or
          install anything for you.
        </p>
      )}
    </div>
  );
}

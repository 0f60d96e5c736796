import { ENGINE_NAME, ENGINE_VERSION } from "@halvane/shared/model/engine";
import { Modal } from "../../form/modal";
import "./dialogs.css";

export function AboutDialog({ onClose }: { onClose: () => void }) {
  return (
    <Modal id="about" title={`About ${ENGINE_NAME}`} onClose={onClose}>
      <div className="about-brand row">
        <span className="brand-mark" aria-hidden="true" />
        <div>
          <h3>{ENGINE_NAME}</h3>
          <p>A local-first visual engine for real-time 2D action RPGs.</p>
        </div>
      </div>
      <div className="card">
        <strong>Privacy by design</strong>
        <p>
          No account, subscription, advertising, analytics, hidden telemetry, uploads, AI services, or
          background network requests. The only request this editor can make is the update check under Help,
          and it happens only when you open it and agree.
        </p>
      </div>
      <p className="muted">Version {ENGINE_VERSION} · Early vertical slice</p>
    </Modal>
  );
}

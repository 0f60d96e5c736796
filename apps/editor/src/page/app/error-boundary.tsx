import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { Component, type ReactNode } from "react";
import { Button } from "../form/button";
import "./error-boundary.css";

interface ErrorBoundaryState {
  error: unknown;
  failed: boolean;
}

/** Catches rendering errors and shows them on a screen with a button that reloads the editor. */
export class EditorErrorBoundary extends Component<{ children: ReactNode }, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { error: undefined, failed: false };

  static getDerivedStateFromError(error: unknown): ErrorBoundaryState {
    return { error, failed: true };
  }

  override componentDidCatch(error: unknown) {
    console.error(`${ENGINE_NAME} editor error`, error);
  }

  override render() {
    return this.state.failed ? <FatalScreen error={this.state.error} /> : this.props.children;
  }
}

function FatalScreen({ error }: { error: unknown }) {
  function copyDiagnostics() {
    const stack = (error instanceof Error && error.stack) || "";
    // Shortens file URLs to the file name, because the path may contain the user's name.
    navigator.clipboard.writeText(stack.replace(/file:\S*\//g, "")).catch(() => {});
  }
  return (
    <main className="fatal-screen">
      <div className="fatal-panel stack">
        <span className="eyebrow">{ENGINE_NAME} recovered the window</span>
        <h1>The editor hit an unexpected error</h1>
        <p className="selectable">{error instanceof Error ? error.message : String(error)}</p>
        <p className="muted">
          Your project files were not deleted. Reload the window, then restore recovery data if prompted.
        </p>
        <div className="row">
          <Button look="primary" onClick={() => window.location.reload()}>
            Reload editor
          </Button>
          <Button onClick={copyDiagnostics}>Copy diagnostics</Button>
        </div>
      </div>
    </main>
  );
}

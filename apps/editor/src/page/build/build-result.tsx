import type { BuildResult } from "../../bridge/operations";
import { Button } from "../form/button";

/** It comes last, and a small window ends before it. */
function showWhole(box: HTMLElement | null) {
  box?.scrollIntoView({ block: "nearest" });
}

export function ResultBox({ result }: { result: BuildResult }) {
  return (
    <div className="notice notice-success" role="status" ref={showWhole}>
      <strong>Build completed</strong>
      <span>{result.filesWritten} files written</span>
      <span>{result.launchInstruction}</span>
      {result.warnings.map((warning) => (
        <span key={warning}>{warning}</span>
      ))}
      <div className="row">
        <code>{result.outputDirectory}</code>
        <Button small onClick={() => void window.halvane.revealPath(result.outputDirectory)}>
          Reveal Build
        </Button>
      </div>
    </div>
  );
}

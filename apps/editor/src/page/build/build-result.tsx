import type { BuildResult } from "../../bridge/operations";
import { Button } from "../form/button";
import { keepInSight } from "../form/keep-in-sight";

export function ResultBox({ result }: { result: BuildResult }) {
  // Only development builds can have errors.
  const errors = result.issues.filter(({ severity }) => severity === "error").length;
  return (
    <div className="notice notice-success" role="status" ref={keepInSight}>
      <strong>Build completed</strong>
      <span>{result.filesWritten} files written</span>
      {errors > 0 && <span>Don't publish this build: it has {errors} validation error(s).</span>}
      <span>{result.launchInstruction}</span>
      {result.firstStart.length > 0 && (
        <span>To send the game, zip this whole folder. Its README.txt tells players:</span>
      )}
      {result.firstStart.map((line) => (
        <span key={line} className="build-first-start">
          – {line}
        </span>
      ))}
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

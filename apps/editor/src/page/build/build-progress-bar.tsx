import { useEffect, useState } from "react";
import type { BuildProgress } from "../../bridge/operations";

const ASKED_EVERY_MS = 200;

export function BuildProgressBar() {
  const [progress, setProgress] = useState<BuildProgress | null>(null);

  useEffect(() => {
    let next: number | undefined;
    let isShown = true;
    const ask = async () => {
      // If a request fails, the bar just updates with the next one.
      const answer = await window.halvane.getBuildProgress().catch(() => null);
      if (!isShown) return;
      if (answer) setProgress(answer);
      next = window.setTimeout(ask, ASKED_EVERY_MS);
    };
    void ask();
    return () => {
      isShown = false;
      clearTimeout(next);
    };
  }, []);

  const step = progress?.step ?? "Saving the project";
  return (
    <div className="build-progress panel-note" role="status">
      <span>{step}…</span>
      <progress value={progress?.share ?? 0} aria-label={step} />
    </div>
  );
}

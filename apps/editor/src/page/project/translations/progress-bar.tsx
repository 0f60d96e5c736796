import { percentDone } from "./translation-rows";

export function ProgressBar({ done, total }: { done: number; total: number }) {
  const percent = percentDone(done, total);
  return (
    <div className="translation-bar" title={`${done} of ${total}`}>
      <span className="translation-bar-done" style={{ width: `${percent}%` }} />
      <span className="translation-bar-label">
        {done} / {total} ({percent}%)
      </span>
    </div>
  );
}

import { useEffect, useState } from "react";
import { useEditorStore } from "../store/editor-store";

/** The debounce delay. It is longer than the delay before a held key repeats. */
const REST_MS = 600;
const MOST_LINES = 3;

/**
 * Announces new output lines to screen readers. Debounced, because holding down a key can undo many steps, and only
 * the result is worth announcing.
 */
export function OutputLiveRegion() {
  const output = useEditorStore((state) => state.output);
  const [spoken, setSpoken] = useState({ output, news: output.slice(-1) });

  useEffect(() => {
    const speak = () =>
      setSpoken((before) => {
        if (before.output === output) return before;
        const news = output.filter((line) => !before.output.includes(line)).slice(-MOST_LINES);
        return { output, news };
      });
    const timer = setTimeout(speak, REST_MS);
    return () => clearTimeout(timer);
  }, [output]);

  return (
    <span className="dock-spoken" role="log" aria-label="Latest output">
      {spoken.news.map(({ timestamp, message }, index) => (
        <span key={`${timestamp} ${index}`}>{message} </span>
      ))}
    </span>
  );
}

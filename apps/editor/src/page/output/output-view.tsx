import { useLayoutEffect, useRef } from "react";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "../view-state/create-view-state";
import { useScrollMemory } from "../view-state/scroll-memory";

/** The list scrolls to new lines, unless the author has scrolled up. */
const useReading = createViewState({ followsEnd: true });

export function OutputView() {
  const output = useEditorStore((state) => state.output);
  const list = useRef<HTMLOListElement>(null);
  useScrollMemory(list, "output");
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when a line is added.
  useLayoutEffect(() => {
    if (useReading.getState().followsEnd) list.current?.scrollTo({ top: list.current.scrollHeight });
  }, [output]);

  return (
    <ol
      ref={list}
      className="dock-lines dock-scroll"
      aria-label="Output"
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        useReading.setState({ followsEnd: scrollHeight - scrollTop - clientHeight < 2 });
      }}
    >
      {output.length === 0 && <li className="dock-empty">No output messages.</li>}
      {output.map(({ timestamp, level, message }, index) => (
        <li key={index} className={`dock-line level-${level}`}>
          <time dateTime={timestamp}>{new Date(timestamp).toLocaleTimeString()}</time>
          <span className="dock-level">{level}</span>
          <span className="selectable">{message}</span>
        </li>
      ))}
    </ol>
  );
}

import { useLayoutEffect, useRef } from "react";
import { useEditorStore } from "../store/editor-store";

export function OutputView() {
  const output = useEditorStore((state) => state.output);
  const list = useRef<HTMLOListElement>(null);
  /** New lines come into sight unless the author has scrolled back to read. */
  const followsEnd = useRef(true);

  useLayoutEffect(() => {
    if (followsEnd.current) list.current?.scrollTo({ top: list.current.scrollHeight });
  }, [output]);

  if (output.length === 0) return <p className="dock-empty">No output messages.</p>;
  return (
    <ol
      ref={list}
      className="dock-lines dock-scroll"
      aria-label="Output"
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        followsEnd.current = scrollHeight - scrollTop - clientHeight < 2;
      }}
    >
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

import { useLayoutEffect, useRef } from "react";
import { useEditorStore } from "../store/editor-store";

export function OutputView() {
  const output = useEditorStore((state) => state.output);
  const end = useRef<HTMLLIElement>(null);

  useLayoutEffect(() => {
    end.current?.scrollIntoView({ block: "nearest" });
  }, [output]);

  if (output.length === 0) return <p className="dock-empty">No output messages.</p>;
  return (
    <ol className="dock-lines" aria-label="Output">
      {output.map(({ timestamp, level, message }, index) => (
        <li key={index} className={`dock-line level-${level}`} ref={index === output.length - 1 ? end : null}>
          <time dateTime={timestamp}>{new Date(timestamp).toLocaleTimeString()}</time>
          <span className="dock-level">{level}</span>
          <span className="selectable">{message}</span>
        </li>
      ))}
    </ol>
  );
}

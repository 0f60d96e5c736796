import { useEffect, useRef } from "react";
import { MissingBackupNotice } from "./missing-backup";
import { OthersChangesNotice } from "./others-changes";
import { SaveFailureNotice } from "./save-failure-notice";
import { SheetFailureNotices } from "./sheet-failure-notices";

/**
 * The notices above the editor. Their height doesn't change while a mouse button is pressed, so that a map can't
 * shift under the brush.
 */
export function NoticeBars() {
  const bars = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const { style } = bars.current!;
    const listening = new AbortController();
    const listen = (type: string, listener: () => void) =>
      window.addEventListener(type, listener, { capture: true, signal: listening.signal });
    listen("pointerdown", () => {
      style.height = `${bars.current!.offsetHeight}px`;
    });
    // Runs after all listeners for this event, so that tools end their stroke first.
    const release = () => setTimeout(() => style.removeProperty("height"));
    listen("pointerup", release);
    listen("pointercancel", release);
    return () => listening.abort();
  }, []);
  return (
    <div ref={bars} className="notice-bars">
      <SaveFailureNotice />
      <MissingBackupNotice />
      <OthersChangesNotice />
      <SheetFailureNotices />
    </div>
  );
}

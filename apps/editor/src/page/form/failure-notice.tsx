import type { ReactNode } from "react";
import { keepInSight } from "./keep-in-sight";

interface FailureNoticeProps {
  title?: string;
  /** The notice is hidden while this is empty. */
  children: ReactNode;
}

/** Says why an action failed, and scrolls into view. */
export function FailureNotice({ title, children }: FailureNoticeProps) {
  if (!children) return null;
  return (
    <div className="notice" role="alert" ref={keepInSight}>
      {title && <strong>{title}</strong>}
      {children}
    </div>
  );
}

import type { ReactNode } from "react";
import { keepInSight } from "./keep-in-sight";

interface FailureNoticeProps {
  title?: string;
  /** Nothing shows while there is none. */
  children: ReactNode;
}

/** Why what the author asked for did not happen, where it can't be missed. */
export function FailureNotice({ title, children }: FailureNoticeProps) {
  if (!children) return null;
  return (
    <div className="notice" role="alert" ref={keepInSight}>
      {title && <strong>{title}</strong>}
      {children}
    </div>
  );
}

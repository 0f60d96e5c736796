import { app, BrowserWindow, type WindowSessionEndEvent } from "electron";

/** A page or a disk that no longer answers must not keep anybody from shutting down. */
const LONGEST_CLOSING_MS = 5000;

export const session = { isEnding: false };

/**
 * Windows ends a program in the moment in which its user shuts down or logs off, with all that isn't on the disk. Held, it
 * goes on once the editor has closed by itself, which secures the work.
 */
export function holdSessionEnd(isHeld: boolean): void {
  const [window] = BrowserWindow.getAllWindows();
  window?.off("query-session-end", closeFirst);
  if (isHeld) window?.on("query-session-end", closeFirst);
}

function closeFirst(event: WindowSessionEndEvent): void {
  event.preventDefault();
  session.isEnding = true;
  setTimeout(() => app.exit(), LONGEST_CLOSING_MS);
  app.quit();
}

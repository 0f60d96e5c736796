import { app, BrowserWindow, type WindowSessionEndEvent } from "electron";

/** The time limit for closing the editor during a shutdown, in case the page or the disk no longer responds. */
const LONGEST_CLOSING_MS = 5000;

export const session = { isEnding: false };

/**
 * Delays a Windows shutdown or logoff until the editor has closed by itself and written its unsaved changes. Without
 * this, Windows ends the program at once.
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

const OFFLINE_ATTRIBUTE = "data-line-is-down";

let pendingCheck: Promise<boolean> | undefined;

/** Returns whether the game is offline: even its own page can't be fetched. */
export function isOffline(): Promise<boolean> {
  pendingCheck ??= fetchPage().finally(() => {
    pendingCheck = undefined;
  });
  return pendingCheck;
}

async function fetchPage(): Promise<boolean> {
  const response = await fetch("", { cache: "no-store", mode: "no-cors" }).catch(() => undefined);
  const isDown = !response || isTemporaryFailure(response);
  showOfflineNotice(isDown);
  return isDown;
}

/**
 * Shows players that the game is waiting for the network. Otherwise they might reload the page and lose unsaved
 * progress.
 */
export function showOfflineNotice(isDown: boolean): void {
  const page = globalThis.document?.documentElement;
  if (isDown) page?.setAttribute(OFFLINE_ATTRIBUTE, "No connection. Waiting to reconnect.");
  else page?.removeAttribute(OFFLINE_ATTRIBUTE);
}

/** The server is overloaded (429) or failing (5xx), so a retry can succeed. */
export function isTemporaryFailure({ status }: { status: number }): boolean {
  return status === 429 || status >= 500;
}

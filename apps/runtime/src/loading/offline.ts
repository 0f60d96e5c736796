const DOWN_ATTRIBUTE = "data-line-is-down";

let question: Promise<boolean> | undefined;

/** Whether not even the page can be had that the game runs on. */
export function isOffline(): Promise<boolean> {
  question ??= askForPage().finally(() => {
    question = undefined;
  });
  return question;
}

async function askForPage(): Promise<boolean> {
  const answer = await fetch("", { cache: "no-store", mode: "no-cors" }).catch(() => undefined);
  const isDown = !answer || isTemporaryFailure(answer);
  showOfflineNotice(isDown);
  return isDown;
}

/** Or he would load the page anew, and lose what he hasn't saved. */
export function showOfflineNotice(isDown: boolean): void {
  const page = globalThis.document?.documentElement;
  if (isDown) page?.setAttribute(DOWN_ATTRIBUTE, "No connection. Waiting to reconnect.");
  else page?.removeAttribute(DOWN_ATTRIBUTE);
}

/** The server has too much to do. */
export function isTemporaryFailure({ status }: { status: number }): boolean {
  return status === 429 || status >= 500;
}

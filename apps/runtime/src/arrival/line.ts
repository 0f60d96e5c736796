const DOWN_ATTRIBUTE = "data-line-is-down";

let question: Promise<boolean> | undefined;

/** Whether not even the page can be had that the game runs on. */
export function isLineDown(): Promise<boolean> {
  question ??= askForPage().finally(() => {
    question = undefined;
  });
  return question;
}

async function askForPage(): Promise<boolean> {
  const answer = await fetch("", { cache: "no-store", mode: "no-cors" }).catch(() => undefined);
  const isDown = !answer || isForNow(answer);
  tellWhoeverWaits(isDown);
  return isDown;
}

/** Or he would load the page anew, and lose what he hasn't saved. */
export function tellWhoeverWaits(isDown: boolean): void {
  const page = globalThis.document?.documentElement;
  if (isDown) page?.setAttribute(DOWN_ATTRIBUTE, "No connection. The game goes on once there is one.");
  else page?.removeAttribute(DOWN_ATTRIBUTE);
}

/** The server has too much to do. */
export function isForNow({ status }: { status: number }): boolean {
  return status === 429 || status >= 500;
}

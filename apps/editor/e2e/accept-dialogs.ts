import type { Page } from "playwright-core";

/** Agrees to all that the page asks from now on; the answered list grows with what it says. */
export function acceptDialogs(page: Page): string[] {
  const messages: string[] = [];
  page.on("dialog", (dialog) => {
    messages.push(dialog.message());
    void dialog.accept();
  });
  return messages;
}

import type { Page } from "playwright-core";

/** Accepts every dialog of the page from now on. Returns the list that their messages are added to. */
export function acceptDialogs(page: Page): string[] {
  const messages: string[] = [];
  page.on("dialog", (dialog) => {
    messages.push(dialog.message());
    void dialog.accept();
  });
  return messages;
}

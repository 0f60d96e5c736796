// All browser dialogs (`confirm` and `alert`) are opened here, because on Windows, Electron ignores typing after such
// a dialog until the window is focused again.

/** Asks a yes/no question and blocks until it is answered. */
export function ask(question: string): boolean {
  // biome-ignore lint/suspicious/noAlert: see above
  const isAgreed = window.confirm(question);
  void window.halvane.renewFocus();
  return isAgreed;
}

/** Shows a message and blocks until it is closed. */
export function tell(message: string): void {
  // biome-ignore lint/suspicious/noAlert: see above
  window.alert(message);
  void window.halvane.renewFocus();
}

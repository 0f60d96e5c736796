// The one place that opens the browser's own boxes: Electron on Windows lets nobody type after one of them, until the
// window has got its focus anew.

/** Waits for the answer. */
export function ask(question: string): boolean {
  // biome-ignore lint/suspicious/noAlert: see above
  const isAgreed = window.confirm(question);
  void window.halvane.renewFocus();
  return isAgreed;
}

/** Waits until the message was read. */
export function tell(message: string): void {
  // biome-ignore lint/suspicious/noAlert: see above
  window.alert(message);
  void window.halvane.renewFocus();
}

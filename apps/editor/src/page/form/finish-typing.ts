/** Takes the focus from a field: some hand over what was typed only then, and none should get what is typed next. */
export function finishTyping(): void {
  (document.activeElement as HTMLElement | null)?.blur();
}

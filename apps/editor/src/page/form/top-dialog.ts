export const isDialogOpen = () => document.querySelector("[aria-modal=true]") !== null;

/**
 * Whether the keyboard belongs to this element's dialog: a playtest, for example, can open above a dialog that is
 * being filled in.
 */
export const isInTopDialog = (element: Element | null) =>
  [...document.querySelectorAll("[aria-modal=true]")].at(-1)?.contains(element) === true;

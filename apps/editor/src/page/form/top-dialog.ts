export const isDialogOpen = () => document.querySelector("[aria-modal=true]") !== null;

/** Whether the keys are meant for it: the game is played above the dialog in which somebody writes. */
export const isInTopDialog = (element: Element | null) =>
  [...document.querySelectorAll("[aria-modal=true]")].at(-1)?.contains(element) === true;

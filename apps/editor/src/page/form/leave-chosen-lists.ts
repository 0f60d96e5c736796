/**
 * Whether keys beside this list are shortcuts of the open editor: next to the map, and in the header of any other
 * tool. Elsewhere, the list is a form field.
 */
const isBesideWork = (list: Element) =>
  list.closest(".tool-header") !== null ||
  (document.querySelector(".map-viewport") !== null && !list.closest("[role=dialog]"));

/**
 * Removes the focus from a drop-down list after a choice by mouse, so that the next letter selects a tool instead of
 * another option. After a choice by keyboard, the list keeps the focus.
 */
export function leaveChosenLists(): void {
  let byMouse = false;
  let pressed = false;
  const leave = () => {
    const focused = document.activeElement;
    if (focused instanceof HTMLSelectElement && isBesideWork(focused)) focused.blur();
  };

  const note = (type: string, change: () => void) => window.addEventListener(type, change, { capture: true });
  note("pointerdown", () => {
    byMouse = true;
    pressed = true;
  });
  note("keydown", () => {
    byMouse = false;
  });
  window.addEventListener("change", () => byMouse && leave());
  // A press on an open list, or beside it, only fires `pointerup`. This is true even if the selection stays the same.
  window.addEventListener("pointerup", () => {
    if (!pressed) leave();
    pressed = false;
  });
}

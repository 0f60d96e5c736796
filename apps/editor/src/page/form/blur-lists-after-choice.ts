/**
 * Whether the list is part of the open editor, where letter keys are shortcuts: next to the map, or in the header of
 * another tool. Elsewhere, the list is a form field.
 */
const isBesideWork = (list: Element) =>
  list.closest(".tool-header") !== null ||
  (document.querySelector(".map-viewport") !== null && !list.closest("[role=dialog]"));

/**
 * Removes the focus from a drop-down list after a choice by mouse, so that the next letter selects a tool instead of
 * another option. After a choice by keyboard, the list keeps the focus.
 */
export function blurListsAfterChoice(): void {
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
  // The press that closes an open list fires only `pointerup`, without `pointerdown`. If the selection stays the
  // same, there is no `change` either.
  window.addEventListener("pointerup", () => {
    if (!pressed) leave();
    pressed = false;
  });
}

/** Beside the map, and in the bar over any other tool, the keys are the work's; elsewhere a list is one field of a form. */
const isBesideWork = (list: Element) =>
  list.closest(".tool-header") !== null ||
  (document.querySelector(".map-viewport") !== null && !list.closest("[role=dialog]"));

/**
 * A drop-down list keeps letters for itself, as a text field does. Who has chosen in it with the mouse goes on with the
 * work, where the next letter takes a tool; who has chosen by keys may choose again.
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
  // Of a press on an open list, or beside it, only the release is reported; also where nothing else was chosen.
  window.addEventListener("pointerup", () => {
    if (!pressed) leave();
    pressed = false;
  });
}

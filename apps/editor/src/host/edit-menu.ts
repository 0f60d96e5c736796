import { BrowserWindow, Menu, type MenuItemConstructorOptions } from "electron";

/** What text fields do, as macOS calls it, and the letter of its keys. */
const edit = (
  label: string,
  letter: string,
  action: string,
  shiftKey = false,
): MenuItemConstructorOptions => ({
  label,
  accelerator: `${shiftKey ? "Shift+" : ""}Command+${letter}`,
  click(_item, _window, { triggeredByAccelerator }) {
    const reachField = () => Menu.sendActionToFirstResponder(action);
    const page = BrowserWindow.getFocusedWindow()?.webContents;
    // The page had the keys first, and has left them to the menu.
    if (triggeredByAccelerator || !page) return reachField();
    void page.executeJavaScript(pressKeys(letter, shiftKey)).then((isLeft) => isLeft && reachField());
  },
});

/** Answers whether the page leaves the keys to others. */
function pressKeys(letter: string, shiftKey: boolean): string {
  const keys = {
    key: letter,
    code: `Key${letter}`,
    metaKey: true,
    shiftKey,
    bubbles: true,
    cancelable: true,
  };
  return `document.activeElement.dispatchEvent(new KeyboardEvent("keydown", ${JSON.stringify(keys)}))`;
}

/** A Mac's own menu. An item that is chosen does what its keys do, on the map and in lists as well as in a text field. */
export const EDIT_MENU: MenuItemConstructorOptions = {
  label: "Edit",
  submenu: [
    edit("Undo", "Z", "undo:"),
    edit("Redo", "Z", "redo:", true),
    { type: "separator" },
    edit("Cut", "X", "cut:"),
    edit("Copy", "C", "copy:"),
    edit("Paste", "V", "paste:"),
    edit("Select All", "A", "selectAll:"),
  ],
};

import { BrowserWindow, Menu, type MenuItemConstructorOptions } from "electron";

/** An entry of the Edit menu, with its shortcut's letter. */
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
    // The page has already received the shortcut, and didn't handle it.
    if (triggeredByAccelerator || !page) return reachField();
    void page.executeJavaScript(pressKeys(letter, shiftKey)).then((isLeft) => isLeft && reachField());
  },
});

/**
 * Returns a script that sends a shortcut to the page. The script's result is true if the page didn't handle the
 * shortcut.
 */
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

/**
 * The Edit menu on a Mac. Choosing an entry does the same as its shortcut, on the map and in lists as well as in text
 * fields.
 */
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

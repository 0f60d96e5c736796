import type { PageLink } from "./page-link";

/**
 * Letters that are browser shortcuts with Control or Command, but not in a desktop application. The shortcuts for
 * zooming still work.
 */
const BROWSER_LETTERS = new Set("DFGHJKLNOPRSTUW");
const BROWSER_KEYS = new Set([
  ...["F1", "F3", "F5", "F6", "F7", "F10", "F11"],
  ...["BrowserBack", "BrowserForward", "BrowserRefresh"],
]);

function isBrowserShortcut({ key, keyCode, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  // Browsers use the key code, which is a Latin letter even on a Russian or Greek keyboard.
  const letter = String.fromCharCode(keyCode);
  if (BROWSER_KEYS.has(key)) return true;
  // On a Mac, Control with letters and Option with arrows edit text, and Command+H hides the window.
  if (/^Mac/.test(navigator.platform)) return metaKey && letter !== "H" && BROWSER_LETTERS.has(letter);
  if (ctrlKey && (key === "F4" || BROWSER_LETTERS.has(letter))) return true;
  return altKey && /^Arrow(Left|Right)$/.test(key);
}

/**
 * Blocks new windows in the page: the host also rejects them, but only after the browser has shown them for a moment.
 */
function refuseNewWindows(): void {
  window.open = () => null;
  const refuse = (event: MouseEvent) => {
    const link = event.composedPath().find((element) => element instanceof HTMLAnchorElement);
    if (!link) return;
    const elsewhere = event.ctrlKey || event.metaKey || event.shiftKey || event.button === 1;
    if (elsewhere || !["", "_self"].includes(link.target)) event.preventDefault();
  };
  addEventListener("click", refuse);
  addEventListener("auxclick", refuse);
}

function isInTextField(event: Event): boolean {
  const target = event.composedPath()[0];
  return target instanceof Element && target.matches("input, textarea, [contenteditable]");
}

/**
 * Makes a browser window behave like an application's: browser shortcuts are off, and the host allows or refuses
 * navigation.
 */
export function installWindowRules(link: PageLink): void {
  refuseNewWindows();
  addEventListener("keydown", (event) => {
    if (isBrowserShortcut(event)) event.preventDefault();
  });
  // Hides the browser's context menu, which can reload or print the page. Text fields keep theirs for cut, copy and
  // paste.
  addEventListener("contextmenu", (event) => {
    if (!isInTextField(event)) event.preventDefault();
  });
  // Otherwise a file dropped outside a drop target would replace the page. Dragging text within text fields still
  // works.
  for (const type of ["dragover", "drop"] as const) {
    addEventListener(type, (event) => {
      if (!isInTextField(event) || event.dataTransfer?.types.includes("Files")) event.preventDefault();
    });
  }
  navigation.addEventListener("navigate", (event) => {
    if (event.destination.sameDocument || event.downloadRequest !== null || !event.cancelable) return;
    event.preventDefault();
    link.send({
      kind: "navigate",
      url: event.destination.url,
      reload: event.navigationType === "reload",
    });
  });
  addEventListener("resize", () => {
    link.send({ kind: "resize", width: outerWidth, height: outerHeight });
  });
}

import type { PageLink } from "./page-link";

/**
 * Keys with Control or Command that a browser window acts on and a desktop application does not. Those that make the
 * text larger and smaller stay the browser's.
 */
const BROWSER_LETTERS = new Set("DFGHJKLNOPRSTUW");
const BROWSER_KEYS = new Set([
  ...["F1", "F3", "F5", "F6", "F7", "F10", "F11"],
  ...["BrowserBack", "BrowserForward", "BrowserRefresh"],
]);

function isBrowserShortcut({ key, keyCode, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  // Browsers go by the code, which has a Latin letter also for the keys of a Russian or Greek keyboard.
  const letter = String.fromCharCode(keyCode);
  if (BROWSER_KEYS.has(key)) return true;
  // There Control with letters and Option with arrows edit a text, and Command+H hides the window.
  if (/^Mac/.test(navigator.platform)) return metaKey && letter !== "H" && BROWSER_LETTERS.has(letter);
  if (ctrlKey && (key === "F4" || BROWSER_LETTERS.has(letter))) return true;
  return altKey && /^Arrow(Left|Right)$/.test(key);
}

/** The host refuses every new window, and a browser would show it for a moment before the host could. */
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

/** Makes a browser window behave like an application's: no browser shortcuts, the host rules on navigation. */
export function installWindowRules(link: PageLink): void {
  refuseNewWindows();
  addEventListener("keydown", (event) => {
    if (isBrowserShortcut(event)) event.preventDefault();
  });
  // The browser's menu offers to reload or print the page; that of a text field holds cut, copy and paste.
  addEventListener("contextmenu", (event) => {
    if (!isInTextField(event)) event.preventDefault();
  });
  // A file dropped beside every drop target would otherwise replace the page. Words are moved within texts.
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

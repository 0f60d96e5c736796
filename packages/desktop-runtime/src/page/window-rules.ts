import type { PageLink } from "./page-link";

/** Keys with Control or Command that a browser window acts on and a desktop application does not. */
const BROWSER_LETTERS = new Set("dfghjklnoprstuw0+-=".split(""));
const BROWSER_KEYS = new Set(["F1", "F3", "F5", "F6", "F7", "F10", "F11", "BrowserBack", "BrowserForward"]);

function isBrowserShortcut(event: KeyboardEvent): boolean {
  if (event.ctrlKey || event.metaKey) return BROWSER_LETTERS.has(event.key.toLowerCase());
  return BROWSER_KEYS.has(event.key) || (event.altKey && /^Arrow(Left|Right)$/.test(event.key));
}

/** Makes a browser window behave like an application's: no browser shortcuts, the host rules on navigation. */
export function installWindowRules(link: PageLink): void {
  addEventListener("keydown", (event) => {
    if (isBrowserShortcut(event)) event.preventDefault();
  });
  // A file dropped beside every drop target would otherwise replace the page.
  for (const type of ["dragover", "drop"] as const) {
    addEventListener(type, (event) => event.preventDefault());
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
  const tellSize = () => link.send({ kind: "resize", width: outerWidth, height: outerHeight });
  addEventListener("resize", tellSize);
}

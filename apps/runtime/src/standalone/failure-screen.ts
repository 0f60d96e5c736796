import {
  applyAccessibilityToElement,
  sharedAccessibilitySettingsStore,
} from "../core/accessibility-settings";
import { failureText } from "../core/failure-text";
import { t } from "../core/runtime-text";
import { element } from "../ui/element";

/** Shows the error in place of a game that can't start. */
export function showFailure(host: HTMLElement, failure: unknown): void {
  // The technical cause is for developers, not for players.
  console.error(failure);
  const reason = failureText(failure);
  const screen = element("section", "failure-screen", [
    element("h1", "failure-screen__title", t("fatal.title", "The game could not start")),
    element("p", "failure-screen__reason", reason),
    element(
      "p",
      "failure-screen__suggestion",
      t("fatal.suggestion", "Verify the exported game files or build again from the editor."),
    ),
  ]);
  screen.setAttribute("role", "alert");
  applyAccessibilityToElement(screen, sharedAccessibilitySettingsStore().settings);
  host.replaceChildren(screen);
}

/*
 * Builds a static help section with a heading, a hint on connecting, and a definition list that
 * pairs functions with their buttons.
 */
import { t } from "../../core/runtime-text";
import { element } from "../element";

/** Lists the functions of a gamepad's buttons. */
export function createControllerHelp(): HTMLElement {
  // A definition list takes its terms and descriptions as siblings, so flatMap turns each pair
  // into two neighbouring elements instead of a nested array.
  const rows = helpRows().flatMap(([label, buttons]) => {
    const term = element("dt", "", label);
    // Focusable, because keyboards and gamepads could not scroll to the list otherwise.
    term.tabIndex = 0;
    // The focus lands on the term alone, so its label also carries the buttons from the
    // description, as in "Interact / confirm: Cross (Xbox A)".
    term.setAttribute("aria-label", `${label}: ${buttons}`);
    return [term, element("dd", "", buttons)];
  });
  return element("section", "runtime-controller-help", [
    element("h3", "", t("controller.title", "Controllers")),
    element(
      "p",
      "",
      t(
        "controller.connect",
        "Connect your controller by USB or Bluetooth, then press a button while the game is focused. Supports PS5 DualSense and standard browser gamepads.",
      ),
    ),
    element("dl", "runtime-title__controls", rows),
  ]);
}

/**
 * A function rather than a constant, so that the texts are looked up when the help is created and
 * not when the module loads. "as const" keeps the rows as pairs, which lets the caller destructure
 * them into two strings. Where a row lists several functions, the buttons follow in the same
 * order: quick item 2 is D-pad right.
 */
const helpRows = () =>
  [
    [
      t("controller.move", "Move / run"),
      t("controller.moveButtons", "Left stick or D-pad / hold L3 (left stick click)"),
    ],
    [
      t("controller.attack", "Melee / ranged"),
      t("controller.attackButtons", "Square / Triangle (Xbox X / Y)"),
    ],
    [
      t("controller.defend", "Dodge / guard"),
      t("controller.defendButtons", "Circle / hold L1 (Xbox B / LB)"),
    ],
    [t("controller.interact", "Interact / confirm"), t("controller.interactButtons", "Cross (Xbox A)")],
    [
      t("controller.quick", "Quick items 1 / 2 / 3 / 4"),
      t("controller.quickButtons", "Hold L2 + D-pad up / right / down / left (Xbox LT)"),
    ],
    [
      t("controller.party", "Switch party / flee"),
      t("controller.partyButtons", "R1 / hold R3 (Xbox RB / right stick click)"),
    ],
    [
      t("controller.menu", "Menu / back"),
      t("controller.menuButtons", "Options (outside battle) / Circle (Xbox Menu / B)"),
    ],
    [
      t("controller.navigate", "Menu navigation / adjust values"),
      t("controller.navigateButtons", "Stick or D-pad up/down / left/right"),
    ],
  ] as const;

import { t } from "../core/runtime-text";
import { isPlayable, readGamepads } from "../input/gamepad-input";
import { deletedSavesWarning, missingStorageWarning } from "../saves/saved-games";
import { element } from "../ui/element";

/** Warnings about saves and missing input devices. Browsers report a gamepad only after its first press. */
export function titleWarnings(titleEnds: AbortSignal): HTMLElement {
  const warnings = element("div", "title-warnings");
  const show = () => warnings.replaceChildren(...savesWarning(), ...inputWarning());
  for (const type of ["gamepadconnected", "gamepaddisconnected"]) {
    window.addEventListener(type, show, { signal: titleEnds });
  }
  show();
  return warnings;
}

function savesWarning(): HTMLElement[] {
  const text = missingStorageWarning() ?? deletedSavesWarning();
  if (!text) return [];
  if (window.parent === window) return [element("p", "title-warning", text)];
  const link = element("a", "title-warning", text);
  link.href = location.href;
  link.target = "_blank";
  return [link];
}

function inputWarning(): HTMLElement[] {
  const pads = readGamepads().filter((pad) => pad?.connected);
  // On phones, the title and messages can be tapped, but the hero can't be moved.
  if (pads.some(isPlayable) || (pads.length === 0 && matchMedia("(any-pointer: fine)").matches)) return [];
  const text =
    pads.length === 0
      ? t("title.needsKeys", "You need a keyboard or gamepad to walk.")
      : t(
          "title.unknownPad",
          "This gamepad isn't recognized. Switch it to Xbox mode (XInput), or start the game from Steam or in another browser.",
        );
  return [element("p", "title-warning", text)];
}

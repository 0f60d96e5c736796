/*
 * Builds the options screen from sliders and checkboxes. Each draw reads the current settings
 * through the dependencies, and each control writes back a patch with only its own field. A slider
 * keeps its own readout up to date, so a change needs no redraw here; only the reset does, because
 * it alters settings behind the controls. Directions are offered to the focused control before the
 * menu stack uses them to move the focus.
 */
import type { AccessibilitySettings } from "@halvane/shared/model/manifest";
import { t } from "../../core/runtime-text";
import type { AudioSettings } from "../../sound/audio-settings";
import { element } from "../element";
import { adjustPadControl } from "../focus-walk";
import { createControllerHelp } from "./controller-help";
import type { MenuScreen } from "./menu-stack";
import { createActionButton, createMenuFooter } from "./menu-widgets";
import { createScreenContent } from "./screen-content";

/**
 * The settings are functions and not values, because the rows are built again after a reset and
 * must then read the new state. The setters receive partial settings, so fields missing from a
 * patch have to keep their values.
 */
interface OptionsDependencies {
  audio(): AudioSettings;
  setAudio(patch: Partial<AudioSettings>): void;
  accessibility(): AccessibilitySettings;
  setAccessibility(patch: Partial<AccessibilitySettings>): void;
  resetAccessibility(): void;
}

interface Slider {
  label: string;
  /**
   * Marks both the input and its readout, in `data-field` and `data-readout`.
   */
  field: string;
  value: number;
  min?: number;
  max?: number;
  step: number;
  format?: (value: number) => string;
  /**
   * Applies the value only when the slider is released. Applying it earlier would move the slider away from the
   * pointer.
   */
  onRelease?: boolean;
  onChange: (value: number) => void;
}

/**
 * Rounding also hides floating-point noise: 0.55 * 100 is 55.00000000000001 in JavaScript, but
 * shows as 55%.
 */
const percent = (value: number) => `${Math.round(value * 100)}%`;
const percentOrOff = (value: number) => (value === 0 ? t("menu.options.valueOff", "off") : percent(value));

/** The options screen: volumes and accessibility. Changes apply at once. */
export function createOptionsScreen(dependencies: OptionsDependencies): MenuScreen {
  const content = createScreenContent("runtime-options", () => [
    element("h3", "", t("menu.options.audio", "Audio")),
    ...volumeRows(dependencies),
    element("h3", "", t("menu.options.accessibility", "Accessibility")),
    ...accessibilityRows(dependencies),
    createActionButton({
      id: "reset",
      label: t("menu.options.restoreDefaults", "Restore this game's defaults"),
      // The order matters: the redraw reads the settings, so they must be reset first. The
      // selector names the pressed button, because the draw builds a new one in its place.
      onSelect() {
        dependencies.resetAccessibility();
        content.redraw('[data-action="reset"]');
      },
    }),
    createControllerHelp(),
    createMenuFooter(t("menu.options.footer", "Settings apply immediately and are remembered.")),
  ]);
  return {
    id: "options",
    title: t("menu.options.title", "Options"),
    element: content.element,
    initialFocus: () => content.find("input"),
    // Returning false, also when nothing has the focus, lets the menu stack move the focus or
    // scroll instead.
    onCursor: (direction) =>
      document.activeElement !== null && adjustPadControl(document.activeElement, direction),
  };
}

function volumeRows({ audio, setAudio }: OptionsDependencies): HTMLElement[] {
  const volumes: [keyof AudioSettings, string][] = [
    ["master", t("menu.options.masterVolume", "Master volume")],
    ["music", t("menu.options.musicVolume", "Music volume")],
    ["sfx", t("menu.options.sfxVolume", "Sound effects volume")],
    ["ambience", t("menu.options.ambienceVolume", "Ambience volume")],
    ["jingle", t("menu.options.jingleVolume", "Fanfare volume")],
  ];
  // The volumes use the slider's default range of 0 to 1 and its percent format, so a step of 0.05
  // is 5%.
  return volumes.map(([field, label]) =>
    sliderRow({
      label,
      field,
      value: audio()[field],
      step: 0.05,
      onChange: (value) => setAudio({ [field]: value }),
    }),
  );
}

function accessibilityRows({ accessibility, setAccessibility }: OptionsDependencies): HTMLElement[] {
  // Read once per draw, so all rows show the same state.
  const settings = accessibility();
  return [
    sliderRow({
      label: t("menu.options.textSpeed", "Text speed"),
      field: "textSpeed",
      value: settings.textSpeed,
      max: 100,
      step: 5,
      // 0 is the fastest setting and not the slowest, so it gets its own word instead of "0
      // chars/sec".
      format: (value) =>
        value === 0
          ? t("menu.options.textSpeedInstant", "instant")
          : t("menu.options.textSpeedRate", "{value} chars/sec", { value }),
      onChange: (textSpeed) => setAccessibility({ textSpeed }),
    }),
    toggleRow(
      t("menu.options.instantText", "Instant text"),
      "instantText",
      settings.instantText,
      t("menu.options.instantTextHelp", "Show each line in full immediately."),
      (instantText) => setAccessibility({ instantText }),
    ),
    sliderRow({
      label: t("menu.options.screenShake", "Screen shake"),
      field: "screenShake",
      value: settings.screenShake,
      step: 0.1,
      format: percentOrOff,
      onChange: (screenShake) => setAccessibility({ screenShake }),
    }),
    sliderRow({
      label: t("menu.options.screenFlashes", "Screen flashes"),
      field: "flashIntensity",
      value: settings.flashIntensity,
      step: 0.1,
      format: percentOrOff,
      onChange: (flashIntensity) => setAccessibility({ flashIntensity }),
    }),
    sliderRow({
      label: t("menu.options.interfaceScale", "Interface scale"),
      field: "uiScale",
      value: settings.uiScale,
      min: 0.75,
      max: 2,
      step: 0.05,
      // Two decimals fit the step of 0.05 and keep the text equally long: 1.1 shows as 1.10x.
      format: (value) => t("menu.options.interfaceScaleValue", "{value}x", { value: value.toFixed(2) }),
      onRelease: true,
      onChange: (uiScale) => setAccessibility({ uiScale }),
    }),
    toggleRow(
      t("menu.options.highContrast", "High contrast"),
      "highContrast",
      settings.highContrast,
      t("menu.options.highContrastHelp", "Stronger borders and brighter text in menus."),
      (highContrast) => setAccessibility({ highContrast }),
    ),
  ];
}

export function sliderRow(options: Slider): HTMLElement {
  const { label, field, value, min = 0, max = 1, step, format = percent, onRelease, onChange } = options;
  const slider = element("input", "");
  slider.type = "range";
  slider.min = String(min);
  slider.max = String(max);
  slider.step = String(step);
  // The value comes after type, range and step, because the browser corrects it at once to those
  // in force. With a range input's default step of 1, 0.35 would become 0, and a finer step set
  // later wouldn't bring it back.
  slider.value = String(value);
  slider.dataset.field = field;
  slider.setAttribute("aria-label", label);
  const readout = element("b", "");
  readout.dataset.readout = field;
  // Reads the slider and not `value`, so the text matches what the browser has made of the number.
  // `--filled` is the share of the track from 0 to 1: an interface scale of 1.25 between 0.75 and
  // 2 gives 0.5 / 1.25 = 0.4. This needs `max` to be greater than `min`.
  const show = () => {
    readout.textContent = format(slider.valueAsNumber);
    slider.ariaValueText = readout.textContent;
    slider.style.setProperty("--filled", String((slider.valueAsNumber - min) / (max - min)));
  };
  // Registered first, so the readout is already right when `onChange` runs. It follows the pointer
  // even if the value is applied only on release.
  slider.addEventListener("input", show);
  slider.addEventListener(onRelease ? "change" : "input", () => {
    onChange(slider.valueAsNumber);
    // Keep this row visible: the new value may have made the controls around it larger.
    row.scrollIntoView({ block: "nearest" });
  });
  // Fills in the readout before the first input. This may run before `row` exists, because `show`
  // touches only the slider and the readout.
  show();
  const row = element("label", "runtime-options__row", [element("span", "", label), slider, readout]);
  return row;
}

export function toggleRow(
  label: string,
  field: string,
  ticked: boolean,
  help: string,
  onChange: (ticked: boolean) => void,
): HTMLElement {
  const box = element("input", "");
  box.type = "checkbox";
  box.checked = ticked;
  box.dataset.field = field;
  // Without this, the control's name would be the text of the whole label, help included.
  box.setAttribute("aria-label", label);
  box.onchange = () => onChange(box.checked);
  // The help is part of the label, so clicking it ticks the box too.
  const caption = element("span", "", [document.createTextNode(label), element("small", "", help)]);
  return element("label", "runtime-options__row runtime-options__row--toggle", [caption, box]);
}

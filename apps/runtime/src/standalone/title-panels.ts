import { t } from "../core/runtime-text";
import { keyLetters } from "../input/key-letters";
import { type AudioSettings, sharedAudioSettingsStore } from "../sound/audio-settings";
import { element } from "../ui/element";

const VOLUME_STEPS = 20;

export function menuButton(label: string, action: () => void): HTMLButtonElement {
  const button = element("button", "title-button", label);
  button.type = "button";
  button.addEventListener("click", action);
  return button;
}

export function controlsList(): HTMLElement {
  const rows = [
    [
      t("title.controls.move", "Move / run"),
      t("title.controls.moveKeys", "{move} or arrows / Shift", {
        move: keyLetters("KeyW", "KeyA", "KeyS", "KeyD"),
      }),
    ],
    [
      t("title.controls.attack", "Melee / ranged"),
      t("title.controls.attackKeys", "Space or {attack} / {ranged}", {
        attack: keyLetters("KeyZ"),
        ranged: keyLetters("KeyQ"),
      }),
    ],
    [
      t("title.controls.defend", "Dodge / guard"),
      t("title.controls.defendKeys", "{dodge} / hold {guard}", {
        dodge: keyLetters("KeyR"),
        guard: keyLetters("KeyF"),
      }),
    ],
    [
      t("title.controls.interact", "Interact / quick items"),
      t("title.controls.interactKeys", "{interact} or Enter / 1–4", { interact: keyLetters("KeyE") }),
    ],
    [
      t("title.controls.menu", "Pause / switch party"),
      t("title.controls.menuKeys", "Esc or {menu} / Tab", { menu: keyLetters("KeyM") }),
    ],
  ] as const;
  return element(
    "dl",
    "title-controls",
    rows.map(([action, keys]) =>
      element("div", "title-controls__row", [element("dt", "", action), element("dd", "", keys)]),
    ),
  );
}

export function optionsPanel(close: () => void): HTMLElement {
  return panel(t("title.optionsPanel.title", "Options"), close, [
    volumeSlider("master", t("title.optionsPanel.masterVolume", "Master volume")),
    volumeSlider("music", t("title.optionsPanel.musicVolume", "Music volume")),
    volumeSlider("sfx", t("title.optionsPanel.sfxVolume", "Sound effects volume")),
    element("div", "title-option", [
      element("span", "", t("title.optionsPanel.language", "Language")),
      element("strong", "", "English"),
    ]),
  ]);
}

export function quitPanel(close: () => void): HTMLElement {
  return panel(t("title.quitPanel.title", "Quit game"), close, [
    element(
      "p",
      "title-panel__text",
      t(
        "title.quitPanel.body",
        "You can safely close this window or browser tab. No project data is transmitted.",
      ),
    ),
  ]);
}

function panel(title: string, close: () => void, content: readonly Node[]): HTMLElement {
  const created = element("section", "title-panel", [
    element("h2", "title-panel__title", title),
    ...content,
    menuButton(t("title.panel.back", "Back"), close),
  ]);
  created.setAttribute("role", "dialog");
  created.setAttribute("aria-label", title);
  return created;
}

function volumeSlider(name: keyof AudioSettings, label: string): HTMLElement {
  const store = sharedAudioSettingsStore();
  const slider = element("input", "title-option__slider");
  slider.type = "range";
  slider.max = String(VOLUME_STEPS);
  slider.value = String(Math.round(store.settings[name] * VOLUME_STEPS));
  const value = element("output", "title-option__value");
  const show = () => {
    value.textContent = `${Math.round((slider.valueAsNumber / VOLUME_STEPS) * 100)}%`;
    slider.ariaValueText = value.textContent;
    slider.style.setProperty("--filled", `${(slider.valueAsNumber / VOLUME_STEPS) * 100}%`);
  };
  slider.addEventListener("input", () => {
    store.update({ [name]: slider.valueAsNumber / VOLUME_STEPS });
    show();
  });
  show();
  return element("label", "title-option", [element("span", "", label), slider, value]);
}

import type { ProjectManifest } from "@halvane/shared/model/manifest";
import type { Choices } from "../../form/choice-field";
import type { RecordListName } from "../../store/edit-record";
import { type ManifestPath, type ManifestValue, setManifestValue } from "./manifest-fields";
import {
  COMBAT_MODE_HELP,
  COMBAT_MODES,
  LANGUAGES,
  MOVEMENT_MODES,
  PARTY_SIZES,
  SCALING_FILTERS,
} from "./setting-choices";

interface Common {
  path: ManifestPath;
  label: string;
  /** The name of the undo step. */
  edit: string;
  help?: string;
  /** Changes related values in the same undo step. */
  also?: (manifest: ProjectManifest) => void;
}

/** The additional properties for each kind of field. */
interface Details {
  text: object;
  color: object;
  check: object;
  number: { min?: number; step?: number };
  choice: { choices: Choices };
  record: { list: RecordListName; none?: string };
  slider: { step: number; groupKey: string };
}
type Kind = keyof Details;
export type SettingsField = { [Of in Kind]: Common & Details[Of] & { kind: Of } }[Kind];

type More<Of extends Kind> = Details[Of] & Pick<Common, "help" | "also">;

/**
 * Returns a function that describes fields of one kind: the value's path, its label and the name of the undo step,
 * with details where needed.
 */
const fieldsOf =
  <Of extends Kind>(kind: Of) =>
  (
    path: ManifestPath,
    label: string,
    edit: string,
    ...[more]: object extends More<Of> ? [More<Of>?] : [More<Of>]
  ) =>
    ({ kind, path, label, edit, ...more }) as SettingsField;

const text = fieldsOf("text");
const color = fieldsOf("color");
const check = fieldsOf("check");
const number = fieldsOf("number");
const choice = fieldsOf("choice");
const record = fieldsOf("record");
const slider = fieldsOf("slider");

export function changeSetting(
  manifest: ProjectManifest,
  { path, also }: SettingsField,
  value: ManifestValue | undefined,
): void {
  setManifestValue(manifest, path, value);
  also?.(manifest);
}

/** A field, or several in one row; check boxes share a column. */
type FieldGroup = SettingsField | readonly SettingsField[];

/**
 * Adjusts the size of the active party to the party mode. If only the mode changed, no follower would join the
 * player.
 */
function resizeParty({ settings: { gameplay } }: ProjectManifest): void {
  const { partyMode, maxActiveParty } = gameplay;
  const isParty = partyMode === "party";
  if (!isParty || maxActiveParty === 1) gameplay.maxActiveParty = PARTY_SIZES[partyMode];
  gameplay.characterSwitching = isParty;
}

const general: FieldGroup[] = [
  text("gameTitle", "Game title", "Change game title"),
  text("developer", "Developer", "Change developer"),
  text("gameVersion", "Game version", "Change game version"),
  choice("defaultLanguage", "Default language", "Change language", { choices: LANGUAGES }),
  record("settings.startingMapId", "Starting map", "Change starting map", { list: "maps" }),
  record("settings.startingActorId", "Starting actor", "Change starting actor", { list: "actors" }),
  [
    number("settings.startingPosition.x", "Start X", "Change starting position", { min: 0 }),
    number("settings.startingPosition.y", "Start Y", "Change starting position", { min: 0 }),
  ],
];

const display: FieldGroup[] = [
  [
    number("settings.display.resolution.width", "Width", "Change resolution"),
    number("settings.display.resolution.height", "Height", "Change resolution"),
  ],
  choice("settings.display.scalingMode", "Filtering", "Change scaling filter", {
    help: 'Set by "Pixel perfect".',
    choices: SCALING_FILTERS,
  }),
  choice("settings.display.fullscreenMode", "Window mode", "Change window mode", {
    help: "For desktop builds.",
    choices: [
      ["windowed", "Windowed"],
      ["fullscreen", "Full screen"],
      ["borderless", "Borderless", 'The same as "Full screen". For desktop builds.'],
    ],
  }),
  color("settings.display.backgroundColor", "Background color", "Change background color"),
  [
    check("settings.display.pixelPerfect", "Pixel perfect", "Toggle pixel perfect"),
    check("settings.display.integerScaling", "Integer scaling", "Toggle integer scaling"),
    check("settings.display.preserveAspectRatio", "Preserve aspect ratio", "Toggle aspect ratio"),
    check("settings.display.letterbox", "Letterboxing", "Toggle letterboxing"),
  ],
];

const gameplay: FieldGroup[] = [
  choice("settings.gameplay.movementMode", "Movement mode", "Change movement mode", {
    choices: MOVEMENT_MODES,
  }),
  choice("settings.gameplay.combatMode", "Combat mode", "Change combat mode", {
    help: COMBAT_MODE_HELP,
    choices: COMBAT_MODES,
  }),
  choice("settings.gameplay.partyMode", "Party mode", "Change party mode", {
    also: resizeParty,
    choices: [
      ["single", "Single character"],
      ["party", "Party-based"],
    ],
  }),
  number("settings.gameplay.maxActiveParty", "Maximum active party", "Change party size", {
    also({ settings: { gameplay } }) {
      if (gameplay.maxActiveParty > 1) gameplay.partyMode = "party";
    },
  }),
  number("settings.gameplay.switchingCooldownMs", "Switch cooldown (ms)", "Change switching cooldown"),
  record("settings.gameplay.formationId", "Party formation", "Change party formation", {
    list: "formations",
    none: "Trailing line (built in)",
    help: "Where followers stand relative to the leader, on the map and in an arena. Authored in Database > Formations.",
  }),
  number("settings.gameplay.reserveExperienceRate", "Reserve EXP share", "Change reserve experience", {
    step: 0.05,
    help: "What a party member past the active cap earns from a battle they did not fight. 0 leaves the bench behind for good.",
  }),
  number(
    "settings.gameplay.maximumSimultaneousAttackers",
    "Simultaneous attackers",
    "Change attacker limit",
    { help: "How many enemies may be mid-swing at once. The rest close in and wait their turn." },
  ),
  number("settings.gameplay.parryWindowMs", "Parry window (ms)", "Change parry window", {
    help: "How soon after raising the guard a hit is parried instead of blocked. 0 turns parrying off.",
  }),
  number("settings.gameplay.counterWindowMs", "Counter window (ms)", "Change counter window"),
  number("settings.gameplay.counterDamageMultiplier", "Counter damage multiplier", "Change counter damage", {
    step: 0.05,
  }),
  check("settings.gameplay.characterSwitching", "Allow character switching", "Toggle character switching"),
];

const saving: FieldGroup[] = [
  number("settings.saveSlots", "Save slots", "Change save slots"),
  number("settings.autosaveIntervalSeconds", "Project autosave interval", "Change autosave interval", {
    help: "Meaningful editor changes are also written to recovery data.",
  }),
];

const accessibility: FieldGroup[] = [
  slider("settings.accessibility.textSpeed", "Text speed", "Change text speed", {
    groupKey: "accessibility-text-speed",
    step: 1,
  }),
  slider("settings.accessibility.uiScale", "UI scale", "Change UI scale", {
    groupKey: "accessibility-ui-scale",
    step: 0.05,
  }),
  slider("settings.accessibility.screenShake", "Screen shake amount", "Change screen shake", {
    groupKey: "accessibility-shake",
    step: 0.05,
  }),
  slider("settings.accessibility.flashIntensity", "Flash intensity", "Change flash intensity", {
    groupKey: "accessibility-flash",
    step: 0.05,
  }),
  [
    check("settings.accessibility.highContrast", "High-contrast runtime UI", "Toggle high contrast"),
    check("settings.accessibility.instantText", "Instant dialogue text", "Toggle instant text"),
  ],
];

export const SETTINGS_SECTIONS = { general, display, gameplay, saving, accessibility };
export type SettingsSection = keyof typeof SETTINGS_SECTIONS;
export const SECTION_NAMES = Object.keys(SETTINGS_SECTIONS) as SettingsSection[];

/**
 * The section that an issue's location names, as in "Project Settings / Display" or "manifest.settings.saveSlots".
 */
export function sectionNamed(location: string): SettingsSection | undefined {
  return SECTION_NAMES.find(
    (name) =>
      location.toLowerCase().endsWith(`/ ${name}`) ||
      SETTINGS_SECTIONS[name].flat().some(({ path }) => location === `manifest.${path}`),
  );
}

/** Notes below a section that apply to several of its fields. */
export const SECTION_NOTES: Readonly<Partial<Record<SettingsSection, string>>> = {
  display: "The game always fills the window and keeps its aspect ratio.",
  accessibility: 'Players start with these settings. Playtests keep your own choices under "Options".',
};

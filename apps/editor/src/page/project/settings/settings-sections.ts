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
  /** Brings along what belongs to the new value, in the same undo step. */
  also?: (manifest: ProjectManifest) => void;
}

export type SettingsField = Common &
  (
    | { kind: "text" | "color" | "check" }
    | { kind: "number"; min?: number; step?: number }
    | { kind: "choice"; choices: Choices }
    | { kind: "record"; list: RecordListName; none?: string }
    | { kind: "slider"; step: number; groupKey: string }
  );

export function changeSetting(
  manifest: ProjectManifest,
  { path, also }: SettingsField,
  value: ManifestValue | undefined,
): void {
  setManifestValue(manifest, path, value);
  also?.(manifest);
}

/** Fields that stand in one group share a row, check boxes a column. */
type FieldGroup = readonly SettingsField[];

/** The number decides who comes along; the mode alone would leave every companion behind. */
function resizeParty({ settings: { gameplay } }: ProjectManifest): void {
  const { partyMode, maxActiveParty } = gameplay;
  const isParty = partyMode === "party";
  if (!isParty || maxActiveParty === 1) gameplay.maxActiveParty = PARTY_SIZES[partyMode];
  gameplay.characterSwitching = isParty;
}

const general: FieldGroup[] = [
  [{ kind: "text", path: "gameTitle", label: "Game title", edit: "Change game title" }],
  [{ kind: "text", path: "developer", label: "Developer", edit: "Change developer" }],
  [{ kind: "text", path: "gameVersion", label: "Game version", edit: "Change game version" }],
  [
    {
      kind: "choice",
      path: "defaultLanguage",
      label: "Default language",
      edit: "Change language",
      choices: LANGUAGES,
    },
  ],
  [
    {
      kind: "record",
      path: "settings.startingMapId",
      label: "Starting map",
      edit: "Change starting map",
      list: "maps",
    },
  ],
  [
    {
      kind: "record",
      path: "settings.startingActorId",
      label: "Starting actor",
      edit: "Change starting actor",
      list: "actors",
    },
  ],
  [
    {
      kind: "number",
      path: "settings.startingPosition.x",
      label: "Start X",
      edit: "Change starting position",
      min: 0,
    },
    {
      kind: "number",
      path: "settings.startingPosition.y",
      label: "Start Y",
      edit: "Change starting position",
      min: 0,
    },
  ],
];

const display: FieldGroup[] = [
  [
    {
      kind: "number",
      path: "settings.display.resolution.width",
      label: "Width",
      edit: "Change resolution",
    },
    {
      kind: "number",
      path: "settings.display.resolution.height",
      label: "Height",
      edit: "Change resolution",
    },
  ],
  [
    {
      kind: "choice",
      path: "settings.display.scalingMode",
      label: "Filtering",
      edit: "Change scaling filter",
      help: 'Set by "Pixel perfect".',
      choices: SCALING_FILTERS,
    },
  ],
  [
    {
      kind: "choice",
      path: "settings.display.fullscreenMode",
      label: "Window mode",
      edit: "Change window mode",
      help: "For desktop builds.",
      choices: [
        ["windowed", "Windowed"],
        ["fullscreen", "Full screen"],
        ["borderless", "Borderless", 'For desktop builds, as "Full screen".'],
      ],
    },
  ],
  [
    {
      kind: "color",
      path: "settings.display.backgroundColor",
      label: "Background color",
      edit: "Change background color",
    },
  ],
  [
    {
      kind: "check",
      path: "settings.display.pixelPerfect",
      label: "Pixel perfect",
      edit: "Toggle pixel perfect",
    },
    {
      kind: "check",
      path: "settings.display.integerScaling",
      label: "Integer scaling",
      edit: "Toggle integer scaling",
    },
    {
      kind: "check",
      path: "settings.display.preserveAspectRatio",
      label: "Preserve aspect ratio",
      edit: "Toggle aspect ratio",
    },
    {
      kind: "check",
      path: "settings.display.letterbox",
      label: "Letterboxing",
      edit: "Toggle letterboxing",
    },
  ],
];

const gameplay: FieldGroup[] = [
  [
    {
      kind: "choice",
      path: "settings.gameplay.movementMode",
      label: "Movement mode",
      edit: "Change movement mode",
      choices: MOVEMENT_MODES,
    },
  ],
  [
    {
      kind: "choice",
      path: "settings.gameplay.combatMode",
      label: "Combat mode",
      edit: "Change combat mode",
      help: COMBAT_MODE_HELP,
      choices: COMBAT_MODES,
    },
  ],
  [
    {
      kind: "choice",
      path: "settings.gameplay.partyMode",
      label: "Party mode",
      edit: "Change party mode",
      also: resizeParty,
      choices: [
        ["single", "Single character"],
        ["party", "Party-based"],
      ],
    },
  ],
  [
    {
      kind: "number",
      path: "settings.gameplay.maxActiveParty",
      label: "Maximum active party",
      edit: "Change party size",
      also({ settings: { gameplay } }) {
        if (gameplay.maxActiveParty > 1) gameplay.partyMode = "party";
      },
    },
  ],
  [
    {
      kind: "number",
      path: "settings.gameplay.switchingCooldownMs",
      label: "Switch cooldown (ms)",
      edit: "Change switching cooldown",
    },
  ],
  [
    {
      kind: "record",
      path: "settings.gameplay.formationId",
      label: "Party formation",
      edit: "Change party formation",
      list: "formations",
      none: "Trailing line (built in)",
      help: "Where followers stand relative to the leader, on the map and in an arena. Authored in Database > Formations.",
    },
  ],
  [
    {
      kind: "number",
      path: "settings.gameplay.reserveExperienceRate",
      label: "Reserve EXP share",
      edit: "Change reserve experience",
      step: 0.05,
      help: "What a party member past the active cap earns from a battle they did not fight. 0 leaves the bench behind for good.",
    },
  ],
  [
    {
      kind: "number",
      path: "settings.gameplay.maximumSimultaneousAttackers",
      label: "Simultaneous attackers",
      edit: "Change attacker limit",
      help: "How many enemies may be mid-swing at once. The rest close in and wait their turn.",
    },
  ],
  [
    {
      kind: "number",
      path: "settings.gameplay.parryWindowMs",
      label: "Parry window (ms)",
      edit: "Change parry window",
      help: "How soon after raising the guard a hit is parried instead of blocked. 0 turns parrying off.",
    },
  ],
  [
    {
      kind: "number",
      path: "settings.gameplay.counterWindowMs",
      label: "Counter window (ms)",
      edit: "Change counter window",
    },
  ],
  [
    {
      kind: "number",
      path: "settings.gameplay.counterDamageMultiplier",
      label: "Counter damage multiplier",
      edit: "Change counter damage",
      step: 0.05,
    },
  ],
  [
    {
      kind: "check",
      path: "settings.gameplay.characterSwitching",
      label: "Allow character switching",
      edit: "Toggle character switching",
    },
  ],
];

const saving: FieldGroup[] = [
  [
    {
      kind: "number",
      path: "settings.saveSlots",
      label: "Save slots",
      edit: "Change save slots",
    },
  ],
  [
    {
      kind: "number",
      path: "settings.autosaveIntervalSeconds",
      label: "Project autosave interval",
      edit: "Change autosave interval",
      help: "Meaningful editor changes are also written to recovery data.",
    },
  ],
];

const accessibility: FieldGroup[] = [
  [
    {
      kind: "slider",
      path: "settings.accessibility.textSpeed",
      label: "Text speed",
      edit: "Change text speed",
      groupKey: "accessibility-text-speed",
      step: 1,
    },
  ],
  [
    {
      kind: "slider",
      path: "settings.accessibility.uiScale",
      label: "UI scale",
      edit: "Change UI scale",
      groupKey: "accessibility-ui-scale",
      step: 0.05,
    },
  ],
  [
    {
      kind: "slider",
      path: "settings.accessibility.screenShake",
      label: "Screen shake amount",
      edit: "Change screen shake",
      groupKey: "accessibility-shake",
      step: 0.05,
    },
  ],
  [
    {
      kind: "slider",
      path: "settings.accessibility.flashIntensity",
      label: "Flash intensity",
      edit: "Change flash intensity",
      groupKey: "accessibility-flash",
      step: 0.05,
    },
  ],
  [
    {
      kind: "check",
      path: "settings.accessibility.highContrast",
      label: "High-contrast runtime UI",
      edit: "Toggle high contrast",
    },
    {
      kind: "check",
      path: "settings.accessibility.instantText",
      label: "Instant dialogue text",
      edit: "Toggle instant text",
    },
  ],
];

export const SETTINGS_SECTIONS = { general, display, gameplay, saving, accessibility };
export type SettingsSection = keyof typeof SETTINGS_SECTIONS;
export const SECTION_NAMES = Object.keys(SETTINGS_SECTIONS) as SettingsSection[];

/** The section that a finding names, as in "Project Settings / Display" or "manifest.settings.saveSlots". */
export function sectionNamed(location: string): SettingsSection | undefined {
  return SECTION_NAMES.find(
    (name) =>
      location.toLowerCase().endsWith(`/ ${name}`) ||
      SETTINGS_SECTIONS[name].flat().some(({ path }) => location === `manifest.${path}`),
  );
}

/** What holds for several fields of a section; shown below them. */
export const SECTION_NOTES: Readonly<Partial<Record<SettingsSection, string>>> = {
  display: "The picture always fills the window as far as its shape allows.",
  accessibility: 'Players begin with these. In a playtest, what you have chosen under "Options" stays.',
};

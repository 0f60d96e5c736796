import {
  DEFAULT_PROJECT_OPTIONS,
  type ProjectCreationOptions,
  type ProjectTemplate,
} from "@halvane/shared/model/project-options";
import type { Choices } from "../../form/choice-field";
import { PARTY_SIZES } from "../../project/settings/setting-choices";

const WITHOUT_ART = "Plain colored tiles; a genre pack adds art.";

export const TEMPLATES: Choices<ProjectCreationOptions["template"]> = [
  ["blank", "Blank Action RPG", WITHOUT_ART],
  ["starter-assets", "Include Halvane Starter Assets"],
  ["themed-starter-assets", "Include Worker / Solidarity Themed Assets"],
  ["tobble-sample", "Include Tobble vs. Zombies Sample Content"],
  ["top-down", "Top-Down On-Map Combat", WITHOUT_ART],
  ["separate-arena", "Separate Battle Arena", WITHOUT_ART],
  ["party", "Party-Based Action RPG", WITHOUT_ART],
  ["small-adventure", "Small Adventure Demo", 'The same as "Blank Action RPG".'],
];

type Gameplay = Pick<ProjectCreationOptions, "combatMode" | "partyMode" | "maxActiveParty">;

const ON_MAP_ALONE: Gameplay = { combatMode: "on-map", partyMode: "single", maxActiveParty: 1 };

/** The gameplay that a template suggests, used as the default in the gameplay step. */
export function gameplayOf(template: ProjectTemplate): Gameplay {
  if (template === "separate-arena") return { ...ON_MAP_ALONE, combatMode: "separate-arena" };
  if (template === "party") return { ...ON_MAP_ALONE, partyMode: "party", maxActiveParty: PARTY_SIZES.party };
  return ON_MAP_ALONE;
}

/** The sample is a finished game, so the author can only choose its names and language. */
export const isFinishedGame = ({ template }: ProjectCreationOptions) => template === "tobble-sample";

/**
 * Resets options that the author can't change in the wizard to their defaults, so that a hidden invalid value can't
 * block it.
 */
export function askedOptions(options: ProjectCreationOptions): ProjectCreationOptions {
  const { projectName, gameTitle, developer, defaultLanguage, template } = options;
  if (isFinishedGame(options)) {
    return { ...DEFAULT_PROJECT_OPTIONS, projectName, gameTitle, developer, defaultLanguage, template };
  }
  if (options.partyMode === "party") return options;
  return { ...options, maxReserveParty: DEFAULT_PROJECT_OPTIONS.maxReserveParty };
}

export const resolutionPresets = [
  { width: 320, height: 180 },
  { width: 426, height: 240 },
  { width: 640, height: 360 },
  { width: 640, height: 480 },
  { width: 960, height: 540 },
  { width: 1280, height: 720 },
];

export const WINDOW_MODES: Choices<ProjectCreationOptions["fullscreenMode"]> = [
  ["windowed", "Windowed"],
  ["fullscreen", "Full screen"],
  ["borderless", "Borderless full screen"],
];

export const PARTY_MODES: Choices<ProjectCreationOptions["partyMode"]> = [
  ["single", "Single character"],
  ["party", "Controllable party"],
];

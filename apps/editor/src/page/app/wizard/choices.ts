import type { ProjectCreationOptions } from "@halvane/shared/model/project-options";

/** A list's entries: the stored value and what the author reads. */
type Choices<Field extends keyof ProjectCreationOptions> = [ProjectCreationOptions[Field], string][];

export const LANGUAGES: Choices<"defaultLanguage"> = [
  ["en", "English"],
  ["es", "Spanish"],
  ["fr", "French"],
  ["de", "German"],
  ["ja", "Japanese"],
];

export const TEMPLATES: Choices<"template"> = [
  ["blank", "Blank Action RPG"],
  ["starter-assets", "Include Halvane Starter Assets"],
  ["themed-starter-assets", "Include Worker / Solidarity Themed Assets"],
  ["tobble-sample", "Include Tobble vs. Zombies Sample Content"],
  ["top-down", "Top-Down On-Map Combat"],
  ["separate-arena", "Separate Battle Arena"],
  ["party", "Party-Based Action RPG"],
  ["small-adventure", "Small Adventure Demo"],
];

export const resolutionPresets = [
  { width: 320, height: 180 },
  { width: 426, height: 240 },
  { width: 640, height: 360 },
  { width: 640, height: 480 },
  { width: 960, height: 540 },
  { width: 1280, height: 720 },
];

export const SCALING_FILTERS: Choices<"scalingMode"> = [
  ["nearest", "Nearest neighbor"],
  ["bilinear", "Bilinear"],
];

export const WINDOW_MODES: Choices<"fullscreenMode"> = [
  ["windowed", "Windowed"],
  ["fullscreen", "Full screen"],
  ["borderless", "Borderless full screen"],
];

export const MOVEMENT_MODES: Choices<"movementMode"> = [
  ["four-direction", "Four-direction"],
  ["eight-direction", "Eight-direction"],
  ["grid", "Grid-based"],
  ["free", "Free movement"],
];

export const COMBAT_MODES: Choices<"combatMode"> = [
  ["on-map", "On-map combat"],
  ["separate-arena", "Separate battle arenas"],
];

export const PARTY_MODES: Choices<"partyMode"> = [
  ["single", "Single character"],
  ["party", "Controllable party"],
];

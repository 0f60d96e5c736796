import type { ProjectCreationOptions } from "@halvane/shared/model/project-options";
import type { Choices } from "../../form/choice-field";

export const LANGUAGES: Choices<ProjectCreationOptions["defaultLanguage"]> = [
  ["en", "English"],
  ["es", "Spanish"],
  ["fr", "French"],
  ["de", "German"],
  ["ja", "Japanese"],
];

export const SCALING_FILTERS: Choices<ProjectCreationOptions["scalingMode"]> = [
  ["nearest", "Nearest neighbor"],
  ["bilinear", "Bilinear"],
];

export const MOVEMENT_MODES: Choices<ProjectCreationOptions["movementMode"]> = [
  ["four-direction", "Four-direction"],
  ["eight-direction", "Eight-direction"],
  ["grid", "Grid-based", 'Walks like "Eight-direction", and faces four ways.'],
  ["free", "Free movement", 'Walks like "Eight-direction".'],
];

export const COMBAT_MODE_HELP = "For random encounters.";
export const COMBAT_MODES: Choices<ProjectCreationOptions["combatMode"]> = [
  ["on-map", "On-map combat"],
  ["separate-arena", "Separate battle arenas"],
];

/** The default size of the active party for each party mode. */
export const PARTY_SIZES = { single: 1, party: 3 } as const satisfies Record<
  ProjectCreationOptions["partyMode"],
  number
>;

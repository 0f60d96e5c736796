import type { ProjectCreationOptions } from "@halvane/shared/model/project-options";

/** A list's entries: the stored value and what the author reads. */
export type Choices<Field extends keyof ProjectCreationOptions> = (readonly [
  ProjectCreationOptions[Field],
  string,
])[];

export const LANGUAGES: Choices<"defaultLanguage"> = [
  ["en", "English"],
  ["es", "Spanish"],
  ["fr", "French"],
  ["de", "German"],
  ["ja", "Japanese"],
];

export const SCALING_FILTERS: Choices<"scalingMode"> = [
  ["nearest", "Nearest neighbor"],
  ["bilinear", "Bilinear"],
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

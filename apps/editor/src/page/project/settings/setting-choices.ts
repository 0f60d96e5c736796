import type { ProjectCreationOptions } from "@halvane/shared/model/project-options";
import type { Choice } from "../../form/choice-field";

/** The entries of a list that sets this field. */
export type Choices<Field extends keyof ProjectCreationOptions> = Choice<
  ProjectCreationOptions[Field] & string
>[];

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
  ["grid", "Grid-based", 'Walks like "Eight-direction", and faces four ways.'],
  ["free", "Free movement", 'Walks like "Eight-direction".'],
];

export const COMBAT_MODE_HELP = 'For fights that come by chance. "Start Battle" has its own.';
export const COMBAT_MODES: Choices<"combatMode"> = [
  ["on-map", "On-map combat"],
  ["separate-arena", "Separate battle arenas"],
];

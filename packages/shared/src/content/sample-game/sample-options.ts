import { DEFAULT_SAMPLE_TITLE, ENGINE_NAME } from "../../model/engine";
import { DEFAULT_PROJECT_OPTIONS, type ProjectCreationOptions } from "../../model/project-options";

/** The wizard options that match the sample game. */
export const createSampleProjectOptions = (): ProjectCreationOptions => ({
  ...structuredClone(DEFAULT_PROJECT_OPTIONS),
  projectName: DEFAULT_SAMPLE_TITLE,
  gameTitle: DEFAULT_SAMPLE_TITLE,
  developer: `${ENGINE_NAME} Sample Team`,
  template: "small-adventure",
  movementMode: "eight-direction",
  combatMode: "separate-arena",
  partyMode: "party",
  maxActiveParty: 3,
  maxReserveParty: 3,
});

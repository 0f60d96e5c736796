import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import type { GameMap } from "@halvane/shared/model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";

/** The first map of a new project, and the maps of the sample game. */
export const composedMaps = (): GameMap[] => [
  ...createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template: "starter-assets" }).maps,
  ...createSampleProjectBundle().maps,
];

import type { Database } from "../../model/database";
import { PROJECT_SCHEMA_VERSION } from "../../model/engine";
import { createActors } from "./database/actors";
import { createBattleAnimations } from "./database/battle-animations";
import {
  createElements,
  createFormations,
  createStatusEffects,
  createTroops,
} from "./database/battle-records";
import { createEnemies } from "./database/enemies";
import { createItems } from "./database/items";
import { createSkills } from "./database/skills";
import { createQuests, createSwitches, createVariables } from "./database/story-records";

/** The sample game's database. Each call creates new records. */
export const createSampleDatabase = (): Database => ({
  schemaVersion: PROJECT_SCHEMA_VERSION,
  actors: createActors(),
  enemies: createEnemies(),
  troops: createTroops(),
  skills: createSkills(),
  items: createItems(),
  statusEffects: createStatusEffects(),
  elements: createElements(),
  formations: createFormations(),
  battleAnimations: createBattleAnimations(),
  quests: createQuests(),
  switches: createSwitches(),
  variables: createVariables(),
});

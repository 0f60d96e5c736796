import type { ProjectBundle } from "../model/bundle";
import { checkAnimations } from "./assets/animation-checks";
import { checkAssets } from "./assets/asset-checks";
import { checkAudioEntries } from "./assets/audio-checks";
import { checkDirections } from "./assets/direction-checks";
import { checkVisualTheme } from "./assets/theme-checks";
import { checkUnusedAssets } from "./assets/unused-asset-checks";
import { type CheckedProject, indexProject } from "./checked-project";
import { checkActors } from "./database/actor-checks";
import { checkElements } from "./database/element-checks";
import { checkEnemies } from "./database/enemy-checks";
import { checkFighters } from "./database/fighter-checks";
import { checkFormations } from "./database/formation-checks";
import { checkItems } from "./database/item-checks";
import { checkQuests } from "./database/quest-checks";
import { checkSkills } from "./database/skill-checks";
import { checkStatusEffects } from "./database/status-effect-checks";
import { checkTroops } from "./database/troop-checks";
import { checkDuplicateIds } from "./duplicate-ids";
import { checkCommonEventConditions, checkCommonEventCycles } from "./events/common-event-checks";
import { error, type Issues } from "./issue";
import { checkBattleBackgrounds } from "./maps/battle-background-checks";
import { checkEncounters } from "./maps/encounter-checks";
import { checkMaps } from "./maps/map-checks";
import { checkMapStamps } from "./maps/map-stamp-checks";
import { checkMusic } from "./maps/music-checks";
import { checkPixelArtScaling, checkTilesets } from "./maps/tileset-checks";
import { ValidationMemory } from "./memory";
import { checkNamedRecords } from "./missing-records";
import { checkPlugins } from "./plugin-checks";
import { checkSchema, parseRecords, trustRecords } from "./schema-check";
import { checkStart } from "./start-checks";

/** One finding, written for the author. The same finding met twice has the same id both times. */
export interface ValidationIssue {
  /** The kind of finding, then what it was found on, joined by colons. */
  id: string;
  /** Only errors stand in the way of a release build. */
  severity: "error" | "warning" | "info";
  /** The editor opens the record that this text names, so its form is fixed. */
  location: string;
  /** The page of that event, where it is about one: pages can share a name. */
  pageId?: string;
  message: string;
  suggestion: string;
}

/** In the order in which their findings are listed. To add a check, add it to its subject or a line here. */
const CHECKS: readonly ((project: CheckedProject) => Issues)[] = [
  checkDuplicateIds,
  checkElements,
  checkStatusEffects,
  checkFormations,
  checkTroops,
  checkEncounters,
  checkAssets,
  checkPixelArtScaling,
  checkTilesets,
  checkMapStamps,
  checkAnimations,
  checkDirections,
  checkStart,
  checkMaps,
  checkBattleBackgrounds,
  checkMusic,
  checkCommonEventConditions,
  checkCommonEventCycles,
  checkActors,
  checkFighters,
  checkEnemies,
  checkSkills,
  checkItems,
  checkQuests,
  checkAudioEntries,
  checkVisualTheme,
  checkUnusedAssets,
  checkPlugins,
];

/**
 * Finds everything that is wrong or doubtful in a project. Takes any value and always answers a list; a
 * value that is no project bundle gets the faults of its form alone.
 *
 * Whoever validates one project again and again passes the same memory each time: the answer stays the
 * same, but only what changed is looked at anew. Records must then never be changed in place.
 */
export function validateProject(bundle: unknown, memory?: ValidationMemory): ValidationIssue[] {
  try {
    const checked = checkSchema(bundle, memory);
    if ("issues" in checked) return checked.issues;
    const project = indexProject(checked.bundle, memory ?? new ValidationMemory());
    const issues = CHECKS.flatMap((check) => [...check(project)]);
    return [...issues, ...checkNamedRecords(project, issues)];
  } catch (failure) {
    // Only the stack can run out here: commands nested without end, or a record that holds itself.
    if (!(failure instanceof RangeError)) throw failure;
    return [
      error(
        "schema:0",
        "project",
        "The project's records are nested too deeply to be checked.",
        "Take apart the event whose commands are nested most deeply and save again.",
      ),
    ];
  }
}

/**
 * The first validation of a large project takes long. This does most of its work in small steps, between
 * which the caller can let others run; after that, `validateProject` with the same memory is fast. The form of a
 * bundle that `checkSchema` has answered elsewhere need not be checked again.
 */
export function* prepareValidation(
  bundle: ProjectBundle,
  memory: ValidationMemory,
  hasCheckedForm = false,
): Generator<void> {
  try {
    yield* (hasCheckedForm ? trustRecords : parseRecords)(bundle, memory);
    const checked = checkSchema(bundle, memory);
    yield;
    if ("issues" in checked) return;
    const project = indexProject(checked.bundle, memory);
    for (const check of CHECKS) {
      for (const _issue of check(project)) yield;
      yield;
    }
    for (const _issue of checkNamedRecords(project, [])) yield;
  } catch (failure) {
    // The validation itself tells the author about records that are nested too deeply.
    if (!(failure instanceof RangeError)) throw failure;
  }
}

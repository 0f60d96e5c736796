import type { ProjectBundle } from "../model/bundle";
import { checkActors } from "./actor-checks";
import { checkAnimations } from "./animation-checks";
import { checkAssets } from "./asset-checks";
import { checkAudioEntries, checkVisualTheme } from "./audio-and-theme-checks";
import { checkBattleBackgrounds, checkMusic } from "./battle-and-music-checks";
import { type CheckedProject, indexProject } from "./checked-project";
import { checkCommonEventConditions, checkCommonEventCycles } from "./common-event-checks";
import { checkDirections } from "./direction-checks";
import { checkDuplicateIds } from "./duplicate-ids";
import { checkElements } from "./element-checks";
import { checkEncounters } from "./encounter-checks";
import { checkEnemies } from "./enemy-checks";
import { checkFormations } from "./formation-checks";
import { error, type Issues } from "./issue";
import { checkItems } from "./item-checks";
import { checkMaps } from "./map-checks";
import { checkMapStamps } from "./map-stamp-checks";
import { ValidationMemory } from "./memory";
import { checkPlugins } from "./plugin-checks";
import { checkQuests } from "./quest-checks";
import { checkSchema, parseRecords, trustRecords } from "./schema-check";
import { checkSkills } from "./skill-checks";
import { checkStart } from "./start-checks";
import { checkStatusEffects } from "./status-effect-checks";
import { checkPixelArtScaling, checkTilesets } from "./tileset-checks";
import { checkTroops } from "./troop-checks";
import { checkUnusedAssets } from "./unused-asset-checks";

/** One finding, written for the author. The same finding met twice has the same id both times. */
export interface ValidationIssue {
  /** The kind of finding, then what it was found on, joined by colons. */
  id: string;
  /** Only errors stand in the way of a release build. */
  severity: "error" | "warning" | "info";
  /** The editor opens the record that this text names, so its form is fixed. */
  location: string;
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
    return CHECKS.flatMap((check) => [...check(project)]);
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
  } catch (failure) {
    // The validation itself tells the author about records that are nested too deeply.
    if (!(failure instanceof RangeError)) throw failure;
  }
}

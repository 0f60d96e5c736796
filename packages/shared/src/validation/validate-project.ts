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

/** A problem in the project, worded for the author. The same problem always gets the same id. */
export interface ValidationIssue {
  /** The kind of issue, then the ids of the records, joined by colons. */
  id: string;
  /** Only errors block release builds. */
  severity: "error" | "warning" | "info";
  /** The editor finds the record to open by this text, so don't change its format. */
  location: string;
  /** The event page with the problem, because pages can share a name. */
  pageId?: string;
  /**
   * The position of the faulty command on its page or in its common event. `readCommands` lists the commands in this
   * order.
   */
  commandIndex?: number;
  message: string;
  suggestion: string;
}

/**
 * The checks, in the order in which their issues are listed. To add one, call it from the check of its subject, or
 * add it here.
 */
const CHECKS: readonly ((project: CheckedProject, reported: readonly ValidationIssue[]) => Issues)[] = [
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
  // Before the unused assets: a genre pack has dozens, which would hide these warnings.
  checkNamedRecords,
  checkUnusedAssets,
  checkPlugins,
];

/**
 * Validates a project and returns all issues. Accepts any value. If it doesn't match the schema, only schema issues
 * are returned.
 * To validate the same project repeatedly, pass the same memory each time. Then only changed records are checked
 * again, so records must never be changed in place.
 */
export function validateProject(bundle: unknown, memory?: ValidationMemory): ValidationIssue[] {
  try {
    const checked = checkSchema(bundle, memory);
    if ("issues" in checked) return checked.issues;
    const project = indexProject(checked.bundle, memory ?? new ValidationMemory());
    const issues: ValidationIssue[] = [];
    for (const check of CHECKS) {
      for (const issue of check(project, issues)) issues.push(issue);
    }
    return issues;
  } catch (failure) {
    // Only a stack overflow can happen here: commands nested too deeply, or a record that contains itself.
    if (!(failure instanceof RangeError)) throw failure;
    return [
      error(
        "schema:0",
        "project",
        "The project's records are nested too deeply to check.",
        "Simplify the event with the most deeply nested commands, then save again.",
      ),
    ];
  }
}

/**
 * Validates a large project in small steps, so that the caller can do other work in between. Afterwards,
 * `validateProject` with the same memory is fast. `hasCheckedForm` skips the schema check for a project that
 * `checkSchema` has already accepted elsewhere.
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
      for (const _issue of check(project, [])) yield;
      yield;
    }
  } catch (failure) {
    // `validateProject` reports records that are nested too deeply.
    if (!(failure instanceof RangeError)) throw failure;
  }
}

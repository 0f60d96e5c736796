import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { checkBundle } from "@halvane/shared/validation/check-bundle";
import { ValidationMemory } from "@halvane/shared/validation/memory";
import {
  prepareValidation,
  type ValidationIssue,
  validateProject,
} from "@halvane/shared/validation/validate-project";
import { placeCells, unpackLists } from "../../bridge/packed-cells";
import { runInSlices } from "./run-in-slices";

/** Caches results by record. Records that no longer exist can be garbage-collected, so the cache is never cleared. */
const memory = new ValidationMemory();

/** Returns the project's issues. Records that haven't changed since the last call aren't checked again. */
export function checkProject(bundle: unknown): ValidationIssue[] {
  return validateProject(bundle, memory);
}

/**
 * Fills in the project's defaults. Errors name the record and the field. Records that have been parsed before aren't
 * parsed again.
 */
export function parsedProject(bundle: ProjectBundle): ProjectBundle {
  return checkBundle(bundle, memory);
}

/** Checks new records in slices while the page stays responsive, so that the next `checkProject` is fast. */
export function checkAhead(bundle: ProjectBundle): Promise<void> {
  return runInSlices(prepareValidation(bundle, memory));
}

/**
 * Prepares a project from the host for display: unpacks its cells into lists and checks its records in slices, so
 * that the first `checkProject` is fast. With `hasCheckedForm`, the host has already validated the format. It does
 * that for every project that it opens or creates, but not for recovery copies.
 */
export async function prepareProject(
  bundle: ProjectBundle,
  hasCheckedForm: boolean,
  cells: ReadonlyMap<string, unknown[]> = new Map(),
): Promise<ProjectBundle> {
  const maps = placeCells(await runInSlices(unpackLists(bundle.maps)), cells) as ProjectBundle["maps"];
  const prepared = { ...bundle, maps };
  await runInSlices(prepareValidation(prepared, memory, hasCheckedForm));
  return prepared;
}

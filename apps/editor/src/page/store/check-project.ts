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

/** Holds on to no record, so it can serve one project after another. */
const memory = new ValidationMemory();

/** The findings of a project; records that did not change since the last call are not looked at again. */
export function checkProject(bundle: unknown): ValidationIssue[] {
  return validateProject(bundle, memory);
}

/** The project with its defaults filled in; a failure names the record and the field. Only what is new is parsed. */
export function parsedProject(bundle: ProjectBundle): ProjectBundle {
  return checkBundle(bundle, memory);
}

/** Looks at what is new in a project while the page goes on answering, so that its check is a short one. */
export function checkAhead(bundle: ProjectBundle): Promise<void> {
  return runInSlices(prepareValidation(bundle, memory));
}

/**
 * Makes a project that comes from the host ready to be shown: its cells become lists, and its first check a
 * short one. The host has checked the form of every project that it opens or creates, but not of a recovery copy.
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

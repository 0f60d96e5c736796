import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ValidationMemory } from "@halvane/shared/validation/memory";
import {
  prepareValidation,
  type ValidationIssue,
  validateProject,
} from "@halvane/shared/validation/validate-project";
import { runInTurns } from "./run-in-turns";

/** Holds on to no record, so it can serve one project after another. */
const memory = new ValidationMemory();

/** The findings of a project; records that did not change since the last call are not looked at again. */
export function checkProject(bundle: unknown): ValidationIssue[] {
  return validateProject(bundle, memory);
}

/** Makes the first check of a project that comes from the host a short one. */
export function prepareCheck(bundle: ProjectBundle): Promise<void> {
  return runInTurns(prepareValidation(bundle, memory));
}

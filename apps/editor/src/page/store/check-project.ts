import { ValidationMemory } from "@halvane/shared/validation/memory";
import { type ValidationIssue, validateProject } from "@halvane/shared/validation/validate-project";

let memory = new ValidationMemory();

/** The findings of the open project; records that did not change since the last call are not looked at again. */
export function checkProject(bundle: unknown): ValidationIssue[] {
  return validateProject(bundle, memory);
}

/** Lets go of the project before. */
export function forgetCheckedProject(): void {
  memory = new ValidationMemory();
}

import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type ValidationIssue, validateProject } from "@halvane/shared/validation/validate-project";

/** Returns all issues. Errors stop a release build, but not a development build. */
export function validateForBuild(bundle: ProjectBundle, developmentBuild: boolean): ValidationIssue[] {
  const issues = validateProject(bundle);
  const count = issues.filter(({ severity }) => severity === "error").length;
  if (count > 0 && !developmentBuild) {
    throw new Error(`Release build stopped because validation found ${count} error(s).`);
  }
  return issues;
}

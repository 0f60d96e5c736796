import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ValidationMemory } from "@halvane/shared/validation/memory";
import { type ValidationIssue, validateProject } from "@halvane/shared/validation/validate-project";

/** The whole bundle, or only the maps if nothing else has changed since the last request. */
export type MapValidationRequest =
  { id: number; bundle: ProjectBundle } | { id: number; maps: ProjectBundle["maps"] };

export interface MapValidationReply {
  id: number;
  issues: ValidationIssue[];
}

/**
 * Returns a function that validates bundles in the worker. It returns undefined until the first whole bundle has
 * arrived.
 */
export function createMapValidationHandler(): (
  request: MapValidationRequest,
) => MapValidationReply | undefined {
  const memory = new ValidationMemory();
  let held: ProjectBundle | undefined;
  return (request) => {
    if ("bundle" in request) held = request.bundle;
    else if (held) held = { ...held, maps: request.maps };
    return held && { id: request.id, issues: validateProject(held, memory) };
  };
}

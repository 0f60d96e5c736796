import { type ProjectBundle, ProjectBundleSchema } from "../model/bundle";
import { parseNamingRecords } from "../model/schema-failure";
import type { ValidationMemory } from "./memory";
import { checkSchema } from "./schema-check";

/**
 * Parses a project before it is stored or played. Errors name the record and the field. With a memory, only changed
 * records are checked, so records must never be changed in place.
 */
export function checkBundle(bundle: unknown, memory?: ValidationMemory): ProjectBundle {
  const checked = memory && checkSchema(bundle, memory);
  if (checked && "bundle" in checked) return checked.bundle;
  return parseNamingRecords(ProjectBundleSchema, bundle, "The project");
}

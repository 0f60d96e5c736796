import { type ProjectBundle, ProjectBundleSchema } from "../model/bundle";
import { parseNamingRecords } from "../model/schema-failure";
import type { ValidationMemory } from "./memory";
import { checkSchema } from "./schema-check";

/**
 * Parses a project that is about to be stored or played; a failure names the record and the field. With a memory,
 * records that were checked before are not looked at again; they must never be changed in place then.
 */
export function checkBundle(bundle: unknown, memory?: ValidationMemory): ProjectBundle {
  const checked = memory && checkSchema(bundle, memory);
  if (checked && "bundle" in checked) return checked.bundle;
  return parseNamingRecords(ProjectBundleSchema, bundle, "The project");
}

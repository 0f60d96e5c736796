import { ProjectCreationOptionsSchema } from "@halvane/shared/model/project-options";
import { numberBounds, schemaAt } from "../../form/schema-bounds";

/** How far the arrows of an option's number go. */
export function boundsOf(path: string): { min?: number; max?: number } {
  const { min, max } = numberBounds(schemaAt(ProjectCreationOptionsSchema, path));
  return { min, max };
}

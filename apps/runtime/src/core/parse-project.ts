import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { parseNamingRecords } from "@halvane/shared/model/schema-failure";

const parsedProjects = new WeakSet<object>();

/** Checks a project and fills in its defaults. What comes out is not checked again: that takes long. */
export function parseProject(raw: unknown): ProjectBundle {
  if (typeof raw === "object" && raw !== null && parsedProjects.has(raw)) return raw as ProjectBundle;
  const bundle = parseNamingRecords(ProjectBundleSchema, raw, "The project");
  parsedProjects.add(bundle);
  return bundle;
}

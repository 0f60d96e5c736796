import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { parseNamingRecords } from "@halvane/shared/model/schema-failure";

const parsedProjects = new WeakSet<object>();

/** Validates a project and fills in its defaults. Validation is slow, so a returned project isn't validated again. */
export function parseProject(raw: unknown): ProjectBundle {
  if (typeof raw === "object" && raw !== null && parsedProjects.has(raw)) return raw as ProjectBundle;
  return asParsed(parseNamingRecords(ProjectBundleSchema, raw, "The project"));
}

/** Marks a project as already validated elsewhere: `parseProject` returns it unchanged. */
export function asParsed(bundle: ProjectBundle): ProjectBundle {
  parsedProjects.add(bundle);
  return bundle;
}

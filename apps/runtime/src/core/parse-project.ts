import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { parseNamingRecords } from "@halvane/shared/model/schema-failure";

const parsedProjects = new WeakSet<object>();

/** Checks a project and fills in its defaults. What comes out is not checked again: that takes long. */
export function parseProject(raw: unknown): ProjectBundle {
  if (typeof raw === "object" && raw !== null && parsedProjects.has(raw)) return raw as ProjectBundle;
  return asParsed(parseNamingRecords(ProjectBundleSchema, raw, "The project"));
}

/** For a project that came out of the same check elsewhere: `parseProject` answers it as it is. */
export function asParsed(bundle: ProjectBundle): ProjectBundle {
  parsedProjects.add(bundle);
  return bundle;
}

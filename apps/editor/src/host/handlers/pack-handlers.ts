import type { ProjectService } from "../project/project-service";
import { copyGenrePackIntoProject } from "../shipped/genre-pack-files";
import { parseArgument, text, type UncheckedHandlers } from "./arguments";

export function packHandlers(projects: ProjectService) {
  return {
    async copyGenrePackFiles(packId) {
      const id = parseArgument(text(120), packId);
      return projects.change((root) => copyGenrePackIntoProject(root, id, projects.shipped));
    },
  } satisfies Partial<UncheckedHandlers>;
}

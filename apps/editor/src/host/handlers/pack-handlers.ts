import type { ProjectService } from "../project/project-service";
import { copyGenrePackIntoProject } from "../shipped/genre-pack-files";
import { parseArgument, projectFolder, text, type UncheckedHandlers } from "./arguments";

export function packHandlers(projects: ProjectService) {
  return {
    async copyGenrePackFiles(packId, expectedRoot) {
      const id = parseArgument(text(120), packId);
      const project = projectFolder(expectedRoot);
      return projects.change(project, (root) => copyGenrePackIntoProject(root, id, projects.shipped));
    },
  } satisfies Partial<UncheckedHandlers>;
}

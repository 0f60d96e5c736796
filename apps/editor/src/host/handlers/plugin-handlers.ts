import { z } from "zod";
import { PluginService } from "../plugins/plugin-service";
import type { ProjectService } from "../project/project-service";
import { parseArgument, projectFolder, text, type UncheckedHandlers } from "./arguments";
import { chooseFolder } from "./choose-paths";

export function pluginHandlers(projects: ProjectService) {
  return {
    listPlugins: async () => new PluginService().list(projects.requireRoot()),
    async installPlugin(expectedRoot) {
      const project = projects.requireRoot(projectFolder(expectedRoot));
      const chosen = await chooseFolder("HALVANE_E2E_PLUGIN_DIR", { title: "Choose a plugin folder" });
      if (chosen === null) return null;
      return projects.change(project, (root) => new PluginService().install(root, chosen));
    },
    async removePlugin(pluginId, expectedRoot, events) {
      const project = projects.requireRoot(projectFolder(expectedRoot));
      const id = parseArgument(text(80), pluginId);
      const kept = parseArgument(z.string().optional(), events);
      await projects.change(project, (root) => new PluginService().remove(root, id, kept));
    },
  } satisfies Partial<UncheckedHandlers>;
}

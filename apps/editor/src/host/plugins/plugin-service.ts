import { chmod, cp, lstat, mkdir, realpath, stat } from "node:fs/promises";
import path from "node:path";
import { EMPTY_PLUGIN_CONTRIBUTIONS, type PluginManifest } from "@halvane/shared/model/plugins";
import { readPluginContributions, readPluginManifest } from "@halvane/shared/plugins/plugin-files";
import type { PluginFolderReport } from "../../bridge/operations";
import { isTemporaryName } from "../files/atomic-write";
import { isInside, isRealPathInside, rejectEscapingSymlink } from "../files/contained-path";
import { readBoundedText } from "../files/file-text";
import { inHeldFolder } from "../files/held-folder";
import { listFolder } from "../files/list-folder";
import { moveInside } from "../files/move-inside";
import { rejectOtherOwner } from "../files/other-users";
import { pathExists } from "../files/path-exists";
import { newFile, replaceFilesTogether } from "../files/replace-files-together";
import { makeOwnFolder } from "../project/own-folder";

const PLUGINS_DIRECTORY = "plugins";
const REMOVED_PLUGINS_DIRECTORY = "removed-plugins";
const PLUGIN_MANIFEST_FILE = "plugin.json";
const PLUGIN_CONTRIBUTIONS_FILE = "contributions.json";
const PROJECT_EVENTS_FILE = "events-in-project.json";
const MAX_MANIFEST_BYTES = 256 * 1024;
const MAX_CONTRIBUTIONS_BYTES = 4 * 1024 * 1024;
const MAX_PLUGIN_FOLDERS = 60;
const MISNAMED =
  "A plugin folder must be named like its id: lower-case letters, numbers, dots, dashes or underscores.";

/**
 * Lists, installs and removes the plugin folders of a project. The page adds the plugins' events, switches and
 * variables to the project.
 */
export class PluginService {
  /** Lists all plugins. A broken one never hides the others. */
  async list(rootPath: string): Promise<PluginFolderReport[]> {
    const pluginsPath = path.join(rootPath, PLUGINS_DIRECTORY);
    const entries = await listFolder(pluginsPath).catch(() => []);
    const folders = entries
      .filter(({ name, kind }) => kind === "folder" && !isTemporaryName(name))
      .map(({ name }) => name)
      .sort()
      .slice(0, MAX_PLUGIN_FOLDERS);
    return Promise.all(
      folders.map((folder) =>
        isPluginFolderName(folder)
          ? this.read(path.join(pluginsPath, folder), folder)
          : refused(folder, folder, MISNAMED),
      ),
    );
  }

  async read(folderPath: string, folder: string): Promise<PluginFolderReport> {
    const manifestText = await readBoundedText(
      path.join(folderPath, PLUGIN_MANIFEST_FILE),
      MAX_MANIFEST_BYTES,
    );
    if (manifestText === undefined) {
      return refused(folder, PLUGIN_MANIFEST_FILE, "This folder has no readable plugin.json.");
    }
    const { manifest, diagnostics } = readPluginManifest(manifestText, PLUGIN_MANIFEST_FILE);
    if (!manifest) return { folder, diagnostics };
    if (manifest.id !== folder) {
      return refused(
        folder,
        PLUGIN_MANIFEST_FILE,
        `This plugin calls itself "${manifest.id}" but lives in a folder called "${folder}". They must match, so a plugin can be found by its id.`,
      );
    }
    return this.#readContributions(folderPath, folder, manifest);
  }

  /** Installs a plugin from a folder. Validates everything before anything is copied. */
  async install(rootPath: string, chosenFolder: string): Promise<PluginFolderReport> {
    const source = path.resolve(chosenFolder);
    await rejectUnreadableLetters(source);
    const manifestText = await readBoundedText(path.join(source, PLUGIN_MANIFEST_FILE), MAX_MANIFEST_BYTES);
    const declaredId = readPluginManifest(manifestText ?? "", PLUGIN_MANIFEST_FILE).manifest?.id ?? "";
    const report = await this.read(source, declaredId);
    if (!report.manifest) {
      const [first] = report.diagnostics;
      const reason = first ? ` ${first.file}:${first.line} — ${first.message}` : "";
      throw new Error(`That folder is not a usable plugin.${reason}`);
    }
    if (await isRealPathInside(source, rootPath))
      throw new Error("Choose a folder that doesn't contain this project.");
    const { id, name } = report.manifest;
    const target = pluginPath(rootPath, id);
    const entry = await lstat(target).catch(() => undefined);
    if (entry?.isDirectory()) {
      // A folder that can't be loaded isn't listed as a plugin and can't be removed in the editor, so the new plugin
      // replaces it.
      if ((await this.read(target, id)).manifest) {
        throw new Error(`"${name}" is already installed. Remove it first to replace it.`);
      }
      await this.remove(rootPath, id);
    } else if (entry) {
      throw new Error(
        `"${name}" can't be installed: "${PLUGINS_DIRECTORY}/${id}" in the project's folder is a file or link, not a plugin. Move it out of that folder first.`,
      );
    }
    const copy = (folder: string) => copyFilesAndFolders(source, folder);
    await replaceFilesTogether(rootPath, [{ path: path.relative(rootPath, target), write: copy }]);
    return report;
  }

  /**
   * Removes a plugin. Its folder is moved, not deleted, because its author may be developing the plugin there. `events`
   * has the plugin's events as they are in the project, with the author's changes, and is kept with the folder.
   */
  async remove(rootPath: string, pluginId: string, events?: string): Promise<void> {
    if (!isPluginFolderName(pluginId)) throw new Error("That is not a plugin id.");
    const target = pluginPath(rootPath, pluginId);
    const entry = await lstat(target).catch(() => undefined);
    if (!entry && !events) return;
    // The files in this folder, such as the list of installed plugins, aren't plugins.
    if (entry && !entry.isDirectory()) throw new Error("That is not a plugin id.");
    await rejectEscapingSymlink(rootPath, path.dirname(target));
    if (events) {
      const file = path.relative(rootPath, path.join(target, PROJECT_EVENTS_FILE));
      await replaceFilesTogether(rootPath, [newFile(file, events)]);
    }
    const removedPath = await makeOwnFolder(rootPath, REMOVED_PLUGINS_DIRECTORY);
    const kept = await unusedPath(path.join(removedPath, pluginId));
    await moveInside(rootPath, target, kept);
  }

  async #readContributions(
    folderPath: string,
    folder: string,
    manifest: PluginManifest,
  ): Promise<PluginFolderReport> {
    const text = await readBoundedText(
      path.join(folderPath, PLUGIN_CONTRIBUTIONS_FILE),
      MAX_CONTRIBUTIONS_BYTES,
    );
    if (text === undefined) {
      const declaresRecords = Object.values(manifest.contributes).some((ids) => ids.length > 0);
      if (!declaresRecords)
        return { folder, manifest, contributions: EMPTY_PLUGIN_CONTRIBUTIONS, diagnostics: [] };
      return refused(
        folder,
        PLUGIN_CONTRIBUTIONS_FILE,
        "plugin.json declares records this plugin contributes, but there is no readable contributions.json to take them from.",
      );
    }
    const { contributions, diagnostics } = readPluginContributions(text, manifest, PLUGIN_CONTRIBUTIONS_FILE);
    return contributions ? { folder, manifest, contributions, diagnostics: [] } : { folder, diagnostics };
  }
}

export function isPluginFolderName(name: string): boolean {
  return /^[A-Za-z0-9][A-Za-z0-9._-]{0,79}$/.test(name) && !name.includes("..");
}

function pluginPath(rootPath: string, pluginId: string): string {
  const pluginsPath = path.resolve(rootPath, PLUGINS_DIRECTORY);
  const target = path.resolve(pluginsPath, pluginId);
  if (!isInside(pluginsPath, path.dirname(target))) throw new Error("That path is outside the project.");
  return target;
}

/** Throws if a text isn't UTF-8, because its accented letters would appear as "�" in the game. */
async function rejectUnreadableLetters(folderPath: string): Promise<void> {
  for (const file of [PLUGIN_MANIFEST_FILE, PLUGIN_CONTRIBUTIONS_FILE]) {
    const text = await readBoundedText(path.join(folderPath, file), MAX_CONTRIBUTIONS_BYTES);
    if (text?.includes("\ufffd")) {
      throw new Error(`${file} has unreadable letters. Save it as UTF-8 in a text editor, then try again.`);
    }
  }
}

/** Adds a number to a path that is taken, so that a plugin can be removed twice. */
async function unusedPath(wanted: string): Promise<string> {
  let unused = wanted;
  for (let number = 2; await pathExists(unused); number += 1) unused = `${wanted}-${number}`;
  return unused;
}

/** Copies only files and folders: symlinks may lead anywhere, and reading a pipe may never end. */
async function copyFilesAndFolders(source: string, target: string): Promise<void> {
  // Locks other users out of the new folder, because they could create symlinks in it.
  await mkdir(target, 0o700);
  await inHeldFolder(target, async (held) => {
    await rejectOtherOwner(held);
    // The chosen folder itself may be a symlink.
    await cp(await realpath(source), path.join(held, path.sep), {
      recursive: true,
      filter: async (place) => {
        const entry = await lstat(place);
        return entry.isFile() || entry.isDirectory();
      },
    });
    await chmod(held, (await stat(source)).mode);
  });
}

function refused(folder: string, file: string, message: string): PluginFolderReport {
  return { folder, diagnostics: [{ file, line: 1, column: 1, message }] };
}

import path from "node:path";
import { type DesktopPlatform, isUninstallerName } from "../../bridge/desktop-export-naming";
import { listFolder } from "../files/list-folder";
import { pathExists } from "../files/path-exists";
import { LINUX_HELPERS, STOCK_LAUNCHERS } from "./desktop-package-plan";

/** An unpacked release of the desktop runtime. */
export interface DesktopRuntime {
  root: string;
  platform: DesktopPlatform;
  /** The launcher's file name; on macOS the name of the application bundle. */
  launcher: string;
}

/** The browser engine's resources and Unicode data, which are beside the launcher. */
const ENGINE_FILES = ["resources.pak", "icudtl.dat"];
/** Files of a Linux release that could be mistaken for the launcher, because their names have no ".". */
const NO_LAUNCHERS = [...LINUX_HELPERS, "LICENSE", "version"];
export const MAC_FRAMEWORK = "Electron Framework.framework";

/** Returns the desktop runtime in a folder; undefined if there is none. */
export async function describeDesktopRuntime(folder: string): Promise<DesktopRuntime | undefined> {
  const candidates = folder.endsWith(".app") ? [path.dirname(folder), folder] : [folder];
  for (const root of candidates) {
    const bundle = await findMacBundle(root);
    if (bundle !== undefined) return { root, platform: "macos", launcher: bundle };
    const runtime = await describeFlatRuntime(root);
    if (runtime) return runtime;
  }
  return undefined;
}

async function describeFlatRuntime(root: string): Promise<DesktopRuntime | undefined> {
  const entries = await listFolder(root).catch(() => []);
  const files = entries.filter(({ kind }) => kind === "file").map(({ name }) => name);
  if (!ENGINE_FILES.every((name) => files.includes(name))) return undefined;
  const launcherLike = (platform: DesktopPlatform, isLauncher: (name: string) => boolean) =>
    files.find((name) => name === STOCK_LAUNCHERS[platform]) ?? files.find(isLauncher);

  const windows = launcherLike("windows", (name) => /\.exe$/i.test(name) && !isUninstallerName(name));
  if (windows !== undefined) return { root, platform: "windows", launcher: windows };
  const linux = launcherLike("linux", (name) => !name.includes(".") && !NO_LAUNCHERS.includes(name));
  return linux === undefined ? undefined : { root, platform: "linux", launcher: linux };
}

/** The name of the first runtime application for macOS in the folder. */
export async function findMacBundle(folder: string): Promise<string | undefined> {
  const entries = await listFolder(folder).catch(() => []);
  for (const { name, kind } of entries) {
    if (kind !== "folder" || !name.endsWith(".app")) continue;
    const contents = path.join(folder, name, "Contents");
    const marks = [path.join(contents, "Info.plist"), path.join(contents, "Frameworks", MAC_FRAMEWORK)];
    if ((await Promise.all(marks.map(pathExists))).every(Boolean)) return name;
  }
  return undefined;
}

export interface ShellEntry {
  /** The path in the runtime folder, with "/" as the separator. */
  path: string;
  /** Folders are only listed if they are empty. */
  kind: "file" | "directory" | "symlink";
}

export async function listShellEntries(root: string, folder = ""): Promise<ShellEntry[]> {
  const found: ShellEntry[] = [];
  const entries = await listFolder(path.join(root, folder));
  if (entries.length === 0 && folder !== "") return [{ path: folder, kind: "directory" }];
  for (const { name, kind } of entries) {
    const entryPath = folder === "" ? name : `${folder}/${name}`;
    if (kind === "link") found.push({ path: entryPath, kind: "symlink" });
    else if (kind === "folder") found.push(...(await listShellEntries(root, entryPath)));
    else if (kind === "file") found.push({ path: entryPath, kind: "file" });
  }
  return found;
}

import { copyFile, stat } from "node:fs/promises";
import path from "node:path";
import { DESKTOP_PLATFORM_LABELS, type DesktopPlatform } from "../../bridge/desktop-export-naming";
import { makeFolder } from "../files/make-folder";
import { pathExists } from "../files/path-exists";
import type { BuildWork } from "./build-work";
import { type DesktopPackagePlan, desktopShellDestination, LINUX_HELPERS } from "./desktop-package-plan";
import {
  type DesktopRuntime,
  describeDesktopRuntime,
  listShellEntries,
  MAC_FRAMEWORK,
  type ShellEntry,
} from "./desktop-runtime-folder";
import { processorOf } from "./program-processor";
import { RUNTIME_LICENSES } from "./readme-text";
import { canCreateSymbolicLinks, copyLink } from "./symbolic-links";

/**
 * A file of a macOS runtime that can only be reached through symlinks. If it is missing, the symlinks were lost when
 * the runtime was unpacked.
 */
const THROUGH_LINKS = `Contents/Frameworks/${MAC_FRAMEWORK}/Resources/icudtl.dat`;

interface PlannedEntry extends ShellEntry {
  source: string;
  destination: string;
  bytes: number;
}

/** Returns the runtime in a folder. Throws if the folder has no runtime for the target platform. */
export async function findRuntime(folder: string, platform: DesktopPlatform): Promise<DesktopRuntime> {
  const label = DESKTOP_PLATFORM_LABELS[platform];
  const runtime = await describeDesktopRuntime(folder);
  if (!runtime) {
    throw new Error(
      `There is no desktop runtime at ${folder}. Choose the folder that you get by unpacking an Electron release for ${label}.`,
    );
  }
  if (runtime.platform !== platform) {
    throw new Error(
      `That runtime is a ${DESKTOP_PLATFORM_LABELS[runtime.platform]} build, but the selected target is ${label}. Desktop builds cannot be made from another platform's runtime.`,
    );
  }
  if (platform === "macos" && !(await pathExists(path.join(runtime.root, runtime.launcher, THROUGH_LINKS)))) {
    throw new Error(
      `The runtime at ${folder} has lost its symbolic links, as happens when it is unpacked on Windows. Build games for macOS on a Mac or on Linux.`,
    );
  }
  return runtime;
}

/**
 * Returns the processor that the runtime was built for; undefined if unknown or if there are several. Throws for an
 * unknown processor on Linux, because the game's launcher depends on it.
 */
export async function processorOfRuntime({ root, launcher, platform }: DesktopRuntime) {
  const programs: Record<DesktopPlatform, string[]> = {
    windows: [launcher],
    macos: [path.join(launcher, "Contents/MacOS", path.parse(launcher).name)],
    // The launcher may be a script, which doesn't name a processor.
    linux: [launcher, ...LINUX_HELPERS],
  };
  for (const program of programs[platform]) {
    const processor = await processorOf(path.join(root, program));
    if (processor) return processor;
  }
  if (platform !== "linux") return undefined;
  throw new Error(
    "Games for Linux run on 64-bit Intel, AMD and ARM processors only. Choose an Electron release for one of these.",
  );
}

/**
 * Lists the runtime's files that the package needs. Throws if there are none, or if one of them has the same name as
 * the game's launcher.
 */
export async function planRuntimeCopy(
  plan: DesktopPackagePlan,
  { root }: DesktopRuntime,
): Promise<PlannedEntry[]> {
  const planned: PlannedEntry[] = [];
  for (const entry of await listShellEntries(root)) {
    const destination = desktopShellDestination(plan, entry.path);
    if (destination === undefined) continue;
    const source = path.join(root, entry.path);
    const bytes = entry.kind === "file" ? (await stat(source)).size : 0;
    planned.push({ ...entry, source, destination, bytes });
  }
  if (!planned.some(({ kind }) => kind === "file")) {
    throw new Error(`The desktop runtime at ${root} held no files to package.`);
  }
  return planned;
}

export async function copyRuntime(
  plan: DesktopPackagePlan,
  entries: readonly PlannedEntry[],
  folder: string,
  work: BuildWork,
): Promise<void> {
  work.start("Copying the desktop runtime");
  if (entries.some(({ kind }) => kind === "symlink") && !(await canCreateSymbolicLinks(folder))) {
    const label = DESKTOP_PLATFORM_LABELS[plan.platform];
    const remedy =
      process.platform === "win32"
        ? `On Windows, turn on Developer Mode or run the editor as an administrator — or make this build on a ${label} machine.`
        : "Most USB sticks don't support them: build into a folder on this computer's own disk, and zip the game to copy it.";
    throw new Error(
      `A ${label} runtime is built from symbolic links, and this system refused to create one. ${remedy}`,
    );
  }
  for (const { kind, source, destination, path: runtimePath } of entries) {
    const target = path.join(folder, destination);
    await makeFolder(kind === "directory" ? target : path.dirname(target));
    if (kind === "file") await work.copyFile(source, target);
    if (kind === "symlink" && !(await copyLink(source, target, folder))) {
      throw new Error(
        `The runtime contains a link at "${runtimePath}" that points outside the package. Unpack an official runtime release and choose that.`,
      );
    }
  }
}

/**
 * In builds for macOS, `copyRuntime` only copies the application bundle. The licenses are beside the bundle, so they
 * are copied here.
 */
export async function copyLicenses({ root }: DesktopRuntime, folder: string): Promise<void> {
  for (const name of RUNTIME_LICENSES) {
    const [source, target] = [path.join(root, name), path.join(folder, name)];
    if ((await pathExists(source)) && !(await pathExists(target))) await copyFile(source, target);
  }
}

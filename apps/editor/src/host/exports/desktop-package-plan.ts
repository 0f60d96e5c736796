import {
  type DesktopPlatform,
  desktopApplicationId,
  isUninstallerName,
  MAC_HELPER_SUFFIXES,
  normalizeShellPath,
  WINDOWS_RESERVED_STEMS,
} from "../../bridge/desktop-export-naming";
import { MANIFEST_NAME } from "./build-manifest";

/** The launcher's original name in each runtime release. */
export const STOCK_LAUNCHERS: Readonly<Record<DesktopPlatform, string>> = {
  windows: "electron.exe",
  macos: "Electron.app",
  linux: "electron",
};

/** The name of the runtime's launcher in a Linux package. The game's own launcher starts it. */
export const LINUX_PROGRAM = "game.bin";

/** Programs of a Linux runtime that must be executable, besides the launcher. */
export const LINUX_HELPERS: readonly string[] = ["chrome-sandbox", "chrome_crashpad_handler"];

export const README_NAME = "README.txt";

/** New text values for keys of a macOS property list. */
export interface InfoPlistPatch {
  path: string;
  replacements: Readonly<Record<string, string>>;
}

/** The layout and names of a desktop package. Paths are relative to the output folder, with "/" as the separator. */
export interface DesktopPackagePlan {
  platform: DesktopPlatform;
  productName: string;
  /** The game's title as a file name. */
  executableStem: string;
  applicationId: string;
  /** Exactly three numbers, such as 1.2.0. */
  bundleVersion: string;
  /** The file that the player opens. */
  launcherPath: string;
  /** The folder for the game shell and its configuration. */
  appDirectory: string;
  /** The folder for the game. */
  payloadDirectory: string;
  sourceLauncher: string;
  infoPlistPatches: InfoPlistPatch[];
  launchInstruction: string;
}

interface PackageSubject {
  platform: DesktopPlatform;
  productName: string;
  projectId: string;
  gameVersion: string;
  sourceLauncher?: string;
}

export function planDesktopPackage(subject: PackageSubject): DesktopPackagePlan {
  const { platform, productName, sourceLauncher = STOCK_LAUNCHERS[platform] } = subject;
  const executableStem = desktopExecutableStem(productName);
  const names = {
    platform,
    productName,
    executableStem,
    applicationId: desktopApplicationId(subject.projectId),
    bundleVersion: desktopBundleVersion(subject.gameVersion),
    sourceLauncher,
  };
  const launcherPath = {
    windows: `${executableStem}.exe`,
    linux: executableStem,
    macos: `${executableStem}.app`,
  }[platform];
  const appDirectory = platform === "macos" ? `${launcherPath}/Contents/Resources/app` : "resources/app";
  return {
    ...names,
    launcherPath,
    appDirectory,
    payloadDirectory: `${appDirectory}/web`,
    infoPlistPatches: platform === "macos" ? infoPlistPatches(names) : [],
    launchInstruction: {
      windows: `Run ${launcherPath}.`,
      linux: `Double-click ${launcherPath}, or run ${pathForTerminal(launcherPath)} in a terminal.`,
      macos: `Open ${launcherPath}.`,
    }[platform],
  };
}

/** Quotes a file's path for a shell: a game's title may contain commands, or begin like an option. */
export function pathForTerminal(packagePath: string): string {
  const path = `./${packagePath}`;
  return /^[\w./-]+$/.test(path) ? path : `'${path.replaceAll("'", "'\\''")}'`;
}

const LONGEST_STEM = 64;

/** Turns a title into a file name that is valid on every system. */
export function desktopExecutableStem(productName: string): string {
  // A dot at the start hides a file, and Windows doesn't allow one at the end.
  const withoutOuterDots = (text: string) => text.replace(/^[. ]+|[. ]+$/g, "");
  const spaced = productName
    // biome-ignore lint/suspicious/noControlCharactersInRegex: file names can't have them
    .replace(/[<>:"/\\|?*\u0000-\u001f]/g, " ")
    .replace(/\s+/g, " ")
    .trim();
  const stem = withoutOuterDots(
    withoutOuterDots(spaced)
      .slice(0, LONGEST_STEM)
      // The cut may split a surrogate pair, and half a pair is invalid in a file name.
      .replace(/[\ud800-\udbff]$/, ""),
  );
  if (stem === "") return "Game";
  // On a Mac, the runtime treats programs whose names end with "Helper" as its own helpers.
  const isHelper = MAC_HELPER_SUFFIXES.some((suffix) => stem.endsWith(` Helper${suffix}`));
  return isHelper || WINDOWS_RESERVED_STEMS.has(stem.toLowerCase()) ? `${stem} Game` : stem;
}

/**
 * The name of the programs inside a macOS application. It is plain ASCII, because some file transfers split letters
 * such as é into two characters.
 */
function nameInApplication(stem: string): string {
  return /^[ -~]+$/.test(stem) ? stem : "Game";
}

export function desktopBundleVersion(gameVersion: string): string {
  const numbers = gameVersion
    .split(".")
    .map((piece) => piece.replace(/[^0-9]/g, ""))
    .filter((digits) => digits !== "")
    .slice(0, 3)
    .map((digits) => digits.replace(/^0+(?=.)/, ""));
  if (numbers.length === 0) return "1.0.0";
  return [...numbers, "0", "0"].slice(0, 3).join(".");
}

export function slugForPackageName(applicationId: string): string {
  const label = applicationId.split(".").at(-1) ?? "";
  return label.replace(/[^a-z0-9-]/g, "") || "game";
}

type PackageNames = Pick<
  DesktopPackagePlan,
  "executableStem" | "productName" | "applicationId" | "bundleVersion"
>;

function infoPlistPatches({ executableStem: stem, ...names }: PackageNames): InfoPlistPatch[] {
  const contents = `${stem}.app/Contents`;
  const program = nameInApplication(stem);
  const main = {
    path: `${contents}/Info.plist`,
    replacements: {
      CFBundleExecutable: program,
      CFBundleName: program,
      CFBundleDisplayName: names.productName,
      CFBundleIdentifier: names.applicationId,
      CFBundleShortVersionString: names.bundleVersion,
      CFBundleVersion: names.bundleVersion,
    },
  };
  const helpers = MAC_HELPER_SUFFIXES.map((suffix) => {
    const helper = `${program} Helper${suffix}`;
    const kind = suffix.replace(/[^A-Za-z]/g, "").toLowerCase();
    return {
      path: `${contents}/Frameworks/${helper}.app/Contents/Info.plist`,
      replacements: {
        CFBundleExecutable: helper,
        CFBundleName: helper,
        CFBundleDisplayName: helper,
        CFBundleIdentifier: `${names.applicationId}.helper${kind && `.${kind}`}`,
      },
    };
  });
  return [main, ...helpers];
}

/** Returns the package path for an entry of the runtime folder; undefined if the package doesn't need it. */
export function desktopShellDestination(plan: DesktopPackagePlan, runtimePath: string): string | undefined {
  const parts = normalizeShellPath(runtimePath);
  if (!parts) return undefined;
  return plan.platform === "macos" ? macDestination(plan, parts) : flatDestination(plan, parts);
}

const KEPT_MAC_RESOURCES = /\.(lproj|icns|pak)$/;

function macDestination(plan: DesktopPackagePlan, parts: string[]): string | undefined {
  const [bundle, contents, resources, name = ""] = parts;
  if (bundle !== plan.sourceLauncher) return undefined;
  if (contents === "Contents" && resources === "Resources" && !KEPT_MAC_RESOURCES.test(name))
    return undefined;
  const source = plan.sourceLauncher.replace(/\.app$/, "");
  const program = nameInApplication(plan.executableStem);
  const renamed = parts.map((part, index) => {
    if (index === 0) return `${plan.executableStem}.app`;
    if (part.startsWith(`${source} Helper`)) return program + part.slice(source.length);
    return part === source && parts[index - 1] === "MacOS" ? program : part;
  });
  return renamed.join("/");
}

/** The top-level names that the export itself uses in a package. */
const OWN_NAMES = [README_NAME, MANIFEST_NAME, "resources", LINUX_PROGRAM];

function flatDestination(plan: DesktopPackagePlan, parts: string[]): string | undefined {
  const { launcherPath, sourceLauncher } = plan;
  const [top = ""] = parts;
  if (top === sourceLauncher && parts.length === 1) {
    refuseTakenName(launcherPath, OWN_NAMES);
    return plan.platform === "linux" ? LINUX_PROGRAM : launcherPath;
  }
  if (top === "resources") return undefined;
  refuseTakenName(launcherPath, [top]);
  return parts.length === 1 && isUninstallerName(top) ? undefined : parts.join("/");
}

/** Throws if the launcher's name is taken. Case doesn't count, because some disks ignore it. */
function refuseTakenName(launcherPath: string, names: readonly string[]): void {
  if (!names.some((name) => name.toLowerCase() === launcherPath.toLowerCase())) return;
  throw new Error(
    `The game's launcher would be called "${launcherPath}", which is already the name of a file in the desktop runtime. Rename the game.`,
  );
}

/** Whether a file of the package must be executable. */
export function isDesktopExecutablePath(plan: DesktopPackagePlan, packagePath: string): boolean {
  const parts = normalizeShellPath(packagePath);
  if (!parts) return false;
  if (plan.platform === "macos") return ["MacOS", "Helpers"].includes(parts.at(-2) ?? "");
  const file = parts.join("/");
  const others = plan.platform === "linux" ? [LINUX_PROGRAM, ...LINUX_HELPERS] : [];
  return [plan.launcherPath, ...others].includes(file);
}

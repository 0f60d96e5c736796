import { lstat, mkdir, readFile, readlink, rm, stat, symlink } from "node:fs/promises";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import type { DesktopPlatform } from "../../bridge/desktop-export-naming";
import {
  createExportedProject,
  type ExportedProject,
  isGone,
  sortedFiles,
  type TestFiles,
  writeFiles,
} from "../fixtures/exported-project";
import { BuildWork } from "./build-work";
import { DesktopExporter } from "./desktop-exporter";
import { describeDesktopRuntime } from "./desktop-runtime-folder";

const GAME_SHELL = path.join(import.meta.dirname, "../../../resources/game-shell");

const infoPlist = (name: string) =>
  `<dict><key>CFBundleExecutable</key><string>${name}</string><key>CFBundleIdentifier</key>
<string>com.example</string><key>CFBundleDisplayName</key><string>${name}</string></dict>`;

const macHelper = (name: string): TestFiles => ({
  [`Electron.app/Contents/Frameworks/${name}.app/Contents/Info.plist`]: infoPlist(name),
  [`Electron.app/Contents/Frameworks/${name}.app/Contents/MacOS/${name}`]: "program",
});

const FRAMEWORK = "Electron.app/Contents/Frameworks/Electron Framework.framework";
const FLAT_RUNTIME: TestFiles = {
  "resources.pak": "pak",
  "icudtl.dat": "icu",
  LICENSE: "licence",
  "LICENSES.chromium.html": "licences",
  "locales/de.pak": "de",
  "resources/default_app.asar": "their application",
};

/** Small folders that are laid out as the runtime's releases are. */
const RUNTIMES: Record<DesktopPlatform, TestFiles> = {
  windows: { ...FLAT_RUNTIME, "electron.exe": "program", "another.exe": "x", "unins000.exe": "x" },
  linux: {
    ...FLAT_RUNTIME,
    electron: "program",
    chrome_crashpad_handler: "program",
    "chrome-sandbox": "program",
  },
  macos: {
    LICENSE: "licence",
    "LICENSES.chromium.html": "licences",
    version: "41",
    "Electron.app/Contents/Info.plist": infoPlist("Electron"),
    "Electron.app/Contents/MacOS/Electron": "program",
    "Electron.app/Contents/Resources/electron.icns": "icon",
    "Electron.app/Contents/Resources/default_app.asar": "their application",
    [`${FRAMEWORK}/Versions/A/Electron Framework`]: "engine",
    [`${FRAMEWORK}/Versions/A/Helpers/chrome_crashpad_handler`]: "program",
    ...macHelper("Electron Helper"),
    ...macHelper("Electron Helper (GPU)"),
    ...macHelper("Electron Helper (Renderer)"),
  },
};

let project: ExportedProject;
let desktopRuntimePath: string;
beforeEach(async () => {
  project = await createExportedProject();
  project.bundle.manifest.gameTitle = "Salt & Iron: Dawn";
  desktopRuntimePath = path.join(project.folder, "desktop runtime");
});
afterEach(() => rm(project.folder, { recursive: true }));

async function unpackRuntime(platform: DesktopPlatform): Promise<void> {
  await writeFiles(desktopRuntimePath, RUNTIMES[platform]);
  if (platform !== "macos") return;
  await symlink("A", path.join(desktopRuntimePath, FRAMEWORK, "Versions/Current"));
  await symlink(
    "Versions/Current/Electron Framework",
    path.join(desktopRuntimePath, FRAMEWORK, "Electron Framework"),
  );
}

function build(platform: DesktopPlatform, outputDirectory = project.outputDirectory) {
  const { bundle, rootPath, runtimeDistPath, options } = project;
  const paths = { runtimeDistPath, gameShellSourcePath: GAME_SHELL, desktopRuntimePath };
  return new DesktopExporter().export(
    bundle,
    rootPath,
    paths,
    { ...options, outputDirectory, platform },
    new BuildWork(),
  );
}

const inOutput = (name: string) => path.join(project.outputDirectory, name);
const isExecutable = async (name: string) => ((await stat(inOutput(name))).mode & 0o111) === 0o111;

/** The game and the shell, as they lie in every package. */
const applicationFiles = (folder: string) =>
  [
    "kept-files.mjs",
    "main.mjs",
    "one-window.mjs",
    "package.json",
    "payload-page.mjs",
    "preload.cjs",
    "shell-config.json",
    "web/assets/game.js",
    "web/assets/music/village.wav",
    "web/assets/sounds/chime.wav",
    "web/assets/sprites/hero.png",
    "web/game/project-bundle.json",
    "web/game/project-bundle.json.gz",
    "web/game/title.json",
    "web/index.html",
    "web/runtime-config.json",
  ].map((name) => `${folder}/${name}`);

it("makes a folder for Windows", async () => {
  await unpackRuntime("windows");
  const result = await build("windows");
  const files = await sortedFiles(project.outputDirectory);
  expect(files).toEqual(
    [
      "LICENSE",
      "LICENSES.chromium.html",
      "README.txt",
      "Salt & Iron Dawn.exe",
      "another.exe",
      "build-manifest.json",
      "icudtl.dat",
      "locales/de.pak",
      "resources.pak",
      ...applicationFiles("resources/app"),
    ].sort(),
  );
  expect(result).toMatchObject({
    target: "windows",
    launcherPath: "Salt & Iron Dawn.exe",
    filesWritten: files.length,
    warnings: [],
  });
  expect(JSON.parse(await readFile(inOutput("resources/app/package.json"), "utf8"))).toEqual({
    name: "project-willow",
    productName: "Salt & Iron: Dawn",
    version: "1.0.0",
    description: "Salt & Iron: Dawn",
    main: "main.mjs",
    private: true,
  });
  expect(JSON.parse(await readFile(inOutput("resources/app/shell-config.json"), "utf8"))).toEqual({
    productName: "Salt & Iron: Dawn",
    payloadDirectory: "web",
    ...project.bundle.manifest.settings.display.resolution,
    fullscreenMode: "windowed",
    debug: false,
  });
  const readme = await readFile(inOutput("README.txt"), "utf8");
  expect(readme).toMatch(/^Salt & Iron: Dawn\nVersion 1\.0\.0\n/);
  expect(readme).not.toContain("\n\n\n");
});

it("makes an application for macOS that has the game's name throughout", async () => {
  await unpackRuntime("macos");
  const result = await build("macos");
  const app = "Salt & Iron Dawn.app/Contents";
  const helper = (kind: string) => {
    const name = `Salt & Iron Dawn Helper${kind}`;
    return [
      `${app}/Frameworks/${name}.app/Contents/Info.plist`,
      `${app}/Frameworks/${name}.app/Contents/MacOS/${name}`,
    ];
  };
  const framework = `${app}/Frameworks/Electron Framework.framework`;
  expect(await sortedFiles(project.outputDirectory)).toEqual(
    [
      "LICENSE",
      "LICENSES.chromium.html",
      "README.txt",
      "build-manifest.json",
      `${app}/Info.plist`,
      `${app}/MacOS/Salt & Iron Dawn`,
      `${app}/Resources/electron.icns`,
      `${framework}/Versions/A/Electron Framework`,
      `${framework}/Versions/A/Helpers/chrome_crashpad_handler`,
      ...["", " (GPU)", " (Renderer)"].flatMap(helper),
      ...applicationFiles(`${app}/Resources/app`),
    ].sort(),
  );
  expect(await readlink(inOutput(`${framework}/Versions/Current`))).toBe("A");
  expect((await stat(inOutput(`${framework}/Electron Framework`))).isFile()).toBe(true);
  for (const name of [
    "MacOS/Salt & Iron Dawn",
    "Frameworks/Salt & Iron Dawn Helper.app/Contents/MacOS/Salt & Iron Dawn Helper",
  ]) {
    expect(await isExecutable(`${app}/${name}`)).toBe(true);
  }
  expect(await readFile(inOutput(`${app}/Info.plist`), "utf8")).toBe(
    `<dict><key>CFBundleExecutable</key><string>Salt &amp; Iron Dawn</string><key>CFBundleIdentifier</key>
<string>org.halvane.game.project-willow</string><key>CFBundleDisplayName</key><string>Salt &amp; Iron: Dawn</string></dict>`,
  );
  expect(result.warnings).toEqual([
    `${helper(" (Plugin)")[0]} was not in the runtime, so its bundle name was left as Electron's.`,
  ]);
});

// Windows has no such right.
it.skipIf(process.platform === "win32")("makes programs of a Linux package executable", async () => {
  await unpackRuntime("linux");
  const { launcherPath, launchInstruction } = await build("linux");
  expect(launchInstruction).toBe("Run './Salt & Iron Dawn' from the folder, or from a terminal.");
  for (const name of [launcherPath, "chrome_crashpad_handler", "chrome-sandbox"]) {
    expect(await isExecutable(name)).toBe(true);
  }
  expect(await isExecutable("icudtl.dat")).toBe(false);
});

it("recognises a runtime by its files, also through the application itself", async () => {
  expect(await describeDesktopRuntime(desktopRuntimePath)).toBeUndefined();
  await unpackRuntime("macos");
  const runtime = { root: desktopRuntimePath, platform: "macos", launcher: "Electron.app" };
  expect(await describeDesktopRuntime(path.join(desktopRuntimePath, "Electron.app"))).toEqual(runtime);
  await rm(desktopRuntimePath, { recursive: true });
  await writeFiles(desktopRuntimePath, { ...FLAT_RUNTIME, version: "41", "my-editor": "program" });
  expect(await describeDesktopRuntime(desktopRuntimePath)).toMatchObject({
    platform: "linux",
    launcher: "my-editor",
  });
  await writeFiles(desktopRuntimePath, { "Uninstall.exe": "x", "My Editor.EXE": "program" });
  expect(await describeDesktopRuntime(desktopRuntimePath)).toMatchObject({
    platform: "windows",
    launcher: "My Editor.EXE",
  });
});

it.each<[string, DesktopPlatform, () => unknown, string | RegExp]>([
  [
    "there is no runtime",
    "windows",
    () => rm(desktopRuntimePath, { recursive: true }),
    /no desktop runtime at .*desktop runtime\. .*for Windows\.$/,
  ],
  [
    "the runtime is another system's",
    "windows",
    () => {},
    "That runtime is a Linux build, but the selected target is Windows. Desktop builds cannot be made from another platform's runtime.",
  ],
  [
    "the game is called like a file of the package",
    "linux",
    () => {
      project.bundle.manifest.gameTitle = "README.txt";
    },
    /"README\.txt".*Rename the game\.$/,
  ],
  [
    "a link leads out of the runtime",
    "linux",
    () => symlink("../../secret", path.join(desktopRuntimePath, "link")),
    'The runtime contains a link at "link" that points outside the package.',
  ],
  [
    "a link names a place on this machine",
    "linux",
    () => symlink("/etc/passwd", path.join(desktopRuntimePath, "link")),
    'The runtime contains a link at "link" that points outside the package.',
  ],
])("says so and leaves nothing behind when %s", async (_case, platform, harm, message) => {
  await unpackRuntime("linux");
  await harm();
  await expect(build(platform)).rejects.toThrow(message);
  expect(await isGone(project.outputDirectory)).toBe(true);
});

it("never builds into the runtime that it copies", async () => {
  await unpackRuntime("linux");
  const inside = path.join(desktopRuntimePath, "game");
  await mkdir(inside);
  await expect(build("linux", inside)).rejects.toThrow("outside the desktop runtime's folder");
  expect((await lstat(inside)).isDirectory()).toBe(true);
});

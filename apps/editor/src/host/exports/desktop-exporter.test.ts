import { promises } from "node:fs";
import { chmod, lstat, mkdir, readFile, readlink, rm, stat, symlink, writeFile } from "node:fs/promises";
import { syncBuiltinESMExports } from "node:module";
import path from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { DESKTOP_PLATFORMS, type DesktopPlatform } from "../../bridge/desktop-export-naming";
import {
  createExportedProject,
  type ExportedProject,
  emptyFolder,
  isGone,
  sortedFiles,
  type TestFiles,
  writeFiles,
} from "../fixtures/exported-project";
import { BuildWork } from "./build-work";
import { DesktopExporter } from "./desktop-exporter";
import { describeDesktopRuntime } from "./desktop-runtime-folder";
import { linuxLauncher } from "./linux-launcher";
import type { Processor } from "./program-processor";

const GAME_SHELL = path.join(import.meta.dirname, "../../../resources/game-shell");

const infoPlist = (name: string) =>
  `<dict><key>CFBundleExecutable</key><string>${name}</string><key>CFBundleIdentifier</key>
<string>com.example</string><key>CFBundleDisplayName</key><string>${name}</string></dict>`;

const FRAMEWORKS = "Electron.app/Contents/Frameworks";
const FRAMEWORK = `${FRAMEWORKS}/Electron Framework.framework`;

const macHelper = (name: string): TestFiles => ({
  [`${FRAMEWORKS}/${name}.app/Contents/Info.plist`]: infoPlist(name),
  [`${FRAMEWORKS}/${name}.app/Contents/PkgInfo`]: "APPL????",
  [`${FRAMEWORKS}/${name}.app/Contents/MacOS/${name}`]: "program",
});

/** The first bytes of each system's programs, which name the processor. */
const PROGRAMS: Record<DesktopPlatform, Record<Processor, Uint8Array>> = {
  windows: { x64: windowsProgram(0x8664), arm64: windowsProgram(0xaa64) },
  macos: { x64: macProgram(0x01000007), arm64: macProgram(0x0100000c) },
  linux: { x64: linuxLauncher("x64"), arm64: linuxLauncher("arm64") },
};

function windowsProgram(machine: number): Buffer {
  const program = Buffer.alloc(512);
  program.write("MZ");
  program.writeUInt32LE(0x80, 0x3c);
  program.write("PE", 0x80);
  program.writeUInt16LE(machine, 0x84);
  return program;
}

function macProgram(machine: number): Buffer {
  const program = Buffer.alloc(32);
  program.writeUInt32LE(0xfeedfacf);
  program.writeUInt32LE(machine, 4);
  return program;
}

const FLAT_RUNTIME: TestFiles = {
  "chrome_100_percent.pak": "pak",
  "chrome_200_percent.pak": "pak",
  "resources.pak": "pak",
  "icudtl.dat": "icu",
  "snapshot_blob.bin": "snapshot",
  "v8_context_snapshot.bin": "snapshot",
  "vk_swiftshader_icd.json": "{}",
  LICENSE: "license",
  "LICENSES.chromium.html": "licenses",
  version: "45.0.0",
  "locales/de.pak": "de",
  "resources/default_app.asar": "their application",
};

/** Small folders with the layout of the runtime's releases. */
const RUNTIMES: Record<DesktopPlatform, TestFiles> = {
  windows: {
    ...FLAT_RUNTIME,
    "electron.exe": PROGRAMS.windows.x64,
    "d3dcompiler_47.dll": "library",
    "ffmpeg.dll": "library",
    "libEGL.dll": "library",
    "libGLESv2.dll": "library",
    "vk_swiftshader.dll": "library",
    "vulkan-1.dll": "library",
    "unins000.exe": "x",
  },
  linux: {
    ...FLAT_RUNTIME,
    electron: PROGRAMS.linux.x64,
    chrome_crashpad_handler: "program",
    "chrome-sandbox": "program",
    "libffmpeg.so": "library",
  },
  macos: {
    LICENSE: "license",
    "LICENSES.chromium.html": "licenses",
    version: "45.0.0",
    "Electron.app/Contents/Info.plist": infoPlist("Electron"),
    "Electron.app/Contents/PkgInfo": "APPL????",
    "Electron.app/Contents/MacOS/Electron": PROGRAMS.macos.arm64,
    "Electron.app/Contents/Resources/electron.icns": "icon",
    "Electron.app/Contents/Resources/default_app.asar": "their application",
    [`${FRAMEWORK}/Versions/A/Electron Framework`]: "engine",
    [`${FRAMEWORK}/Versions/A/Helpers/chrome_crashpad_handler`]: "program",
    [`${FRAMEWORK}/Versions/A/Libraries/libffmpeg.dylib`]: "library",
    [`${FRAMEWORK}/Versions/A/Resources/icudtl.dat`]: "icu",
    [`${FRAMEWORKS}/Squirrel.framework/Versions/A/Squirrel`]: "library",
    ...macHelper("Electron Helper"),
    ...macHelper("Electron Helper (GPU)"),
    ...macHelper("Electron Helper (Renderer)"),
  },
};
/** Each framework's files are in a folder for their version, and symlinks lead there. */
const MAC_LINKS = {
  [`${FRAMEWORK}/Versions/Current`]: "A",
  [`${FRAMEWORK}/Electron Framework`]: "Versions/Current/Electron Framework",
  [`${FRAMEWORK}/Helpers`]: "Versions/Current/Helpers",
  [`${FRAMEWORK}/Libraries`]: "Versions/Current/Libraries",
  [`${FRAMEWORK}/Resources`]: "Versions/Current/Resources",
  [`${FRAMEWORKS}/Squirrel.framework/Versions/Current`]: "A",
  [`${FRAMEWORKS}/Squirrel.framework/Squirrel`]: "Versions/Current/Squirrel",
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
  for (const [link, target] of Object.entries(MAC_LINKS)) {
    await symlink(target, path.join(desktopRuntimePath, link));
  }
}

function build(platform: DesktopPlatform, outputDirectory = project.outputDirectory) {
  const { bundle, rootPath, runtimeDistPath, templatesRoot, options } = project;
  const paths = { runtimeDistPath, templatesRoot, gameShellSourcePath: GAME_SHELL, desktopRuntimePath };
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

/** The files of the game and the game shell, which are the same in every package. */
const applicationFiles = (folder: string) =>
  [
    "kept-files.mjs",
    "main.mjs",
    "one-window.mjs",
    "package.json",
    "retry-while-held.mjs",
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
    "window-size.mjs",
  ].map((name) => `${folder}/${name}`);

it("builds a Windows game, even into an emptied folder of a web game", async () => {
  await unpackRuntime("windows");
  await writeFiles(project.outputDirectory, { ".nojekyll": "" });
  const result = await build("windows");
  const files = await sortedFiles(project.outputDirectory);
  expect(files).toEqual(
    [
      "LICENSE",
      "LICENSES.chromium.html",
      "README.txt",
      "Salt & Iron Dawn.exe",
      "build-manifest.json",
      ...Object.keys(RUNTIMES.windows).filter((name) => !/^(resources\/|electron|unins|LICENSE)/.test(name)),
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
  expect(readme.replaceAll("\n", " ")).toMatch(
    /1\. .*"Extract All".*2\. Run Salt & Iron Dawn\.exe\..*3\. .*"Run anyway"/,
  );
  expect(readme).not.toContain("\n\n\n");

  await emptyFolder(project.outputDirectory);
  await build("windows");
  expect(await sortedFiles(project.outputDirectory)).toEqual(files);
});

it("builds a macOS application that has the game's name throughout", async () => {
  await unpackRuntime("macos");
  const result = await build("macos");
  const app = "Salt & Iron Dawn.app/Contents";
  const helper = (kind: string) => {
    const name = `Salt & Iron Dawn Helper${kind}`;
    return [
      `${app}/Frameworks/${name}.app/Contents/Info.plist`,
      `${app}/Frameworks/${name}.app/Contents/PkgInfo`,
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
      `${app}/PkgInfo`,
      `${app}/MacOS/Salt & Iron Dawn`,
      `${app}/Resources/electron.icns`,
      `${framework}/Versions/A/Electron Framework`,
      `${framework}/Versions/A/Helpers/chrome_crashpad_handler`,
      `${framework}/Versions/A/Libraries/libffmpeg.dylib`,
      `${framework}/Versions/A/Resources/icudtl.dat`,
      `${app}/Frameworks/Squirrel.framework/Versions/A/Squirrel`,
      ...["", " (GPU)", " (Renderer)"].flatMap(helper),
      ...applicationFiles(`${app}/Resources/app`),
    ].sort(),
  );
  for (const [link, target] of Object.entries(MAC_LINKS)) {
    const place = inOutput(link.replace("Electron.app", "Salt & Iron Dawn.app"));
    expect(await readlink(place)).toBe(target);
    await stat(place);
  }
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

// Windows can't run shell scripts.
it.skipIf(process.platform === "win32")(
  "signs the complete macOS application on a Mac, or explains why it can't",
  async () => {
    await unpackRuntime("macos");
    const programs = path.join(project.folder, "programs");
    // This program records its arguments, and the files that it found.
    const program = `#!/bin/sh\necho "$*" > '${programs}/asked'\nfor last; do :; done\ncat "$last/Contents/Resources/app/web/index.html" "$last/Contents/Info.plist" >> '${programs}/asked'\ntouch "$last/Contents/sealed"\n`;
    await writeFiles(programs, { codesign: program, xattr: "#!/bin/sh\n" });
    for (const name of ["codesign", "xattr"]) await chmod(path.join(programs, name), 0o755);
    vi.stubEnv("PATH", `${programs}:${process.env.PATH}`);
    const platform = vi.spyOn(process, "platform", "get").mockReturnValue("darwin");
    try {
      const { warnings } = await build("macos");
      expect(warnings.join()).not.toContain("could not be signed");
      const asked = await readFile(path.join(programs, "asked"), "utf8");
      expect(asked).toMatch(/^--force --deep --sign - .*Salt & Iron Dawn\.app\n<!doctype html>/);
      expect(asked).toContain("org.halvane.game.project-willow");
      const manifest = await readFile(inOutput("build-manifest.json"), "utf8");
      expect(manifest).toContain("Salt & Iron Dawn.app/Contents/sealed");

      await writeFile(path.join(programs, "codesign"), "#!/bin/sh\necho no tools >&2\nexit 1\n");
      const unsealed = await build("macos", path.join(project.folder, "again"));
      expect(unsealed.warnings.at(-1)).toMatch(/could not be signed.*README.txt.*no tools$/);
      const withoutTools = "the codesign_allocate helper tool cannot be found or used";
      await writeFile(path.join(programs, "codesign"), `#!/bin/sh\necho ${withoutTools} >&2\nexit 1\n`);
      const { warnings: advice } = await build("macos", path.join(project.folder, "once more"));
      expect(advice.at(-1)).toContain("xcode-select --install");
    } finally {
      platform.mockRestore();
      vi.unstubAllEnvs();
    }
  },
);

it.each(DESKTOP_PLATFORMS)(
  "the readme of a %s game says if it only runs on ARM processors",
  async (platform) => {
    await unpackRuntime(platform);
    const program = {
      windows: "electron.exe",
      macos: "Electron.app/Contents/MacOS/Electron",
      linux: "electron",
    };
    for (const processor of ["x64", "arm64"] as const) {
      await writeFiles(desktopRuntimePath, { [program[platform]]: PROGRAMS[platform][processor] });
      const { firstStart, outputDirectory } = await build(platform, path.join(project.folder, processor));
      const readme = await readFile(path.join(outputDirectory, "README.txt"), "utf8");
      const isTold = processor === "arm64";
      expect(/ARM processor only|Apple chip only/.test(firstStart.join())).toBe(isTold);
      expect(/ARM processor only|Apple chip only/.test(readme)).toBe(isTold);
    }
  },
);

// Files on Windows have no executable permission.
it.skipIf(process.platform === "win32")("makes the programs of a Linux package executable", async () => {
  await unpackRuntime("linux");
  await writeFiles(desktopRuntimePath, {
    "browser.bin": "GLIBC_2.36\0",
    "libraries/libnss3.so": "GLIBC_2.38\0",
    "libraries/licences/a.txt": "terms",
  });
  const { launcherPath, launchInstruction, firstStart } = await build("linux");
  expect(firstStart.at(-1)).toContain("glibc 2.38");
  expect(await readFile(inOutput("README.txt"), "utf8")).toContain("libraries are in libraries/licences.");
  expect(launchInstruction).toBe("Double-click Salt & Iron Dawn, or run './Salt & Iron Dawn' in a terminal.");
  for (const name of [launcherPath, "game.bin", "chrome_crashpad_handler", "chrome-sandbox"]) {
    expect(await isExecutable(name)).toBe(true);
  }
  expect(await isExecutable("icudtl.dat")).toBe(false);

  project.bundle.manifest.gameTitle = `The Knight's Oath and the Long Way Home $(touch x)`;
  const { outputDirectory } = await build("linux", path.join(project.folder, "long"));
  const readme = await readFile(path.join(outputDirectory, "README.txt"), "utf8");
  expect(readme).toContain("'./The Knight'\\''s Oath and the Long Way Home $(touch x)'");
});

it("recognizes a runtime by its files, even if the application itself is chosen", async () => {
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
    "the runtime is for another system",
    "windows",
    () => {},
    "That runtime is a Linux build, but the selected target is Windows. Desktop builds cannot be made from another platform's runtime.",
  ],
  [
    "the game has the name of a file in the package",
    "linux",
    () => {
      project.bundle.manifest.gameTitle = "README.txt";
    },
    /"README\.txt".*Rename the game\.$/,
  ],
  [
    "a symlink leads out of the runtime",
    "linux",
    () => symlink("../../secret", path.join(desktopRuntimePath, "link")),
    'The runtime contains a link at "link" that points outside the package.',
  ],
  [
    "a USB stick doesn't support symlinks",
    "linux",
    async () => {
      await symlink("electron", path.join(desktopRuntimePath, "link"));
      vi.spyOn(promises, "symlink").mockRejectedValueOnce(new Error("EPERM"));
      syncBuiltinESMExports();
    },
    process.platform === "win32"
      ? "turn on Developer Mode"
      : "build into a folder on this computer's own disk",
  ],
  [
    "a symlink has an absolute path",
    "linux",
    () => symlink("/etc/passwd", path.join(desktopRuntimePath, "link")),
    'The runtime contains a link at "link" that points outside the package.',
  ],
])("reports an error and leaves no files if %s", async (_case, platform, harm, message) => {
  await unpackRuntime("linux");
  await harm();
  await expect(build(platform)).rejects.toThrow(message);
  expect(await isGone(project.outputDirectory)).toBe(true);
});

it("rejects a macOS runtime that was unpacked on Windows", async () => {
  await writeFiles(desktopRuntimePath, { ...RUNTIMES.macos, ...MAC_LINKS });
  await expect(build("macos")).rejects.toThrow("on a Mac or on Linux");
});

it("never builds into the runtime that it copies", async () => {
  await unpackRuntime("linux");
  const inside = path.join(desktopRuntimePath, "game");
  await mkdir(inside);
  await expect(build("linux", inside)).rejects.toThrow("outside the desktop runtime's folder");
  expect((await lstat(inside)).isDirectory()).toBe(true);
});

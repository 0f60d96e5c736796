import { execFileSync } from "node:child_process";
import { describe, expect, it } from "vitest";
import type { DesktopPlatform } from "../../bridge/desktop-export-naming";
import {
  type DesktopPackagePlan,
  desktopBundleVersion,
  desktopExecutableStem,
  desktopShellDestination,
  isDesktopExecutablePath,
  pathForTerminal,
  planDesktopPackage,
  slugForPackageName,
} from "./desktop-package-plan";
import { patchInfoPlist } from "./info-plist";

function plan(platform: DesktopPlatform, productName = "Salt & Iron"): DesktopPackagePlan {
  return planDesktopPackage({ platform, productName, projectId: "salt-1", gameVersion: "1.2" });
}

it.each([
  ["Salt: Who Am I?", "Salt Who Am I"],
  [' a/b\\c\t"d" ', "a b c d"],
  [". . .", "Game"],
  ["???", "Game"],
  ["CON", "CON Game"],
  ["Lpt3", "Lpt3 Game"],
  ["Console", "Console"],
  ["My Little Helper", "My Little Helper Game"],
  ["A Helper (GPU)", "A Helper (GPU) Game"],
  ["Helpers", "Helpers"],
  ["Dawn...", "Dawn"],
  ["../../.hack", "hack"],
  ["x".repeat(70), "x".repeat(64)],
  [`${"x".repeat(63)}. y`, "x".repeat(63)],
  [`${"x".repeat(63)}🌙`, "x".repeat(63)],
  ["Über 夜 🌙 'n' $&", "Über 夜 🌙 'n' $&"],
])("converts the title %j to the launcher name %j", (title, stem) => {
  expect(desktopExecutableStem(title)).toBe(stem);
});

it.each([
  ["V2.0-beta.3", "2.0.3"],
  ["1.2.3.4", "1.2.3"],
  ["1.2", "1.2.0"],
  ["007.0", "7.0.0"],
  ["beta", "1.0.0"],
])("converts the version %s to %s", (version, numbers) => {
  expect(desktopBundleVersion(version)).toBe(numbers);
});

it
  .skipIf(process.platform === "win32")
  .each(["Salt & Iron", "Knight's Oath $(touch x)", "'; touch x; '", "`touch x`", "-rf", "Aria!!"])(
  "quotes the title %j for a terminal",
  (title) => {
    const { launcherPath, launchInstruction } = plan("linux", title);
    const command = pathForTerminal(launcherPath);
    expect(launchInstruction).toContain(`run ${command} in a terminal.`);
    const heard = execFileSync("/bin/sh", ["-c", `printf %s ${command}`], { encoding: "utf8" });
    expect(heard).toBe(`./${launcherPath}`);
  },
);

it("returns the paths in each system's package", () => {
  const places = (platform: DesktopPlatform) => {
    const { launcherPath, appDirectory, payloadDirectory, launchInstruction } = plan(platform);
    return [launcherPath, appDirectory, payloadDirectory, launchInstruction];
  };
  expect(places("windows")).toEqual([
    "Salt & Iron.exe",
    "resources/app",
    "resources/app/web",
    "Run Salt & Iron.exe.",
  ]);
  expect(places("linux")).toEqual([
    "Salt & Iron",
    "resources/app",
    "resources/app/web",
    "Double-click Salt & Iron, or run './Salt & Iron' in a terminal.",
  ]);
  const macApp = "Salt & Iron.app/Contents/Resources/app";
  expect(places("macos")).toEqual(["Salt & Iron.app", macApp, `${macApp}/web`, "Open Salt & Iron.app."]);
  expect(slugForPackageName(plan("linux").applicationId)).toBe("salt-1");
  expect(slugForPackageName("org.example.")).toBe("game");
});

it("gives the game's identity to a macOS application and its helpers", () => {
  const { infoPlistPatches, applicationId } = plan("macos");
  expect(infoPlistPatches.map(({ replacements }) => replacements.CFBundleIdentifier)).toEqual(
    ["", ".helper", ".helper.gpu", ".helper.plugin", ".helper.renderer"].map((end) => applicationId + end),
  );
  expect(infoPlistPatches[2]?.path).toBe(
    "Salt & Iron.app/Contents/Frameworks/Salt & Iron Helper (GPU).app/Contents/Info.plist",
  );
});

it("names macOS programs without accents, which can change when the game is copied", () => {
  const named = plan("macos", "Fée");
  const [main, helper] = named.infoPlistPatches;
  expect(main).toMatchObject({
    path: "Fée.app/Contents/Info.plist",
    replacements: { CFBundleExecutable: "Game", CFBundleName: "Game", CFBundleDisplayName: "Fée" },
  });
  expect(helper?.path).toBe("Fée.app/Contents/Frameworks/Game Helper.app/Contents/Info.plist");
  const places = ["MacOS/Electron", "Frameworks/Electron Helper.app/Contents/MacOS/Electron Helper"].map(
    (file) => desktopShellDestination(named, `Electron.app/Contents/${file}`),
  );
  expect(places).toEqual([
    "Fée.app/Contents/MacOS/Game",
    "Fée.app/Contents/Frameworks/Game Helper.app/Contents/MacOS/Game Helper",
  ]);
});

describe("a runtime file", () => {
  it.each<[DesktopPlatform, string, string | undefined]>([
    ["windows", "electron.exe", "Salt & Iron.exe"],
    ["windows", "locales\\de.pak", "locales/de.pak"],
    ["windows", "resources\\default_app.asar", undefined],
    ["windows", "unins000.dat", undefined],
    ["windows", "Uninstall Runtime.exe", undefined],
    ["windows", "tools/unins000.dat", "tools/unins000.dat"],
    ["windows", "../secret", undefined],
    ["linux", "electron", "game.bin"],
    ["linux", "lib/electron", "lib/electron"],
    ["macos", "LICENSE", undefined],
    ["macos", "Electron.app/Contents/MacOS/Electron", "Salt & Iron.app/Contents/MacOS/Salt & Iron"],
    [
      "macos",
      "Electron.app/Contents/Resources/de.lproj/a.txt",
      "Salt & Iron.app/Contents/Resources/de.lproj/a.txt",
    ],
    ["macos", "Electron.app/Contents/Resources/default_app.asar", undefined],
    ["macos", "Electron.app/Contents/Resources", undefined],
    [
      "macos",
      "Electron.app/Contents/Frameworks/Electron Helper (GPU).app/Contents/MacOS/Electron Helper (GPU)",
      "Salt & Iron.app/Contents/Frameworks/Salt & Iron Helper (GPU).app/Contents/MacOS/Salt & Iron Helper (GPU)",
    ],
    [
      "macos",
      "Electron.app/Contents/Frameworks/Electron Framework.framework/Electron Framework",
      "Salt & Iron.app/Contents/Frameworks/Electron Framework.framework/Electron Framework",
    ],
  ])("on %s, %s is copied to %s", (platform, runtimePath, destination) => {
    expect(desktopShellDestination(plan(platform), runtimePath)).toBe(destination);
  });

  it.each(["README.txt", "build-manifest.json", "resources", "game.bin", "Locales", "icudtl.dat"])(
    "can't have the same name as the game: %s",
    (title) => {
      const named = plan("linux", title);
      const copyAll = () =>
        ["electron", "icudtl.dat", "locales/de.pak"].map((file) => desktopShellDestination(named, file));
      expect(copyAll).toThrow(new RegExp(`"${title}".*Rename the game\\.$`));
    },
  );

  it("can have the same name as the game if it is the launcher", () => {
    expect(desktopShellDestination(plan("windows", "electron"), "electron.exe")).toBe("electron.exe");
  });
});

it("recognizes files that must be executable", () => {
  const files = [
    "Salt & Iron",
    "Salt & Iron.exe",
    "chrome-sandbox",
    "game.bin",
    "a/MacOS/x",
    "a/Helpers/y",
    "a/MacOS/z/w",
  ];
  const executable = (platform: DesktopPlatform) =>
    files.filter((file) => isDesktopExecutablePath(plan(platform), file));
  expect(executable("windows")).toEqual(["Salt & Iron.exe"]);
  expect(executable("linux")).toEqual(["Salt & Iron", "chrome-sandbox", "game.bin"]);
  expect(executable("macos")).toEqual(["a/MacOS/x", "a/Helpers/y"]);
});

it("changes only the first value of a key in a property list", () => {
  const list = (name: string) =>
    `<key>CFBundleName</key>\n\t<string>${name}</string><key>Other</key><string>a</string><key>CFBundleName</key><string>b</string>`;
  expect(patchInfoPlist(list("Electron"), { CFBundleName: "Salt & $& <1>", Missing: "x" })).toBe(
    list("Salt &amp; $&amp; &lt;1&gt;"),
  );
});

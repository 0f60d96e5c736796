import { expect, it } from "vitest";
import {
  DESKTOP_APPLICATION_ID_PREFIX,
  desktopApplicationId,
  escapeXmlText,
  isUninstallerName,
  normalizeShellPath,
  WINDOWS_RESERVED_STEMS,
} from "./desktop-export-naming";

it.each([
  ["project-AbC_12", "project-abc-12"],
  ["2048-quest", "g2048-quest"],
  ["..--.", "game"],
  [`${"a".repeat(63)}.b`, "a".repeat(63)],
  ["7".repeat(70), `g${"7".repeat(64)}`],
])("creates the application id for %s", (projectId, slug) => {
  expect(desktopApplicationId(projectId)).toBe(DESKTOP_APPLICATION_ID_PREFIX + slug);
});

it.each([
  ["a\\b/./c", ["a", "b", "c"]],
  ["/a//b/", ["a", "b"]],
  ["a/.../b", ["a", "...", "b"]],
  ["a/../b", undefined],
  ["a\\..\\b", undefined],
  ["", undefined],
  ["./", undefined],
])("splits the runtime path %j", (path, parts) => {
  expect(normalizeShellPath(path)).toEqual(parts);
});

it("recognizes uninstallers and reserved names, and escapes XML", () => {
  const names = ["Uninstall Game.exe", "unins000.exe", "UNINS.DAT", "unins12.dat"];
  expect(names.filter(isUninstallerName)).toEqual(names);
  expect(["myuninstall.exe", "unins1.msi", "uninstall.exe.bak"].filter(isUninstallerName)).toEqual([]);
  expect(WINDOWS_RESERVED_STEMS.size).toBe(22);
  expect(["con", "com1", "console", "com0"].map((stem) => WINDOWS_RESERVED_STEMS.has(stem))).toEqual([
    true,
    true,
    false,
    false,
  ]);
  expect(escapeXmlText("Salt & Iron <2> &amp;")).toBe("Salt &amp; Iron &lt;2&gt; &amp;amp;");
});

export const DESKTOP_PLATFORMS = ["windows", "macos", "linux"] as const;
export type DesktopPlatform = (typeof DESKTOP_PLATFORMS)[number];

export const DESKTOP_PLATFORM_LABELS: Readonly<Record<DesktopPlatform, string>> = {
  windows: "Windows",
  macos: "macOS",
  linux: "Linux",
};

/**
 * A macOS runtime has one helper application for each suffix. Its name is the launcher's name, " Helper" and the
 * suffix.
 */
export const MAC_HELPER_SUFFIXES = ["", " (GPU)", " (Plugin)", " (Renderer)"] as const;

const DEVICE_DIGITS = ["1", "2", "3", "4", "5", "6", "7", "8", "9"];

/** File names, in lower case and without extension, that Windows reserves for devices. */
export const WINDOWS_RESERVED_STEMS: ReadonlySet<string> = new Set([
  "con",
  "prn",
  "aux",
  "nul",
  ...DEVICE_DIGITS.map((digit) => `com${digit}`),
  ...DEVICE_DIGITS.map((digit) => `lpt${digit}`),
]);

/** The prefix of an exported game's application id, in reverse-domain notation. */
export const DESKTOP_APPLICATION_ID_PREFIX = "org.halvane.game.";

const MAXIMUM_SLUG_LENGTH = 64;

export function desktopApplicationId(projectId: string): string {
  const text = projectId
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, "-")
    .replace(/^-|-$/g, "")
    .slice(0, MAXIMUM_SLUG_LENGTH)
    .replace(/-$/, "");
  const slug = text === "" ? "game" : /^[0-9]/.test(text) ? `g${text}` : text;
  return DESKTOP_APPLICATION_ID_PREFIX + slug;
}

/** Splits a path in a runtime folder. Returns undefined if the path is empty or contains "..". */
export function normalizeShellPath(path: string): string[] | undefined {
  const parts = path
    .replaceAll("\\", "/")
    .split("/")
    .filter((part) => part !== "" && part !== ".");
  return parts.length === 0 || parts.includes("..") ? undefined : parts;
}

export function isUninstallerName(fileName: string): boolean {
  return /^(?:uninstall.*\.exe|unins[0-9]*\.(?:exe|dat))$/is.test(fileName);
}

export function escapeXmlText(value: string): string {
  return value.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;");
}

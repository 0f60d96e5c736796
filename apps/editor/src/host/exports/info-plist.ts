import { escapeXmlText } from "../../bridge/desktop-export-naming";

/** Replaces the text values of some keys in a macOS property list. Missing keys are ignored. */
export function patchInfoPlist(text: string, replacements: Readonly<Record<string, string>>): string {
  let patched = text;
  for (const [key, value] of Object.entries(replacements)) {
    const name = key.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");
    const entry = new RegExp(`(<key>${name}</key>\\s*<string>)[^]*?(?=</string>)`);
    patched = patched.replace(entry, (_found, start) => start + escapeXmlText(value));
  }
  return patched;
}

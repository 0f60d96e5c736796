/*
 * Checks the links between the repository's Markdown files, one test per file. Targets and
 * headings are both read after fenced code is cut out, so a `# comment` in a shell sample never
 * counts as a heading.
 */
import { existsSync } from "node:fs";
import { dirname, join } from "node:path";
import { expect, it } from "vitest";
import { ROOT_FOLDER } from "./root-folder";

const DOCUMENTS: Record<string, string> = import.meta.glob(
  ["/**/*.md", "!**/node_modules/**", "!**/dist/**"],
  { query: "?raw", import: "default", eager: true },
);

const withoutCode = (text: string) => text.replace(/^```.*?^```/gms, "");

/** Converts a heading to its anchor, like GitHub and editors. */
const anchorOf = (heading: string) =>
  heading
    .trim()
    .toLowerCase()
    .replace(/[^\p{L}\p{N}\s_-]/gu, "")
    .replace(/\s/g, "-");

function isBroken(from: string, target: string): boolean {
  // `#setup` splits into an empty path and `setup`, which means a heading in the same document.
  // Without a `#`, `anchor` is undefined and the file only has to exist.
  const [path = "", anchor] = decodeURI(target).split("#");
  const file = path === "" ? from : join(dirname(from), path);
  if (!existsSync(join(ROOT_FOLDER, file))) return true;
  const headings = withoutCode(DOCUMENTS[file] ?? "").matchAll(/^#+ (.+)$/gm);
  return anchor !== undefined && ![...headings].some(([, heading]) => anchorOf(heading!) === anchor);
}

it.each(Object.keys(DOCUMENTS))("%s has no broken link", (file) => {
  const links = [...withoutCode(DOCUMENTS[file]!).matchAll(/\]\(([^)\s]+)\)/g)].map(([, target]) => target!);
  // Targets with a scheme, such as `https:`, are skipped.
  expect(links.filter((target) => !/^[a-z]+:/.test(target) && isBroken(file, target))).toEqual([]);
});

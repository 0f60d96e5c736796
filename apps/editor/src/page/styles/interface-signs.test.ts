import { readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { create } from "fontkitten";
import { expect, it } from "vitest";

const PAGE = join(import.meta.dirname, "..");
const FONT_SHEETS = [
  fileURLToPath(import.meta.resolve("@fontsource-variable/inter/index.css")),
  join(PAGE, "styles/fonts.css"),
];

interface Face {
  family: string;
  covers: (character: number) => boolean;
}

it("draws every character in the page's sources with a font that is shipped", () => {
  const families = /--font:([^;]+);/.exec(readFileSync(join(PAGE, "styles/tokens.css"), "utf8"))![1]!;
  const faces = FONT_SHEETS.flatMap(readFaces).filter((face) => families.includes(face.family));
  const missing = [...signsOfPage()].filter(
    ([sign]) => !faces.some(({ covers }) => covers(sign.codePointAt(0)!)),
  );
  expect(missing).toEqual([]);
});

/** Each non-ASCII character in the page's sources, with a file that contains it. */
function signsOfPage(): Map<string, string> {
  const signs = new Map<string, string>();
  for (const file of readdirSync(PAGE, { recursive: true, encoding: "utf8" })) {
    if (!/\.(tsx?|css|html)$/.test(file) || file.includes(".test.")) continue;
    // Iterating a string gives whole code points, so a surrogate pair stays one sign. A sign found
    // again overwrites its entry, so the last file read is reported.
    for (const sign of readFileSync(join(PAGE, file), "utf8")) if (sign > "\u007f") signs.set(sign, file);
  }
  return signs;
}

function readFaces(sheet: string): Face[] {
  return [...readFileSync(sheet, "utf8").matchAll(/@font-face \{([^}]+)\}/g)].map(([, rule]) => {
    const property = (pattern: RegExp) => pattern.exec(rule!)![1]!;
    // `U+0000-00FF, U+0131` becomes [0, 255] and [305, 305]: a single code point is its own end.
    const ranges = property(/unicode-range: ([^;]+);/)
      .split(",")
      .map((range) => range.trim().slice(2).split("-"))
      .map(([first, last = first]) => [Number.parseInt(first!, 16), Number.parseInt(last!, 16)] as const);
    const address = property(/url\(["']?([^"')]+)/);
    const file = address.startsWith(".") ? join(dirname(sheet), address) : import.meta.resolve(address);
    const font = create(readFileSync(file.startsWith("file:") ? fileURLToPath(file) : file));
    if (font.isCollection) throw new Error(`${address} holds several fonts.`);
    return {
      family: property(/font-family: ["']([^"']+)/),
      // Both tests are needed: a browser ignores a face outside its `unicode-range`, even if the
      // font has the glyph.
      covers: (character) =>
        ranges.some(([first, last]) => character >= first && character <= last) &&
        font.hasGlyphForCodePoint(character),
    };
  });
}

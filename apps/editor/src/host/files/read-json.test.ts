import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { readJson } from "./read-json";
import { explainSystemError } from "./system-error";

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-read-"));
});
afterEach(() => rm(folder, { recursive: true }));

async function read(content: string | Buffer): Promise<unknown> {
  const filePath = path.join(folder, "items.json");
  await writeFile(filePath, content);
  return readJson(filePath).catch((failure) => (explainSystemError(failure) as Error).message);
}

function textWith(count: number): string {
  const items = Array(count).fill({ id: "bread", text: "—".repeat(300) });
  const entries = [
    { id: "café", price: -1.5, tags: [], text: 'a\n"b"' },
    ...items,
    { id: "end", note: null },
  ];
  return `${JSON.stringify({ schemaVersion: 1, entries }, null, 2)}\n`;
}
const SHORT = textWith(1);
/** Files larger than 4 MB are read by a different parser. */
const LONG = textWith(5000);

it.each([
  ["an extra comma in a record", (text: string) => text.replace("1.5,", "1.5,,"), "damaged on line 6"],
  ["an extra comma at the end", (text: string) => text.replace(/null/, "null,"), /damaged on line \d+\.$/],
  ["a curly quotation mark", (text: string) => text.replace('"id"', "“id”"), "damaged on line 5"],
  ["a line break in a string", (text: string) => text.replace("café", "ca\nfé"), "damaged on line 5"],
  ["an unknown escape in a string", (text: string) => text.replace("café", "C:\\café"), "damaged on line 5"],
  ["a record without its end", (text: string) => text.slice(0, text.indexOf("-1.5")), "damaged on line 6"],
  ["a missing comma", (text: string) => text.replace("1,", "1"), "needs a comma at the end of line 2"],
  ["no content", () => "\n", "Could not read items.json. It is empty."],
  ["Latin-1 characters", (text: string) => Buffer.from(text, "latin1"), "It isn't saved as UTF-8."],
  [
    "UTF-16 characters",
    (text: string) => Buffer.from(`\ufeff${text}`, "utf16le"),
    "It isn't saved as UTF-8.",
  ],
])("explains what is wrong with a file with %s", async (_name, damage, told) => {
  for (const text of [SHORT, LONG, `\ufeff${SHORT}`]) {
    expect(await read(text)).toEqual(JSON.parse(text.replace("\ufeff", "")));
    expect(await read(damage(text))).toMatch(told);
  }
});

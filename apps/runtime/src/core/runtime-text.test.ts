import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { isDeepStrictEqual } from "node:util";
import { ENGINE_MESSAGES, type EngineMessage } from "@halvane/shared/text/engine-messages";
import { expect, it } from "vitest";

const SOURCES = join(import.meta.dirname, "..");
/** Matches a call of `t` with its key and its English text. */
const SHOWN_TEXT = /\bt\(\s*"([^"]+)",\s*("(?:[^"\\]|\\.)*"|'[^']*')/g;

function shownTexts(path: string) {
  const file = `apps/runtime/src/${path.replaceAll("\\", "/").replace(/\.ts$/, "")}`;
  return [...readFileSync(join(SOURCES, path), "utf8").matchAll(SHOWN_TEXT)].map(([, key, text]) => ({
    key,
    source: text!.startsWith("'") ? text!.slice(1, -1) : JSON.parse(text!),
    file,
  }));
}

it("lists every text of the game for translation, with its module", () => {
  const shown = readdirSync(SOURCES, { recursive: true, encoding: "utf8" })
    .filter((path) => path.endsWith(".ts") && !path.endsWith(".test.ts"))
    .flatMap(shownTexts);
  const offered = ENGINE_MESSAGES.filter(({ key }) => key !== "menu.pause.items");
  const isShown = (text: EngineMessage) => shown.some((other) => isDeepStrictEqual(other, text));
  expect(offered.filter((text) => !isShown(text))).toEqual([]);
  expect(shown.filter(({ key }) => !offered.some((text) => text.key === key))).toEqual([]);
});

/*
 * Checks placeholder filling, the fallback between locales, the order of the engine messages, and
 * the collecting and reviewing of game text. The game text cases run on the small fixture project,
 * and some replace part of it or add a hand-made catalogue to reach nested commands, blank texts
 * and stale keys.
 */
import { describe, expect, it } from "vitest";
import { createSmallProject } from "../fixtures/small-project";
import type { EventCommand } from "../model/commands";
import { ENGINE_MESSAGES } from "./engine-messages";
import { collectGameText, freeTextKey, reviewGameText } from "./game-text";
import { baseLanguage, createTranslate, formatMessage, resolveMessage } from "./translation";

describe("placeholders", () => {
  // The rows pin down what is left alone: names without an own value, and braces around anything
  // but letters, digits and underscores. An inserted value isn't scanned again, so "{other}"
  // survives as a name, and "$&" stays literal because the replacement is a function.
  it.each([
    ["{name} has fallen.", { name: "Ana" }, "Ana has fallen."],
    ["{name} has fallen.", undefined, "{name} has fallen."],
    ["{name} {other}", { name: "{other}", other: 2.5 }, "{other} 2.5"],
    ["{{name}} {a-b} {} { name }", { name: "Ana" }, "{Ana} {a-b} {} { name }"],
    ["{constructor} {gone}!", { gone: "" }, "{constructor} !"],
    ["{name}", { name: "$& $1" }, "$& $1"],
    // Without isolation, the 2 appears before the name.
    ["{name} × {amount}", { name: "חרב", amount: 2 }, "\u2068חרב\u2069 × 2"],
  ])("fills %j", (template, values, text) => {
    expect(formatMessage(template, values)).toBe(text);
  });
});

describe("translation", () => {
  it("falls back from the locale to its base language, then to the source text", () => {
    // Each key tests one step: "a" is in both catalogues, "b" only in the base language, and "c"
    // in neither.
    const catalogues = { "pt-BR": { a: "a-br", empty: "" }, pt: { a: "a-pt", b: "b-pt", empty: "x" } };
    const text = (locale: string, key: string) => resolveMessage(catalogues, locale, key, "source");
    expect([text("pt-BR", "a"), text("pt-BR", "b"), text("pt-BR", "c")]).toEqual(["a-br", "b-pt", "source"]);
    // The fallback passes over undefined only, so the empty string wins over "x" from "pt".
    expect(text("pt-BR", "empty")).toBe("");
    // "pt_BR" has no hyphen, so its base language is "pt_BR" again and "pt" is never tried. The
    // other two would find inherited object members if the lookup didn't ask for own properties.
    expect([text("pt_BR", "a"), text("constructor", "a"), text("pt", "toString")]).toEqual(
      Array(3).fill("source"),
    );
    // The script part goes too: the fallback jumps from "zh-Hant-TW" to "zh" without trying
    // "zh-Hant".
    expect(baseLanguage("zh-Hant-TW")).toBe("zh");
    expect(createTranslate({}, "en")("k", "Hi {n}", { n: 1 })).toBe("Hi 1");
  });
});

describe("engine messages", () => {
  it("lists every message once, in key order", () => {
    const keys = ENGINE_MESSAGES.map((message) => message.key);
    // The set removes repeats and sort orders by code unit, so a duplicate and a misplaced key
    // both fail. Capitals sort before small letters.
    expect(keys).toEqual([...new Set(keys)].sort());
  });
});

describe("game text", () => {
  it("collects each text once, at its first place", () => {
    const entries = collectGameText(createSmallProject());
    // Returns every match, so comparing with a list of one also proves that the text wasn't
    // collected twice.
    const at = (source: string) => entries.filter((entry) => entry.source === source);
    expect(entries[0]).toEqual({
      key: "project.manifest.gameTitle",
      source: "Willow and the Slime",
      context: "Project / title",
      kind: "name",
    });
    expect(at("Elder")).toEqual([
      {
        key: "text:Elder",
        source: "Elder",
        context: "Willow Village / Elder / page 1 / speaker",
        kind: "name",
      },
    ]);
    expect(at("Not now")[0]).toMatchObject({
      context: "Willow Village / Elder / page 1 / choice",
      kind: "choice",
    });
    // No page number here, unlike the Elder's texts, since a number is added only for events with
    // several pages.
    expect(at("Willow Goods")[0]!.context).toBe("Willow Village / Shopkeeper / shop");
    expect(at("The Swift")).toEqual([]);
    expect(new Set(entries.map((entry) => entry.key)).size).toBe(entries.length);
  });

  it("finds text in loops and branches", () => {
    const project = createSmallProject();
    // The blank speaker is dropped, which leaves one entry for each line.
    const line = (text: string): EventCommand => ({ type: "showText", speaker: " ", text });
    project.commonEvents[0]!.commands = [
      {
        type: "loop",
        maximumIterations: 1,
        commands: [
          {
            type: "conditional",
            condition: { type: "switch", switchId: "switch-asked", value: true },
            thenCommands: [line("deep then")],
            elseCommands: [
              line("deep else"),
              { type: "scrollingText", lines: ["deep scroll", " "], speed: 1 },
            ],
          },
        ],
      },
    ];
    const deep = collectGameText(project).filter((entry) => entry.context.startsWith("Common events / Rest"));
    // The order shows that the then branch is walked before the else branch. The blank scrolling
    // line is missing because push skips it.
    expect(deep.map((entry) => entry.source)).toEqual(["deep then", "deep else", "deep scroll"]);
  });

  it("counts how much of a language is translated", () => {
    const project = createSmallProject();
    // Taken from the project itself, so the test still holds when the fixture gains texts.
    const total = collectGameText(project).length;
    // One key for each outcome: a real translation, a blank one that is neither translated nor
    // stale, and one whose text isn't in the project.
    const table = {
      "item.item-potion.name": "Fiole",
      "item.item-sword.name": " ",
      [freeTextKey("Gone line")]: "Partie",
    };
    expect(reviewGameText(project, { fr: table }, "fr")).toEqual({
      locale: "fr",
      translated: 1,
      total,
      stale: ["text:Gone line"],
    });
    expect(reviewGameText(project, {}, "de")).toEqual({ locale: "de", translated: 0, total, stale: [] });
  });
});

import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { useWantedCommand } from "../../events/commands/wanted-command";
import { ASSET_ENTRIES, TOOL_ENTRIES } from "../../project-tree/entries";
import { useEditorStore } from "../../store/editor-store";
import { lastEditedEvent, shownPage } from "../../view-state/edited-events";
import { findCommands, paletteCommands } from "./commands";
import { PALETTE_SYNONYMS } from "./palette-synonyms";

const commands = paletteCommands(createProjectBundle(DEFAULT_PROJECT_OPTIONS));

it("finds the right tool for a beginner's words", () => {
  const first = (search: string) => findCommands(commands, search)[0]?.label;
  for (const search of ["start", "start position", "party mode", "gameplay"])
    expect(first(search)).toBe("Project Settings");
  for (const search of ["player", "friend"]) expect(first(search)).toBe("Actors & party");
  for (const search of ["enemy", "monsters"]) expect(first(search)).toBe("Enemies");
  expect(first("windows")).toBe("Build Game");
  expect(first("plugin manager")).toBe("Plugins");
  for (const search of ["battle background", "map width", "map name", "rename"])
    expect(first(search)).toBe("Map Properties");
  for (const search of ["resize map", "random encounters"]) expect(first(search)).toBe("Layers & settings");
  for (const search of ["keyboard shortcuts", "text size", "zoom"])
    expect(first(search)).toBe("Keyboard Shortcuts");
  for (const search of ["picture", "import", "png", "portrait"]) expect(first(search)).toBe("Asset Manager");
  for (const { label } of [...ASSET_ENTRIES, ...TOOL_ENTRIES])
    expect(first(label), `"${label}" in the project panel`).toBeDefined();
  const labels = commands.map(({ label }) => label.toLowerCase());
  expect(
    PALETTE_SYNONYMS.flatMap(([, meant]) => meant.split(", ")).filter((name) => !labels.includes(name)),
  ).toEqual([]);
});

it("ranks exact names before names that contain the word", () => {
  const named = ["Soup cooked", "Cook's house", "Cook"].map((label) => ({
    ...commands[0]!,
    label,
    detail: "",
  }));
  expect(findCommands(named, "cook").map(({ label }) => label)).toEqual([
    "Cook",
    "Cook's house",
    "Soup cooked",
  ]);
});

it("finds events and records by words in their texts, after all matching names", () => {
  const commands = paletteCommands(createSampleProjectBundle());
  const found = (search: string) => findCommands(commands, search).map(({ label }) => label);
  expect(found("there's a wasps' nest")).toEqual(["Opening Cutscene"]);
  expect(found("aya packed it")).toEqual(["First-aid Kit"]);
  expect(found("follows the wounded into")).toEqual(["The Broken Grave Seal"]);
  const [home, ...others] = found("tobble's home");
  expect([home, others.length > 0]).toEqual(["Tobble’s Home", true]);
});

it("finds texts that mention a place before the events in that place", () => {
  const commands = paletteCommands(createSampleProjectBundle());
  const details = findCommands(commands, "red spring").map(({ detail }) => detail);
  const lastText = details.findLastIndex((detail) => /Event · .* · .*Red Spring/.test(detail));
  expect(details).toContainEqual(expect.stringContaining("Isko of Red Spring stood one night"));
  expect(details.indexOf("Event · Red Spring Commune")).toBeGreaterThan(lastText);
});

it("opens the page and command that contain the words, across line breaks, in comments and in common events", () => {
  const bundle = createSmallProject();
  const [map] = bundle.maps;
  const says = (text: string): EventCommand => ({ type: "showText", speaker: "", text });
  const choice = { text: "Why?", commands: [says("Because the bell\nis cracked.")] };
  const asks: EventCommand = { type: "showChoices", prompt: "Ask him", choices: [choice] };
  const [event] = map!.events;
  const page = event!.pages[0]!;
  event!.pages = [page, { ...page, id: "later", commands: [says("Hello."), asks] }];
  const note: EventCommand = { type: "comment", text: "TODO: thunder" };
  bundle.commonEvents[0]!.commands = [says("Rain, at last!"), says("かぎは井戸の中だ。"), note];
  useEditorStore.getState().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const open = (search: string) => {
    findCommands(paletteCommands(bundle), search)[0]!.run();
    return useWantedCommand.getState().command;
  };
  expect(open("the bell  is cracked")).toBe(choice.commands[0]);
  expect([lastEditedEvent(map!.id), shownPage(map!.id, event!.id)]).toEqual([event!.id, 1]);
  expect(open("rain, at")).toBe(bundle.commonEvents[0]!.commands[0]);
  expect(useEditorStore.getState().activeTabId).toBe("common-events");
  expect(open("todo")).toBe(note);
  for (const search of ["かぎ", "井"]) expect(open(search)).toBe(bundle.commonEvents[0]!.commands[1]);
});

it("finds half-remembered sentences after literal ones, and shows them", () => {
  const bundle = createSmallProject();
  const [event] = bundle.commonEvents;
  const says = (text: string): EventCommand => ({ type: "showText", speaker: "", text });
  event!.commands = [
    says("They say that nobody who lives in the mill has ever\nheard the bell ring at night."),
  ];
  bundle.commonEvents.push({ ...event!, id: "common-last", commands: [says("A bell heard at noon.")] });
  const found = (search: string) => findCommands(paletteCommands(bundle), search).map(({ detail }) => detail);
  expect(found("bell heard")).toEqual([
    "Common event · A bell heard at noon.",
    "Common event · …mill has ever heard the bell ring at night.",
  ]);
  expect(found("bell near")).toEqual([]);
});

it("shows the ids of records with the same name", () => {
  const bundle = createSmallProject();
  const [poison] = bundle.database.statusEffects;
  bundle.database.statusEffects.push({ ...poison!, id: "status-venom" });
  const found = findCommands(paletteCommands(bundle), poison!.name).slice(0, 2);
  expect(found.map(({ detail }) => detail)).toEqual([
    `Status Effects · ${poison!.id}`,
    "Status Effects · status-venom",
  ]);
});

it("finds every sentence of an event with the word, after the first ones of other events", () => {
  const bundle = createSmallProject();
  const [event] = bundle.maps[0]!.events;
  const says = (text: string): EventCommand => ({ type: "showText", speaker: "", text });
  const page = event!.pages[0]!;
  const talk = [says("I lost my umbrella."), says("It rains."), says("An umbrella has a soul.")];
  event!.pages = [
    { ...page, commands: talk },
    { ...page, id: "later", name: "Page 2", commands: [says("My umbrella is back!")] },
  ];
  bundle.commonEvents[0]!.commands = [says("Umbrellas are forbidden.")];
  const found = findCommands(paletteCommands(bundle), "umbrella");
  expect(found.map(({ detail }) => detail.split(" · ").at(-1))).toEqual([
    "I lost my umbrella.",
    "Umbrellas are forbidden.",
    "An umbrella has a soul.",
    "My umbrella is back!",
  ]);
  useEditorStore.getState().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  expect(found.at(-1)!.detail).toContain("Page 2 · ");
  found.at(-1)!.run();
  expect(shownPage(bundle.maps[0]!.id, event!.id)).toBe(1);
});

it("finds texts with the accents of the search before those with others", () => {
  const bundle = createSmallProject();
  const [event] = bundle.commonEvents;
  const says = (text: string): EventCommand => ({ type: "showText", speaker: "", text });
  event!.commands = [says("Abbot Wülfing is ill."), says("Abbot Wulfing has died.")];
  bundle.commonEvents.push({ ...event!, id: "common-last", commands: [says("Who was Abbot Wülfing?")] });
  const first = (search: string) => findCommands(paletteCommands(bundle), search)[0]!.detail;
  expect(first("Wulfing")).toContain("Wulfing");
  expect(first("wülfing")).toContain("Wülfing");
});

it("finds the sentences of an event whose name has the word, too, with their speakers", () => {
  const bundle = createSmallProject();
  const [event] = bundle.maps[0]!.events;
  const says = (speaker: string, text: string): EventCommand => ({ type: "showText", speaker, text });
  event!.name = "Master Simon";
  event!.pages[0]!.commands = [says("Master Simon", "Come in."), says("Ines", "Simon, the tea!")];
  bundle.commonEvents[0]!.commands = [says("", "Ask Simon.")];
  const found = findCommands(paletteCommands(bundle), "simon").map(({ detail }) => detail);
  expect(found).toEqual([
    expect.not.stringContaining("Come in."),
    "Common event · Ask Simon.",
    expect.stringMatching(/ · Master Simon: Come in\.$/),
    expect.stringMatching(/ · Ines: Simon, the tea!$/),
  ]);
});

/*
 * Checks the texts that players read in a new project, the sample game and the starter project
 * with each genre pack installed. The bundles are built once when the module loads, and both
 * parameterized tests share them, so a test must not change them. Each test collects the offending
 * texts or items and expects an empty list, so a failure prints exactly what is wrong.
 */
import { expect, it } from "vitest";
import type { ProjectBundle } from "../model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "../model/project-options";
import { STAT_KEYS } from "../model/stats";
import { createProjectBundle } from "./new-project/new-project";
import { installGenrePack } from "./packs/install-pack";
import { PACKS } from "./packs/registry";
import { createSampleProjectBundle } from "./sample-game/sample-game";

const starter = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template: "themed-starter-assets" });
const sample = createSampleProjectBundle();
const worlds: [name: string, bundle: ProjectBundle][] = [
  ["a new project", starter],
  ["the sample game", sample],
  ...PACKS.map((pack): [string, ProjectBundle] => [pack.name, installGenrePack(starter, pack).bundle]),
];

/** Terms of the editor and its art, which players don't know. */
const EDITOR_WORDS = /\b(animat\w+|artwork|hitbox|pixels?|sprites?|starter|template|edited|binding)\b/i;

/**
 * Gathers database descriptions, quest objectives and the showText commands of map events. Only
 * the top level of each page's commands is searched, not lists nested in other commands.
 */
function textsOf({ database, maps }: ProjectBundle): string[] {
  const { actors, enemies, skills, items, statusEffects, quests } = database;
  const commands = maps
    .flatMap(({ events }) => events)
    .flatMap(({ pages }) => pages.flatMap((page) => page.commands));
  return [
    ...[actors, enemies, skills, items, statusEffects, quests].flatMap((list) =>
      list.map(({ description }) => description),
    ),
    ...quests.flatMap(({ objectives }) => objectives.map(({ description }) => description)),
    ...commands.flatMap((command) => (command.type === "showText" ? command.text : [])),
  ];
}

it.each(worlds)("texts for players of %s don't mention the editor or missing characters", (_, bundle) => {
  const present = new Set(bundle.database.actors.map(({ name }) => name));
  // Names from the sample game that this bundle lacks. For the sample game itself the list is
  // empty, so only the editor words count there.
  const absent = sample.database.actors.map(({ name }) => name).filter((name) => !present.has(name));
  const isWrong = (text: string) => EDITOR_WORDS.test(text) || absent.some((name) => text.includes(name));
  expect(textsOf(bundle).filter(isWrong)).toEqual([]);
});

it.each(worlds)("equipment of %s states its modifiers", (_, bundle) => {
  const silent = bundle.database.items.filter(({ description, statModifiers }) =>
    STAT_KEYS.some((key) => {
      const change = statModifiers[key] ?? 0;
      // Critical stats are fractions shown as percentages, so 0.05 must appear as "5%". Rounding
      // removes floating-point remainders. A gain needs a plus sign, while a loss such as -2
      // already carries its minus.
      const amount = key.startsWith("critical") ? `${Math.round(change * 100)}%` : String(change);
      return change !== 0 && !description.includes(change > 0 ? `+${amount}` : amount);
    }),
  );
  expect(silent).toEqual([]);
});

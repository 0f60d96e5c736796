import { expect, it } from "vitest";
import { commandLabels } from "./command-labels";
import { bestMatch, COMMAND_COUNT, filterCommands, groupCommands } from "./command-picker";
import { COMMAND_WORDS } from "./command-words";

const found = (search: string) => filterCommands(search).map(([type]) => type);

it("finds commands by label, category and stored name", () => {
  expect(COMMAND_COUNT).toBe(82);
  expect(found("  ")).toHaveLength(82);
  expect(found(" Weather ")).toEqual(["setWeather"]);
  expect(found("bgm")).toEqual(["playBgm", "fadeBgm", "stopBgm", "saveBgm", "resumeBgm"]);
  expect(found("actor")).toHaveLength(14);
  expect(found("nothing like this")).toEqual([]);
});

it("means only commands that there are by what else people look for", () => {
  const meant = COMMAND_WORDS.flatMap(([, commands]) => commands.split(", "));
  expect(meant.filter((type) => !Object.hasOwn(commandLabels, type))).toEqual([]);
});

it("lists categories by name, and the current command even when it was not searched for", () => {
  const groups = groupCommands(filterCommands("fade"), "wait");
  expect(groups.map(({ name, commands }) => [name, ...commands.map(([, label]) => label)])).toEqual([
    ["Audio", "Fade Out Music", "Fade Out Ambience"],
    ["Flow", "Wait"],
    ["Screen", "Fade Out", "Fade In"],
  ]);
});

it.each([
  ["set", "setSwitch"],
  ["wait", "wait"],
  ["switch", "setSwitch"],
  ["once", "setSwitch"],
  ["shop", "openShop"],
  ["text", "showText"],
  ["actor", "addActor"],
  ["bgm", "playBgm"],
  ["door", "transferPlayer"],
  ["fight", "startBattle"],
  ["talk", "showText"],
  ["if", "conditional"],
  ["question", "showChoices"],
  ["heal", "fullRecover"],
  ["keys", "giveItem"],
  ["money", "changeGold"],
  ["follow", "addActor"],
  ["credits", "scrollingText"],
  ["night", "tintScreen"],
  ["nothing like this", undefined],
])("takes %s for %s", (search, type) => {
  expect(bestMatch(search)).toBe(type);
});

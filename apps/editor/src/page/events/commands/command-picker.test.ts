import { expect, it } from "vitest";
import { commandLabels } from "./command-labels";
import { bestMatch, COMMAND_COUNT, filterCommands, groupCommands, rankCommands } from "./command-picker";
import { COMMAND_SYNONYMS } from "./command-synonyms";

const found = (search: string) => filterCommands(search).map(([type]) => type);

it("finds commands by label, category and type", () => {
  expect(COMMAND_COUNT).toBe(82);
  expect(found("  ")).toHaveLength(82);
  expect(found(" Weather ")).toEqual(["setWeather"]);
  expect(found("bgm")).toEqual(["playBgm", "fadeBgm", "stopBgm", "saveBgm", "resumeBgm"]);
  expect(found("actor")).toHaveLength(14);
  expect(found("nothing like this")).toEqual([]);
});

it("only has synonyms for existing commands", () => {
  const meant = COMMAND_SYNONYMS.flatMap(([, commands]) => commands.split(", "));
  expect(meant.filter((type) => !Object.hasOwn(commandLabels, type))).toEqual([]);
});

it("groups commands by category, with the current command even if it doesn't match", () => {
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
  ["break", "breakLoop"],
  ["remove", "removeItem"],
  ["night", "tintScreen"],
  ["turn", "setEventLocation"],
  ["look", "setEventLocation"],
  ["turn off", "setSwitch"],
  ["nothing like this", undefined],
])("searching for %s suggests %s", (search, type) => {
  expect(bestMatch(search)).toBe(type);
});

it.each([
  ["showText", "show message, dialogue box, npc says, read sign, text box, speech bubble"],
  ["showChoices", "yes no, yes/no, ask question, dialogue options, player choice"],
  ["conditional", "if else, check item, has key, check switch, check gold"],
  ["setSwitch", "switches, turn on, toggle switch, set flag, locked, clue, reset"],
  ["setSelfSwitch", "local switch, chest opened, open once"],
  ["setVariable", "add points, count kills, random number, increase counter, roll dice"],
  ["giveItem", "items, add item, get key, give potion, open chest, item reward, pick up item"],
  ["removeItem", "take item, remove key, consume item"],
  ["changeGold", "give gold, take money, pay gold, gold reward"],
  ["openShop", "start shop, buy items, sell items, item shop"],
  ["startBattle", "start fight, boss fight, spawn enemy, encounter"],
  ["transferPlayer", "teleport player, change map, enter house, open door, leave house, use stairs"],
  [
    "setMoveRoute",
    "move npc, move event, walk path, chase, flee, turn around, make npc walk, face player, animation",
  ],
  ["setEventLocation", "teleport npc, place event"],
  ["playSound", "sound effect, door sound, play noise"],
  ["playBgm", "background music, change music, battle music, start music"],
  ["stopBgm", "music off, no music, end music"],
  ["playBgs", "ambient sound, rain sound, background noise"],
  ["fadeOut", "black screen, fade black"],
  ["fadeIn", "fade from black"],
  ["useItem", "use potion"],
  ["playMe", "victory music"],
  ["changeStats", "more attack, change class, speed, fast, slow"],
  ["tintScreen", "darken screen, screen color, make dark"],
  ["setWeather", "make rain, stop rain, change weather"],
  ["setTimeOfDay", "make night, change time, day night"],
  ["scrollMap", "move camera, pan camera"],
  ["setCameraTarget", "camera follow, follow npc, focus camera"],
  ["shakeScreen", "camera shake, screen shake, quake"],
  ["erasePicture", "hide picture, remove picture, delete image"],
  ["eraseEvent", "remove npc, remove enemy, delete event"],
  ["changeTransparency", "hide player, make invisible, show npc, spawn npc, opacity"],
  ["changeHp", "damage player, lose health, restore hp, trap, spikes"],
  ["fullRecover", "heal player, full heal, sleep inn"],
  ["changeEquipment", "equip weapon, equip sword, change armor, unequip"],
  ["changeSkills", "learn skill, give skill, learn spell"],
  ["changeStatusEffect", "add poison, cure poison, status effect"],
  ["changeLevel", "level up, gain level"],
  ["changeExperience", "give xp, gain experience"],
  ["nameInput", "enter name, player name"],
  ["numberInput", "enter code, door code, keypad, three digits"],
  ["startTimer", "countdown, time limit"],
  ["addActor", "join party, party member, new companion"],
  ["removeActor", "leave party, remove companion"],
  ["startQuest", "quests, new quest, give quest"],
  ["completeQuest", "finish quest, quest reward"],
  ["returnToTitle", "end game, main menu"],
  ["callCommonEvent", "run event, run script"],
  ["changeMapTile", "open gate, remove wall, lower drawbridge, destroy rock"],
])("finds %s among the first three matches for: %s", (type, searches) => {
  const missed = searches.split(", ").filter((search) => {
    const nearest = rankCommands(search).slice(0, 3);
    return !nearest.some(([found]) => found === type);
  });
  expect(missed).toEqual([]);
});

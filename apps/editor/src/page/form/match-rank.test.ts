import { expect, it } from "vitest";
import { matchRank, NOT_FOUND, type Synonyms } from "./match-rank";

const WORDS: Synonyms = [["monster, foe", "enemies, troops"]];

/** Returns the matching names, best match first. The text after a colon contains the details. */
function found(search: string, ...things: string[]) {
  const distance = matchRank(search, WORDS);
  const distanceOf = (thing: string) => distance(...(thing.split(": ") as [string]));
  return things
    .filter((thing) => distanceOf(thing) < NOT_FOUND)
    .sort((a, b) => distanceOf(a) - distanceOf(b));
}

it.each<[search: string, things: string[], nearest: string[]]>([
  [
    "cook",
    ["Precooked", "Soup cooked", "Cookery book", "Cook"],
    ["Cook", "Cookery book", "Soup cooked", "Precooked"],
  ],
  ["set", ["Set event location", "Set switch", "Reset"], ["Set switch", "Set event location", "Reset"]],
  ["day", ["Daylight", "Day 1 Evening", "Day 2 Sun"], ["Day 1 Evening", "Day 2 Sun", "Daylight"]],
  ["day 1", ["Day 12 Evening", "Day 1 Evening"], ["Day 1 Evening", "Day 12 Evening"]],
  ["monster", ["Monster cave", "Troops", "Enemies", "Heroes"], ["Enemies", "Troops", "Monster cave"]],
  ["monster", ["Enemies", "Monster"], ["Monster", "Enemies"]],
  ["Foes ", ["Enemies", "Foe", "Foex"], ["Enemies", "Foe"]],
  ["mons", ["Enemies", "Lemons", "Monsoon"], ["Monsoon", "Enemies", "Lemons"]],
  ["sword", ["Skills: bow, sword", "Swordfish"], ["Swordfish", "Skills: bow, sword"]],
  ["night shore", ["Night", "The shore at night", "Offshore: night"], ["The shore at night"]],
  ["zoe", ["Zoë", "Zo"], ["Zoë"]],
  ["ला", ["काला", "घर लाल"], ["घर लाल", "काला"]],
  ["c++ (", ["C++ (old)", "C"], ["C++ (old)"]],
  [" ", ["B", "A"], ["B", "A"]],
])("ranks the matches for %j in %j", (search, things, nearest) => {
  expect(found(search, ...things)).toEqual(nearest);
});

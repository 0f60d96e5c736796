import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it, vi } from "vitest";
import { fieldProject, starter, startField } from "../../fixtures/event-field";
import { startWithoutWindow } from "../../fixtures/game-without-window";

const HERB = starter.database.items.find(({ id }) => id === "item-herb")!.name;
const give = (amount: number): EventCommand => ({ type: "giveItem", itemId: "item-herb", amount });
const text: EventCommand = { type: "showText", speaker: "", text: "Herbs!" } as EventCommand;

const OPENS = {
  type: "conditional",
  condition: { type: "switch", switchId: starter.database.switches[0]!.id, value: false },
  thenCommands: [give(1)],
  elseCommands: [],
} as const satisfies EventCommand;

it.each<[what: string, commands: EventCommand[], notices: string[]]>([
  [
    "a notice for each item from a silent chest",
    [give(1), give(3)],
    [`Received ${HERB}.`, `Received 3 × ${HERB}.`],
  ],
  ["no notice if the chest's event shows a message", [text, give(1)], []],
  [
    "a notice if the message is in another branch",
    [{ ...OPENS, elseCommands: [text] }],
    [`Received ${HERB}.`],
  ],
  [
    "a notice if the chest asks before it opens",
    [text, { type: "showChoices", prompt: "", choices: [{ text: "Open", commands: [give(1)] }] }],
    [`Received ${HERB}.`],
  ],
])("shows %s", async (_what, commands, notices) => {
  const { scene, debug } = await startField({});
  vi.spyOn(scene.ui, "showText").mockResolvedValue(undefined);
  const showToast = vi.spyOn(scene.ui, "showToast");
  await debug.runCommands(commands);
  expect(showToast.mock.calls.map(([notice]) => notice)).toEqual(notices);
});

it("shows no notice for items from arrival pages or common events with a message", async () => {
  const project = fieldProject({});
  const [event] = project.maps[0]!.events;
  event!.pages = [{ ...event!.pages[0]!, trigger: "automatic", commands: [give(1)] }];
  const commonEvents = [
    { id: "common-gift", name: "Gift", trigger: "manual" as const, commands: [text, give(1)] },
  ];
  const game = await startWithoutWindow({ ...project, commonEvents });
  await game.playUntil(() => game.scene.state.inventory["item-herb"] === 1, 200);
  await game.debug.runCommands([{ type: "callCommonEvent", commonEventId: "common-gift" }]);
  expect([game.texts, game.notices]).toEqual([["Herbs!"], []]);
});

const fights: EventCommand = { type: "startBattle", enemyIds: ["enemy-crawler"], battleMode: "on-map" };
const mayFight: EventCommand = {
  type: "showChoices",
  prompt: "",
  choices: [{ text: "Fight", commands: [fights] }],
};

it.each<[what: string, commands: EventCommand[], isAnnounced: boolean]>([
  ["a notice for the item of an enemy who spoke before the fight", [text, fights, give(3)], true],
  ["a notice for the item of an enemy who asked before the fight", [text, mayFight, give(3)], true],
  ["no notice for the item of an enemy who speaks after the fight", [text, fights, text, give(3)], false],
])("shows %s", async (_what, commands, isAnnounced) => {
  const { scene, debug, notices, playUntil } = await startField({});
  let isOver = false;
  void debug.runCommands(commands).then(() => {
    isOver = true;
  });
  const wins = () => {
    if (scene.world.combat) debug.defeatEnemies();
    return isOver;
  };
  expect(await playUntil(wins, 600)).toBe(true);
  expect(notices.includes(`Received 3 × ${HERB}.`)).toBe(isAnnounced);
});

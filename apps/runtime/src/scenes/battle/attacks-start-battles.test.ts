/*
 * Checks when a hit on a map event starts its page and thereby a battle. A helper builds a field
 * with one event and a hero who faces it, and returns a function that performs an attack and
 * reports the result. The event's commands hand out a herb on each run, so the inventory shows how
 * often the page ran. This separates a hit without effect from a page that runs without a fight or
 * runs twice.
 */
import { isHitFrame } from "@halvane/shared/combat/skill-clips";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import { starter, startField } from "../../fixtures/event-field";

const SECOND = 62;
const HERB = "item-herb";
const [hero] = starter.database.actors;
const [foe] = starter.database.enemies;
/**
 * Works as a counter: the number of herbs in the inventory is the number of runs so far.
 */
const COUNTS: EventCommand = { type: "giveItem", itemId: HERB, amount: 1 };
const FIGHT: EventCommand = { type: "startBattle", enemyIds: [foe!.id], battleMode: "on-map" };
const THREATENS: EventCommand = { type: "showText", speaker: "", text: "Grr." };
/**
 * The ranged action needs a skill to shoot with, so the hero learns one first.
 */
const LEARNS_TO_SHOOT: EventCommand = {
  type: "changeSkills",
  target: { kind: "actor", actorId: hero!.id },
  skillId: "skill-verdant-bow",
  learn: true,
};
const OPEN = () => false;

/** An event in the middle of a field, and a hero to its left who faces it. */
async function startBefore(
  page: Partial<EventPage>,
  distance = 1,
  isWall: (column: number, row: number) => boolean = OPEN,
  others: readonly Partial<MapEvent>[] = [],
) {
  // Serves as a template for the fields that a test doesn't set; `page` is spread last and wins.
  const before = starter.maps[0]!.events[0]!.pages[0]!;
  const { spriteAssetId = "", animationSetId = "" } = foe!;
  const look = { spriteAssetId, animationSetId, interactionRange: 0.5 };
  const pages = [{ ...before, conditions: [], collision: true, ...page }];
  const game = await startField({ ...look, pages }, [], others, isWall);
  const { scene, debug, play } = game;
  await debug.runCommands([LEARNS_TO_SHOOT]);
  // The event is in column 12, so a distance of 5 puts the hero in column 7 of the same row.
  debug.transfer(scene.state.currentMapId, 12 - distance, 12);
  await play(2);
  // Set after the transfer, so that the hero faces the event whatever direction he arrived in.
  scene.world.playerDirection = "east";
  const does = async (action: "attack" | "ranged") => {
    scene.actionQueue.push(action);
    // Leaves time for the swing or the arrow's flight, and for the page to run.
    await play(2 * SECOND);
    // `fights` describes the present moment, but `runs` adds up over several calls in the same
    // game.
    return { fights: scene.world.battleMode !== undefined, runs: scene.state.inventory[HERB] ?? 0 };
  };
  return { ...game, does };
}

// Swords are tried from the next cell and arrows from five cells away, where a sword wouldn't
// reach.
it.each<[what: string, page: Partial<EventPage>, distance: number, action: "attack" | "ranged"]>([
  ["a sword hits an enemy with the interaction trigger", { trigger: "interaction" }, 1, "attack"],
  ["a sword hits an enemy with a touch trigger", { trigger: "event-touch" }, 1, "attack"],
  ["an arrow hits an enemy with the interaction trigger", { trigger: "interaction" }, 5, "ranged"],
  ["an arrow hits an enemy with a touch trigger", { trigger: "player-touch" }, 5, "ranged"],
])("when %s, its page starts", async (_what, page, distance, action) => {
  const { does, texts } = await startBefore({ ...page, commands: [COUNTS, THREATENS, FIGHT] }, distance);
  expect(await does(action)).toEqual({ fights: true, runs: 1 });
  expect(texts).toEqual(["Grr."]);
});

it("a hero without an attack animation can start a battle too", async () => {
  const { does, debug } = await startBefore({ trigger: "interaction", commands: [COUNTS, FIGHT] });
  await debug.runCommands([
    { type: "changeActorGraphic", actorId: hero!.id, spriteAssetId: "asset-sprite-guard" },
  ]);
  expect(await does("attack")).toEqual({ fights: true, runs: 1 });
});

/**
 * The hero's level is too low for the condition, so no battle starts, but the page still contains
 * one in a branch.
 */
const FIGHTS_LATER: EventCommand = {
  type: "conditional",
  condition: { type: "actor-level", actorId: hero!.id, operator: ">=", level: 50 },
  thenCommands: [FIGHT],
  elseCommands: [],
};

// A hit runs the page only if its commands contain a battle somewhere, even in a branch that isn't
// taken. That gives 0 runs for the first character and 1 for the second.
it.each<[who: string, commands: EventCommand[], runs: number]>([
  ["a peaceful character does nothing", [COUNTS], 0],
  ["a character who may fight later runs the event once", [COUNTS, FIGHTS_LATER], 1],
])("hitting %s", async (_who, commands, runs) => {
  const { does } = await startBefore({ trigger: "interaction", commands });
  expect(await does("attack")).toEqual({ fights: false, runs });
  // The event doesn't run again on every hit.
  expect(await does("attack")).toEqual({ fights: false, runs });
});

it.each([
  ["starts the battle with a giant two cells below", true],
  ["doesn't go through a wall", false],
])("an attack %s", async (_what, reaches) => {
  // The wall fills row 11 in the second case only, so the wall alone decides between the two
  // results.
  const isWall = (_column: number, row: number) => !reaches && row === 11;
  const { scene, play, does } = await startBefore(
    { trigger: "interaction", commands: [COUNTS, FIGHT] },
    1,
    isWall,
  );
  scene.world.eventVisuals[0]!.object.setScale(3);
  // Cells are 32 pixels wide, so this is x 400, the middle of column 12, and y 352, the upper edge
  // of row 11.
  scene.world.player!.setPosition(12.5 * 32, 11 * 32);
  scene.world.playerDirection = "south";
  await play(1);
  expect((await does("attack")).fights).toBe(reaches);
});

it.each([
  ["a closed door stops an arrow", true],
  ["an open door lets an arrow through", false],
])("%s", async (_what, isClosed) => {
  const example = starter.maps[0]!.events[0]!.pages[0]!;
  const door = {
    id: "event-door",
    x: 10,
    spriteAssetId: "asset-object-door",
    pages: [{ ...example, conditions: [], commands: [], collision: isClosed }],
  };
  // The wall in column 10 has its only gap in row 12, along which the arrow flies from column 7 to
  // column 12. The door's collision decides whether it gets through.
  const isWall = (column: number, row: number) => column === 10 && row !== 12;
  const page: Partial<EventPage> = { trigger: "interaction", commands: [COUNTS, FIGHT] };
  const { does } = await startBefore(page, 5, isWall, [door]);
  expect((await does("ranged")).fights).toBe(!isClosed);
});

it("hitting the enemy again right after an escape doesn't restart the battle until the hero has moved away", async () => {
  const { scene, play, does } = await startBefore({ trigger: "interaction", commands: [COUNTS, FIGHT] });
  const { world } = scene;
  const walk = async (way: "left" | "right") => {
    world.keys![way].isDown = true;
    await play(SECOND);
    world.keys![way].isDown = false;
    await play(2);
  };
  expect((await does("attack")).fights).toBe(true);
  scene.battle.beginFinish("escape");
  await play(SECOND);
  // Still one run: the hero hasn't moved since the escape, so this hit is ignored.
  expect(await does("attack")).toEqual({ fights: false, runs: 1 });
  // Walking away and back lets the event react again, and the next hit brings the total to two
  // runs.
  await walk("left");
  await walk("right");
  expect(await does("attack")).toEqual({ fights: true, runs: 2 });
});

it("an enemy that the hero touches and hits in the same frame starts one battle", async () => {
  const { scene, play, playUntil, notices } = await startBefore(
    { trigger: "player-touch", commands: [FIGHT] },
    5,
  );
  const { world } = scene;
  scene.actionQueue.push("attack");
  // True while the hero's swing shows a frame that can hit.
  const hits = () => {
    const shown = world.playerSwing && world.animations?.currentClipFrame(world.player!);
    return shown !== undefined && isHitFrame(shown.frame);
  };
  await playUntil(hits, SECOND);
  const { x, y } = world.eventVisuals[0]!.object;
  // Puts the hero 16 pixels from the event during that frame, so the touch and the hit happen
  // together.
  world.player!.setPosition(x - 16, y);
  await play(SECOND);
  // The exact list matters here: a second start would add another notice.
  expect(notices).toEqual(["On-map battle started"]);
});

/*
 * Hitting somebody on the map should start the fight that his event page contains, without a word
 * or a touch first. startBefore places such an event in the middle of a field with the hero to its
 * left, and does performs one attack and reports whether a battle runs and how often the page has
 * begun. The count comes from a herb that the page gives at its start. Distance, walls, a door,
 * peaceful pages and an earlier escape are then varied to see when the blow counts.
 */
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import { starter, startField } from "../../fixtures/event-field";

const SECOND = 62;
const HERB = "item-herb";
const [hero] = starter.database.actors;
const [foe] = starter.database.enemies;
/**
 * Stands first on the page, so the number of herbs in the inventory is the number of times that
 * the page has begun.
 */
const COUNTS: EventCommand = { type: "giveItem", itemId: HERB, amount: 1 };
const FIGHT: EventCommand = { type: "startBattle", enemyIds: [foe!.id], battleMode: "on-map" };
const THREATENS: EventCommand = { type: "showText", speaker: "", text: "Grr." };
const LEARNS_TO_SHOOT: EventCommand = {
  type: "changeSkills",
  target: { kind: "actor", actorId: hero!.id },
  skillId: "skill-verdant-bow",
  learn: true,
};
const OPEN = () => false;

/** Whoever waits in the middle of a field, and a hero to the left of him who looks there. */
async function startBefore(
  page: Partial<EventPage>,
  distance = 1,
  isWall: (column: number, row: number) => boolean = OPEN,
  others: readonly Partial<MapEvent>[] = [],
) {
  // A complete page serves as the pattern; each test names just what differs from it.
  const before = starter.maps[0]!.events[0]!.pages[0]!;
  const { spriteAssetId = "", animationSetId = "" } = foe!;
  const look = { spriteAssetId, animationSetId, interactionRange: 0.5 };
  // The given page comes last and therefore wins over the defaults, even for collision and
  // conditions.
  const pages = [{ ...before, conditions: [], collision: true, ...page }];
  const game = await startField({ ...look, pages }, [], others, isWall);
  const { scene, debug, play } = game;
  await debug.runCommands([LEARNS_TO_SHOOT]);
  // The event is in column 12, so a distance of 5 puts the hero in column 7 of the same row.
  debug.transfer(scene.state.currentMapId, 12 - distance, 12);
  await play(2);
  scene.world.playerDirection = "east";
  // Two seconds leave time for an arrow to arrive and for the page to run. The herbs are a total
  // since the start of the game, not the runs of this one blow.
  const does = async (action: "attack" | "ranged") => {
    scene.actionQueue.push(action);
    await play(2 * SECOND);
    return { fights: scene.world.battleMode !== undefined, runs: scene.state.inventory[HERB] ?? 0 };
  };
  return { ...game, does };
}

it.each<[what: string, page: Partial<EventPage>, distance: number, action: "attack" | "ranged"]>([
  ["a sword meets a foe who waits for a word", { trigger: "interaction" }, 1, "attack"],
  ["a sword meets a foe who waits for a touch", { trigger: "event-touch" }, 1, "attack"],
  ["an arrow meets a foe who waits for a word", { trigger: "interaction" }, 5, "ranged"],
  ["an arrow meets a foe who waits for a touch", { trigger: "player-touch" }, 5, "ranged"],
])("when %s, his page begins", async (_what, page, distance, action) => {
  // The text stands before the fight, so its appearance shows that the page ran from its start and
  // wasn't replaced by a bare battle.
  const { does, texts } = await startBefore({ ...page, commands: [COUNTS, THREATENS, FIGHT] }, distance);
  expect(await does(action)).toEqual({ fights: true, runs: 1 });
  expect(texts).toEqual(["Grr."]);
});

it("a hero without a picture of his blow begins a fight as well", async () => {
  const { does, debug } = await startBefore({ trigger: "interaction", commands: [COUNTS, FIGHT] });
  // This picture stands for a hero without an attack animation, so the blow can't depend on a
  // frame of one.
  await debug.runCommands([
    { type: "changeActorGraphic", actorId: hero!.id, spriteAssetId: "asset-sprite-guard" },
  ]);
  expect(await does("attack")).toEqual({ fights: true, runs: 1 });
});

/**
 * At the level of a new hero the condition fails, so the page holds a fight that doesn't take
 * place yet.
 */
const FIGHTS_LATER: EventCommand = {
  type: "conditional",
  condition: { type: "actor-level", actorId: hero!.id, operator: ">=", level: 50 },
  thenCommands: [FIGHT],
  elseCommands: [],
};

it.each<[who: string, commands: EventCommand[], runs: number]>([
  ["somebody peaceful does nothing", [COUNTS], 0],
  ["somebody who may fight later is one word to him", [COUNTS, FIGHTS_LATER], 1],
])("a blow at %s", async (_who, commands, runs) => {
  const { does } = await startBefore({ trigger: "interaction", commands });
  // The second blow expects the same total. For the one who may fight later it stays at 1, so his
  // page doesn't begin again.
  expect(await does("attack")).toEqual({ fights: false, runs });
  // Nor does he say it at each blow.
  expect(await does("attack")).toEqual({ fights: false, runs });
});

it.each([
  ["begins the fight of a giant who stands two cells below", true],
  ["passes no wall between them", false],
])("a blow %s", async (_what, reaches) => {
  // Row 11 lies between the hero and the giant in row 12. It's blocked when the blow isn't
  // supposed to reach him.
  const isWall = (_column: number, row: number) => !reaches && row === 11;
  const { scene, play, does } = await startBefore(
    { trigger: "interaction", commands: [COUNTS, FIGHT] },
    1,
    isWall,
  );
  // Three times the size brings the giant's picture up towards the hero, while his event keeps its
  // cell.
  scene.world.eventVisuals[0]!.object.setScale(3);
  // With cells of 32 pixels this is x = 400, the middle of column 12, and y = 352, the border
  // between rows 10 and 11.
  scene.world.player!.setPosition(12.5 * 32, 11 * 32);
  scene.world.playerDirection = "south";
  await play(1);
  expect((await does("attack")).fights).toBe(reaches);
});

it.each([
  ["a closed door", true],
  ["an open one", false],
])("an arrow at a foe behind %s", async (_what, isClosed) => {
  const example = starter.maps[0]!.events[0]!.pages[0]!;
  // Fills the one gap in the wall of column 10, halfway between the hero in column 7 and the foe
  // in column 12. Its collision alone decides whether the arrow gets through.
  const door = {
    id: "event-door",
    x: 10,
    spriteAssetId: "asset-object-door",
    pages: [{ ...example, conditions: [], commands: [], collision: isClosed }],
  };
  const isWall = (column: number, row: number) => column === 10 && row !== 12;
  const page: Partial<EventPage> = { trigger: "interaction", commands: [COUNTS, FIGHT] };
  const { does } = await startBefore(page, 5, isWall, [door]);
  expect((await does("ranged")).fights).toBe(!isClosed);
});

it("whoever goes on hitting isn't drawn into the fight that he has fled from before he has got away", async () => {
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
  // He still stands beside the foe after the escape. The blow begins neither a battle nor the
  // page, so the total remains 1.
  expect(await does("attack")).toEqual({ fights: false, runs: 1 });
  // Going away and coming back lifts this; the next blow begins the page for the second time.
  await walk("left");
  await walk("right");
  expect(await does("attack")).toEqual({ fights: true, runs: 2 });
});

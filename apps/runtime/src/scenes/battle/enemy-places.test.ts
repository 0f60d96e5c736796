/*
 * Battles on the map are started from an event, and the places where the enemies appear are
 * compared with the event's place, the hero's place and the walls. meet does the common part: it
 * moves the hero, turns him, notes where the event stands, runs the battle command in the event's
 * name and returns both places as plain coordinates. The last test repeats this on random fields,
 * where no exact place can be expected, and checks rules about walls instead.
 */
import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import { starter, startField } from "../../fixtures/event-field";
import { isWall, isWalledOff } from "../../systems/movement/walls";
import { currentMap } from "../places";

const SECOND = 62;
/** Column and row of the event that starts the battle. */
const MIDDLE = 12;
/** Size of the part of the field with walls, in cells. */
const SIZE = 30;
/**
 * The way the hero looks, then his offset from the event in cells. In the first row he stands one
 * cell above it (0, -1) and therefore looks south.
 */
const SIDES = [
  ["south", 0, -1],
  ["north", 0, 1],
  ["west", 1, 0],
  ["east", -1, 0],
] as const;
const [foe] = starter.database.enemies;
const LOOK = { spriteAssetId: foe!.spriteAssetId!, animationSetId: foe!.animationSetId! };

const [page] = starter.maps[0]!.events[0]!.pages;

const fight = (count: number): EventCommand => ({
  type: "startBattle",
  enemyIds: Array.from({ length: count }, () => foe!.id),
  battleMode: "on-map",
});

/** Places the hero this many cells from the event in the middle and starts the event's battle. */
async function meet(
  game: Awaited<ReturnType<typeof startField>>,
  x: number,
  y: number,
  count = 1,
  direction: (typeof SIDES)[number][0] = "south",
) {
  const { scene, debug, play, playUntil } = game;
  debug.transfer(scene.state.currentMapId, MIDDLE + x, MIDDLE + y);
  await play(2);
  // Set after the transfer has been played, directly before the battle, so the hero faces the
  // event when it begins.
  scene.world.playerDirection = direction;
  const visual = scene.world.eventVisuals[0]!;
  // Copies the numbers, because the object itself may change once the battle runs.
  const place = { x: visual.object.x, y: visual.object.y };
  // The event's id ties the command to this event; the tests expect the first enemy to take its
  // place.
  void debug.runCommands([fight(count)], visual.event.id);
  await playUntil(() => scene.world.combat !== undefined, SECOND);
  return { place, foes: scene.world.enemyVisuals.map(({ object }) => ({ x: object.x, y: object.y })) };
}

it.each(SIDES)(
  "an enemy to the %s fights where its event was, and the first attack hits it",
  async (side, x, y) => {
    const game = await startField(LOOK);
    const { scene, play } = game;
    const { place, foes } = await meet(game, x, y, 2, side);
    // The order counts: the first enemy stands exactly where the event was, the second 34 pixels
    // to the right and 32 below.
    expect(foes).toEqual([place, { x: place.x + 34, y: place.y + 32 }]);
    expect(scene.world.playerDirection).toBe(side);
    // Nobody turns or moves the hero before this press, so it hits just if the direction and the
    // distance are right from the start.
    scene.actionQueue.push("attack");
    await play(SECOND / 2);
    const { hp, stats } = scene.world.enemyVisuals[0]!.combatant;
    expect(hp).toBeLessThan(stats.maxHp);
  },
);

it("an enemy shot from a distance fights where it is, and its event reappears there after an escape", async () => {
  const game = await startField(LOOK);
  const { scene, play } = game;
  const { place, foes } = await meet(game, -6, 0);
  expect(foes).toEqual([place]);
  scene.battle.beginFinish("escape");
  await play(SECOND);
  expect(scene.world.eventVisuals[0]!.object).toMatchObject({ ...place, visible: true });
});

// The last number is the hero's offset from the middle. The enemy out of sight waits in column 22
// and the hero stands in column 12 - 11 = 1, so 21 columns lie between them.
it.each<[string, Partial<MapEvent>, number]>([
  ["an invisible ambush", {}, 0],
  ["a ghost on a page without a picture", { ...LOOK, pages: [{ ...page!, showsNothing: true }] }, 0],
  ["an enemy out of sight", { ...LOOK, x: 22 }, -11],
])("%s starts the battle next to the hero", async (_who, look, x) => {
  const game = await startField(look);
  const { foes } = await meet(game, x, 0);
  const { player } = game.scene.world;
  expect(foes).toEqual([{ x: player!.x + 56, y: player!.y - 32 }]);
});

it("several enemies never start in a wall or behind one", async () => {
  // One seeded sequence runs through the rounds, so the fields differ from each other but are the
  // same in each run of the test.
  const draw = seededRandom(5);
  let fights = 0;
  for (let round = 0; round < 12; round += 1) {
    // In rounds 0, 4 and 8 the event itself stands on a blocked cell and about a tenth of the
    // others are blocked; otherwise its cell is free and about a third are blocked.
    const isInWater = round % 4 === 0;
    const walls = Array.from({ length: SIZE * SIZE }, () => draw(100) < (isInWater ? 10 : 35));
    walls[MIDDLE * SIZE + MIDDLE] = isInWater;
    const game = await startField(LOOK, [], [], (column, row) => walls[row * SIZE + column] === true);
    const { scene, debug, playUntil } = game;
    for (const [, x, y] of SIDES) {
      // The hero can't start in a wall, so this side is left out.
      if (walls[(MIDDLE + y) * SIZE + MIDDLE + x]) continue;
      const { place, foes } = await meet(game, x, y, 4);
      const map = currentMap(scene);
      // Standing in a wall is wrong for every enemy. Being walled off from the hero is accepted at
      // the event's own place, since that was chosen by the map and not by the battle.
      const isLost = foes.filter(
        (at) =>
          isWall(map, at.x, at.y) ||
          (isWalledOff(map, scene.world.player!, at) && (at.x !== place.x || at.y !== place.y)),
      );
      expect(isLost, `round ${round}, from ${x}, ${y}`).toEqual([]);
      fights += 1;
      debug.defeatEnemies();
      await playUntil(() => scene.world.combat === undefined, 5 * SECOND);
      // The same game serves the next side, and the event must not count as defeated there.
      scene.state.defeatedPersistentEnemies = [];
    }
  }
  // At most 12 × 4 = 48 fights are possible. The lower bound keeps the test from passing because
  // nearly every side was skipped.
  expect(fights).toBeGreaterThan(20);
});

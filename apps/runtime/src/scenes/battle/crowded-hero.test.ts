import { expect, it } from "vitest";
import { starter, startField } from "../../fixtures/event-field";

const SECOND = 62;
const [enemy] = starter.database.enemies;
/** Positions of the enemies relative to the hero, in pixels. */
const DISTANCES = [
  { x: 7, y: -10 },
  { x: -4, y: -4 },
];

it("two enemies that block each other's way keep attacking after several misses", async () => {
  const { scene, debug, playUntil } = await startField({});
  const { world } = scene;
  void debug.runCommands([{ type: "startBattle", enemyIds: [enemy!.id, enemy!.id], battleMode: "on-map" }]);
  await playUntil(() => world.combat !== undefined, SECOND);
  for (const [index, { x, y }] of DISTANCES.entries()) {
    const visual = world.enemyVisuals[index]!;
    visual.misses = 4;
    visual.object.setPosition(world.player!.x + x, world.player!.y + y);
  }
  expect(await playUntil(() => world.enemyVisuals.some(({ attack }) => attack), 5 * SECOND)).toBe(true);
});

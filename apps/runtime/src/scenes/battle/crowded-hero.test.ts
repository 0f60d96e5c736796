import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { expect, it } from "vitest";
import { starter, startField } from "../../fixtures/event-field";
import { startWithoutWindow } from "../../fixtures/game-without-window";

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

it("rats hurt a hero who stands right above them", async () => {
  const fantasy = PACKS.find(({ id }) => id === "fantasy")!;
  const { bundle } = installGenrePack(starter, fantasy, { makeStartingPoint: true });
  const { scene, debug, playUntil } = await startWithoutWindow(bundle);
  const { state, world } = scene;
  const { maxHp } = bundle.database.actors.find(({ id }) => id === state.controlledActorId)!.stats;
  void debug.startBattle(["enemy-fantasy-rat-swarm"], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  world.enemyVisuals[0]!.object.setPosition(world.player!.x, world.player!.y + 16);
  const isHurt = () => (state.actorHp[state.controlledActorId] ?? maxHp) < maxHp;
  expect(await playUntil(isHurt, 12 * SECOND)).toBe(true);
});

import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import type { VisualDirection } from "@halvane/shared/model/directions";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { openField } from "../../fixtures/open-field";
import { shoot } from "../../scenes/battle/player-actions";

const SECOND = 62;
/** One of these enemies is taller than the walls. */
const FOES = ["enemy-shambler", "enemy-grave-warden"];

/** "h": the hero, "f": the enemy, "#": a wall. */
const SIGHTS: [string, VisualDirection, string[], boolean][] = [
  ["hits an enemy below the same wall", "east", ["######", "h...f."], true],
  ["hits an enemy below it to the left", "west", ["######", "f...h."], true],
  ["hits an enemy above the same wall", "east", ["h...f.", "######"], true],
  ["passes a corner on its way down", "south", ["#h#", "#..", "#..", "#f#"], true],
  ["flies up a narrow passage", "north", ["#f#", "#.#", "#.#", "#h#"], true],
  ["stops at a wall", "east", ["h.#.f."], false],
  ["stops at a wall above", "north", ["f", ".", "#", "h"], false],
  ["stops at a thin wall below", "south", ["h", "#", "f"], false],
  ["hits no enemy behind a wall alongside", "east", ["h...", "####", "...f"], false],
];
const CORNER = 10;

const sample = createSampleProjectBundle();
const [village] = sample.maps;
const { tileWidth, tileHeight } = village!;
const mapOf = (sight: string) => `map-${sight.replaceAll(" ", "-")}`;
const maps = SIGHTS.map(([name, , rows]) => ({
  ...openField(village!, (column, row) => rows[row - CORNER]?.[column - CORNER] === "#"),
  id: mapOf(name),
}));
const started = startWithoutWindow({ ...sample, maps: [...sample.maps, ...maps] });
const shot = sample.database.skills.find(({ id }) => id === "skill-bow-shot")!;

it.each(SIGHTS)("a shot %s", async (sight, direction, rows, strikes) => {
  const { scene, debug, play, playUntil } = await started;
  const { world } = scene;
  const feetOf = (who: string) => {
    const row = rows.findIndex((cells) => cells.includes(who));
    const column = rows[row]!.indexOf(who);
    return { x: (CORNER + column + 0.5) * tileWidth, y: (CORNER + row + 0.9) * tileHeight };
  };
  debug.transfer(mapOf(sight), 1, 1);
  for (const foeId of FOES) {
    void debug.startBattle([foeId], "on-map");
    await play(2);
    const { object, combatant } = world.enemyVisuals[0]!;
    const { hp } = combatant;
    const stand = () => {
      world.player!.copyPosition(feetOf("h"));
      object.copyPosition(feetOf("f"));
    };
    stand();
    world.playerDirection = direction;
    scene.shots.spawnPlayerProjectile(shot);
    await playUntil(() => {
      stand();
      return world.projectiles.length === 0;
    }, 2 * SECOND);
    expect(combatant.hp < hp, foeId).toBe(strikes);
    debug.defeatEnemies();
    await playUntil(() => world.combat === undefined, 2 * SECOND);
  }
});

it.each<[how: string, direction: VisualDirection, heroScale: number, x: number, y: number]>([
  ["to the left", "north", 1, 0, -100],
  ["high above the enemy's head", "east", 1.4, 100, 5],
])(
  "hits a small enemy straight ahead, although the archer holds the bow %s",
  async (_how, direction, heroScale, x, y) => {
    const { scene, debug, play, playUntil } = await started;
    const { world } = scene;
    debug.transfer("map-stops-at-a-wall", 5, 5);
    void debug.startBattle(["enemy-shambler"], "on-map");
    await play(2);
    const { object, combatant } = world.enemyVisuals[0]!;
    const { hp } = combatant;
    object.setScale(0.2);
    world.player!.setScale(heroScale);
    world.playerDirection = direction;
    shoot(scene, {
      ...shot,
      executionMode: "skill",
      animationAction: "bow-release",
      hitbox: { shape: "circle", x: 0, y: 0, radius: 4 },
    });
    const isHit = await playUntil(() => {
      object.setPosition(world.player!.x + x, world.player!.y + y);
      return combatant.hp < hp;
    }, 2 * SECOND);
    expect(isHit).toBe(true);
    debug.defeatEnemies();
    await playUntil(() => world.combat === undefined, 2 * SECOND);
  },
);

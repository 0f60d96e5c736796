import { expect, it } from "vitest";
import type { EnemyVisual } from "../../core/game-world";
import { separateEnemies } from "./enemy-separation";

function foe(x: number, boss = false): EnemyVisual {
  const object = {
    x,
    y: 0,
    scaleX: 1,
    scaleY: 1,
    body: null,
    setDepth() {},
    setPosition(toX: number, toY: number) {
      // Writes to `this`, so the new place shows up in the same `object` that the test reads
      // afterwards.
      Object.assign(this, { x: toX, y: toY });
    },
  };
  return { definition: { boss }, object } as unknown as EnemyVisual;
}

it.each([
  ["on the same spot", [foe(0), foe(0)], [-8, 8]],
  ["too close", [foe(0), foe(10)], [-3, 13]],
  ["apart", [foe(0), foe(16)], [0, 16]],
  ["too close to a boss, who stays", [foe(0, true), foe(0)], [0, 16]],
])("leaves room between enemies that stand %s", (_, foes, places) => {
  separateEnemies(foes);
  // Rounded because enemies on the same spot end at -7.9995 and 7.9995, a hair short of the full
  // 16 pixels.
  expect(foes.map(({ object }) => Math.round(object.x))).toEqual(places);
});

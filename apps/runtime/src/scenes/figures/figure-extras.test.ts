import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import type { EntitySprite, RuntimeEventVisual } from "../../core/game-world";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { SHADOW_OPACITY } from "../../visual/figures/depths";

const PERSON = { kind: "event", eventId: "event-person" } as const;

async function startField(priority: "same" | "below" | "above" = "same") {
  const sample = createSampleProjectBundle();
  const [map] = sample.maps;
  const [example] = map!.events;
  const person: MapEvent = {
    ...example!,
    id: PERSON.eventId,
    x: 5,
    y: 5,
    movement: "stationary",
    spriteAssetId: "asset-sprite-elder",
    pages: [{ ...example!.pages[0]!, spriteAssetId: undefined, conditions: [], commands: [], priority }],
  };
  const collision = map!.collision.map(() => false);
  const maps = [{ ...map!, events: [person], collision }, ...sample.maps.slice(1)];
  const game = await startWithoutWindow({ ...sample, maps });
  game.debug.transfer(map!.id, 10, 10);
  await game.play(2);
  return game;
}

it.each(["same", "below", "above"] as const)(
  "the shadow of an event with priority %s jumps, fades and disappears with it",
  async (priority) => {
    const { scene, debug, play } = await startField(priority);
    const { object, shadow } = scene.world.eventVisuals[0] as Required<RuntimeEventVisual>;
    const distance = () => Math.hypot(shadow.x - object.x, shadow.y - object.y);
    expect(shadow.alpha).toBeCloseTo(SHADOW_OPACITY);
    void debug.runCommands([{ type: "jumpToPosition", target: PERSON, x: 9, y: 5 }]);
    for (let frame = 0; frame < 30; frame += 1) {
      await play(1);
      expect(distance()).toBeLessThan(3);
    }
    expect(object.x).toBeGreaterThan(8 * scene.map!.tileWidth);
    for (const opacity of [0.5, 0, 1]) {
      await debug.runCommands([{ type: "changeTransparency", target: PERSON, opacity }]);
      await play(1);
      expect(shadow.alpha).toBeCloseTo(SHADOW_OPACITY * opacity);
    }
  },
);

it("the badge of a status without an icon shows by its shape whether it is harmful", async () => {
  const { scene } = await startField();
  const others = new Set(scene.children.list);
  const states = [true, false].map((harmful) => ({ id: String(harmful), harmful }));
  scene.world.statusIndicators!.update(scene.world.player!, states);
  const badges = scene.children.list.filter((object) => !others.has(object)) as EntitySprite[];
  expect(badges.map(({ angle }) => angle)).toEqual([45, 0]);
});

it("hidden characters have no shadow and no badges", async () => {
  const { scene, debug, play } = await startField();
  const { state, world } = scene;
  const [status] = scene.bundle.database.statusEffects;
  const [hero, friend] = ["actor-tobble", "actor-lyra"] as const;
  debug.recruit([friend]);
  state.actorStatusEffectIds = { [hero]: [status!.id], [friend]: [status!.id] };
  await play(2);
  const badges = () =>
    scene.children.list.filter(
      (object) => "depth" in object && isBadge(object as EntitySprite),
    ) as EntitySprite[];
  const isBadge = ({ depth, displayWidth }: EntitySprite) =>
    [world.player!, world.partyFollowers[0]!.object].some(
      (figure) => Math.abs(depth - figure.depth - 2) < 1e-6,
    ) && displayWidth < 12;
  const seen = () => badges().filter(({ visible, alpha }) => visible && alpha > 0).length;
  expect(badges()).toHaveLength(2);
  expect(seen()).toBe(2);

  await debug.runCommands([{ type: "changePlayerFollowers", visible: false }]);
  await play(1);
  expect(seen()).toBe(1);
  expect(world.partyFollowers[0]!.shadow!.visible).toBe(false);
  await debug.runCommands([{ type: "changeTransparency", target: { kind: "player" }, opacity: 0 }]);
  await play(1);
  expect(seen()).toBe(0);
  expect(world.playerShadow!.alpha).toBe(0);
});

it("a hero without a walking animation faces the walking direction", async () => {
  const sample = createSampleProjectBundle();
  const animations = sample.animations.filter(({ action }) => action === "idle");
  const maps = sample.maps.map((map) => ({ ...map, events: [], collision: map.collision.map(() => false) }));
  const { scene, play } = await startWithoutWindow({ ...sample, animations, maps });
  const shown = () => scene.world.animations!.currentClipFrame(scene.world.player!)?.clip;
  for (const [key, direction] of [
    ["left", "west"],
    ["up", "north"],
    ["right", "east"],
  ] as const) {
    scene.world.keys![key].isDown = true;
    await play(3);
    expect(shown()).toMatchObject({ action: "idle", direction });
    scene.world.keys![key].isDown = false;
  }
});

import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it } from "vitest";
import { carelessFighter } from "../fixtures/fighters";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { useItemOn } from "./item-use";

const DRINK = "item-drink";

async function startWithDrinks() {
  const sample = createSampleProjectBundle();
  const [example] = sample.database.items.filter(({ hpRecovery }) => hpRecovery > 0);
  const drink = { ...example!, id: DRINK, hpRecovery: 1, useAnimationAction: "item-use" };
  const database = { ...sample.database, items: [...sample.database.items, drink] };
  const maps = sample.maps.map((map) => ({ ...map, events: [], collision: map.collision.map(() => false) }));
  const game = await startWithoutWindow({ ...sample, database, maps });
  const { state } = game.scene;
  state.inventory[DRINK] = 9;
  state.hotbarItemIds[0] = DRINK;
  state.actorHp[game.scene.world.controlledActorId] = 10;
  await game.play(2);
  return game;
}

const shownBy = ({ scene }: GameWithoutWindow) =>
  scene.world.animations?.currentClipFrame(scene.world.player!)?.clip.action;

it("plays the whole animation of a drink, unless the hero walks", async () => {
  const game = await startWithDrinks();
  const { scene, play, playUntil } = game;
  const drink = async () => {
    scene.actionQueue.push("quick1");
    await play(1);
  };
  await drink();
  const clip = scene.world.animations!.currentClipFrame(scene.world.player!)!.clip;
  expect(clip.action).toBe("item-use");
  const lengthMs = clip.frames.reduce((sum, { durationMs }) => sum + durationMs, 0);
  await play(Math.floor(lengthMs / 16) - 1);
  expect(shownBy(game)).toBe("item-use");
  expect(await playUntil(() => shownBy(game) === "idle", 3)).toBe(true);

  await drink();
  scene.world.keys!.right.isDown = true;
  await play(1);
  expect(shownBy(game)).toBe("walk");
  await drink();
  expect(shownBy(game), "a drink on the way").toBe("walk");
  scene.world.keys!.right.isDown = false;
  await play(1);
  expect(shownBy(game)).toBe("idle");
  expect(scene.state.inventory[DRINK]).toBe(6);
});

it.each<[string, (game: GameWithoutWindow) => void]>([
  ["an attack", ({ scene }) => scene.actionQueue.push("attack")],
  ["a shot", ({ scene }) => scene.actionQueue.push("ranged")],
  ["a dodge", ({ scene }) => scene.actionQueue.push("dodge")],
  ["the guard", ({ scene }) => Object.assign(scene.world.keys!.guard, { isDown: true })],
])("a drink heals without interrupting %s", async (_, begin) => {
  const game = await startWithDrinks();
  const { scene, play } = game;
  const { state, world } = scene;
  const health = () => state.actorHp[world.controlledActorId];
  begin(game);
  await play(4);
  const shown = shownBy(game);
  expect(["idle", "item-use"]).not.toContain(shown);
  scene.actionQueue.push("quick1");
  await play(2);
  expect(shownBy(game)).toBe(shown);
  expect(health()).toBe(11);
  expect(state.inventory[DRINK]).toBe(8);
});

it("every press of a quick item in battle counts, even during a hit stop", async () => {
  const game = await startWithDrinks();
  const { scene, debug, play, playUntil } = game;
  const { state, world, time } = scene;
  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "on-map");
  await playUntil(() => world.combat !== undefined, 60);
  const [enemy] = world.enemyVisuals;
  Object.assign(enemy!, { nextAttackAt: Number.POSITIVE_INFINITY });
  enemy!.combatant.hp = Number.POSITIVE_INFINITY;
  const fight = carelessFighter();
  const fightOn = async () => {
    fight(game);
    await play(1);
  };
  for (let drinks = 8; drinks >= 0; drinks -= 1) {
    for (let frame = 0; frame < 20 || time.now >= world.hitstopUntil; frame += 1) await fightOn();
    scene.actionQueue.push("quick1");
    for (let frame = 0; frame < 10; frame += 1) await fightOn();
    expect(state.inventory[DRINK] ?? 0).toBe(drinks);
  }
});

it("animations stop behind a menu, and the animation of a drink plays when the menu closes", async () => {
  const game = await startWithDrinks();
  const { scene, play } = game;
  const { keys, player } = scene.world;
  const openMenu = (isBlocking: boolean) =>
    Object.defineProperty(scene.menus, "isBlocking", { value: isBlocking, configurable: true });
  keys!.right.isDown = true;
  await play(20);
  openMenu(true);
  await play(1);
  const step = player!.frame.name;
  await play(60);
  expect(player!.frame.name).toBe(step);
  keys!.right.isDown = false;
  openMenu(false);
  await play(2);

  openMenu(true);
  await play(2);
  useItemOn(scene, DRINK);
  await play(120);
  openMenu(false);
  await play(2);
  expect(shownBy(game)).toBe("item-use");
  await play(120);
  expect(shownBy(game)).toBe("idle");
});

import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { useItemOn } from "../item-use";
import { partySummary } from "./pause-menu";

const SECOND = 62;
const FLOWN_IN_TWO_FRAMES = 10;

/** Starts with an archer on an empty map, and a menu that can be opened and closed. */
async function startWithBow() {
  const sample = createSampleProjectBundle();
  const parallaxLayers = sample.maps.flatMap((map) => map.parallaxLayers);
  const maps = sample.maps.map((map) => ({
    ...map,
    events: [],
    collision: map.collision.map(() => false),
    parallaxLayers,
  }));
  const gui = sample.gui.map((layout) => ({
    ...layout,
    widgets: layout.widgets.map((widget) => ({ ...widget, binding: "party.controlled.hp" })),
  }));
  const game = await startWithoutWindow({ ...sample, maps, gui });
  const { scene, play } = game;
  await play(2);
  const setMenuOpen = (value: boolean) =>
    Object.defineProperty(scene.menus, "isBlocking", { value, configurable: true });
  const lookIntoMenu = async (frames: number) => {
    setMenuOpen(true);
    await play(frames);
    setMenuOpen(false);
  };
  return { ...game, setMenuOpen, lookIntoMenu };
}

it("a shot continues after the menu has closed, and flies as far as usual", async () => {
  const { scene, play, playUntil, lookIntoMenu } = await startWithBow();
  const { projectiles } = scene.world;
  const flightOf = async (menuFrames: number) => {
    scene.actionQueue.push("ranged");
    await play(5);
    await lookIntoMenu(menuFrames);
    expect(await playUntil(() => projectiles.length === 1, SECOND)).toBe(true);
    const { object } = projectiles[0]!;
    const { x, y } = object;
    await lookIntoMenu(menuFrames);
    let place = { x, y };
    while (projectiles.length > 0) {
      place = { x: object.x, y: object.y };
      await play(1);
    }
    await play(2 * SECOND);
    return Math.round(Math.hypot(place.x - x, place.y - y));
  };
  const usual = await flightOf(0);
  expect(usual).toBeGreaterThan(50);
  const afterMenus = await flightOf(5 * SECOND);
  expect(Math.abs(afterMenus - usual), `${afterMenus} and ${usual} pixels`).toBeLessThan(FLOWN_IN_TWO_FRAMES);
});

it("cooldowns stop while the menu is open", async () => {
  const { scene, play, lookIntoMenu } = await startWithBow();
  const readyIn = () => {
    const [cooldowns] = scene.playerSkillCooldowns.values();
    return Math.max(...Object.values(cooldowns!)) - scene.time.now;
  };
  scene.actionQueue.push("ranged");
  await play(2);
  const before = readyIn();
  expect(before).toBeGreaterThan(0);
  await lookIntoMenu(5 * SECOND);
  expect(readyIn()).toBeCloseTo(before, -2);
});

it("the parallax background follows the camera behind the menu", async () => {
  const { scene, play, setMenuOpen } = await startWithBow();
  const background = () => scene.layers.parallax.offsets();
  const before = background();
  expect(before.length).toBeGreaterThan(0);
  setMenuOpen(true);
  await play(2);
  scene.cameras.main.scrollX += 40;
  await play(1);
  const behindMenu = background();
  expect(behindMenu).not.toEqual(before);
  setMenuOpen(false);
  await play(1);
  expect(background()).toEqual(behindMenu);
});

it("the HUD behind the menu shows at once that a potion has healed", async () => {
  const { scene, play, setMenuOpen } = await startWithBow();
  const { state, hud } = scene;
  const healthTold = () => hud.widgetSnapshot.map(({ text }) => text).join();
  state.actorHp[state.controlledActorId] = 50;
  state.inventory["item-healing-potion"] = 1;
  await play(1);
  expect(healthTold()).toContain("50");
  setMenuOpen(true);
  await play(1);
  expect(useItemOn(scene, "item-healing-potion")).toBe(true);
  await play(1);
  expect(healthTold()).toContain(String(state.actorHp[state.controlledActorId]));
});

it("no line of the party's summary starts with the dot between two members", async () => {
  const { scene } = await startWithBow();
  scene.state.partyActorIds = [...scene.records.actors.keys()].slice(0, 3);
  const lines = partySummary(scene).split(/ +/);
  expect(lines.map((line) => line.endsWith("·"))).toEqual([true, true, false]);
});

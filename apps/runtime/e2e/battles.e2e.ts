import { join } from "node:path";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Browser, Page } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import type { GameScene } from "../src/scenes/game-scene";
import { stopClock } from "./game-clock";
import {
  beginNewGame,
  exportedFiles,
  noticesOn,
  openBrowser,
  passFrames,
  type ServedGame,
  serveGame,
} from "./served-game";

const STARTER_ART = join(import.meta.dirname, "../../../templates/sample-action-rpg");
const HERO = "actor-hero";
const HEALER = "actor-lyra";
const FOE = "enemy-crawler";
const SECOND = 60;

let browser: Browser;
let game: ServedGame;

beforeAll(async () => {
  game = await serveGame(exportedFiles(starterProject()), STARTER_ART);
  browser = await openBrowser();
});
afterAll(async () => {
  await browser?.close();
  await game?.close();
});

/** A new project from the wizard, with a healer who can join and an enemy that poisons. */
function starterProject(): ProjectBundle {
  const project = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, partyMode: "party", maxActiveParty: 2 });
  const { actors, skills, enemies } = project.database;
  const strike = skills[0]!;
  skills.push(
    {
      ...strike,
      id: "skill-mend",
      name: "Mend",
      animationAction: "cast",
      target: "selected-ally",
      basePower: -30,
      attackScaling: 0,
      resourceCost: 6,
    },
    {
      ...strike,
      id: "skill-venom",
      name: "Venom",
      statusEffectIds: ["state-poison"],
      animationAction: "attack",
    },
  );
  actors.push({
    ...actors[0]!,
    id: HEALER,
    name: "Lyra",
    spriteAssetId: "asset-sprite-lyra-idle",
    animationSetId: "lyra",
    partyBehavior: "healer",
    skillIds: ["skill-strike", "skill-mend"],
  });
  Object.assign(enemies[0]!, { skillIds: ["skill-venom"], experienceReward: 60 });
  return project;
}

async function newGame(): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  await beginNewGame(page, game);
  await stopClock(page);
  return page;
}

/** Replaces the random numbers with this list, repeated. */
function fixChance(page: Page, chance: number[]): Promise<void> {
  return page.evaluate((numbers) => {
    const { dependencies } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    let draws = 0;
    dependencies.random = () => numbers[draws++ % numbers.length]!;
  }, chance);
}

function setHealth(page: Page, hp: number): Promise<void> {
  return page.evaluate((points) => {
    const { world } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    world.combat!.combatants[0]!.hp = points;
  }, hp);
}

const play = (page: Page, frames: number) => page.evaluate((count) => window.playFrames(count), frames);

/** Plays until the battle is in the expected state. */
async function playUntil(page: Page, seen: object, longestFrames = 20 * SECOND): Promise<void> {
  for (let frames = 0; frames < longestFrames; frames += 6) {
    await play(page, 6);
    if (isMatch(await look(page), seen)) return;
  }
  expect(await look(page)).toMatchObject(seen);
}

function isMatch(actual: object, seen: object): boolean {
  try {
    expect(actual).toMatchObject(seen);
    return true;
  } catch {
    return false;
  }
}

function run(page: Page, ...commands: EventCommand[]): Promise<void> {
  return page.evaluate((list) => void window.halvaneGame!.debug!.runCommands(list), commands);
}

function look(page: Page) {
  return page.evaluate(() => {
    const { state, world, layers } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    return {
      hp: { ...state.actorHp },
      level: state.actorLevel["actor-hero"],
      place: { x: Math.round(state.playerPosition.x), y: Math.round(state.playerPosition.y) },
      battle: world.battleMode ?? "none",
      covered: layers.transitions.active,
      fighterHp: world.combat?.combatants[0]?.hp,
      fighting: world.combat !== undefined && !world.finishingBattle,
      stage: world.playerSwing?.stage ?? 0,
      foes: world.enemyVisuals.map(({ combatant, object }) => ({
        hp: combatant.hp,
        x: Math.round(object.x),
      })),
      events: world.eventVisuals.filter(({ object }) => object.visible).map(({ event }) => event.id),
      statuses: state.actorStatusEffectIds["actor-hero"] ?? [],
    };
  });
}

/** The play time and the battle's time. */
const times = (page: Page) =>
  page.evaluate(() => {
    const { time, world } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    return [time.now, world.combat!.timeMs];
  });

/** Attacks until the battle is over and returns the combo stages reached. */
async function strikeUntilOver(page: Page): Promise<Set<number>> {
  const stages = new Set<number>();
  for (let presses = 0; presses < 60 && (await look(page)).fighting; presses += 1) {
    await page.keyboard.press("Space");
    await play(page, 6);
    stages.add((await look(page)).stage);
  }
  return stages;
}

it("wins, loses and escapes from battles; a healer heals, poison hurts, and defeated enemies stay away", async () => {
  const page = await newGame();
  await fixChance(page, [0.5]);
  // Walks into the enemy on the road.
  await run(page, { type: "addActor", actorId: HEALER });
  await play(page, 2);
  await page.evaluate(() => window.halvaneGame!.debug!.transfer("map-start", 17, 10));
  await play(page, 2);
  expect((await look(page)).events).toContain("event-encounter");
  await page.keyboard.down("d");
  await playUntil(page, { battle: "on-map", foes: [{ hp: 42 }] });
  await page.keyboard.up("d");

  // A combo of three attacks defeats it.
  expect(await strikeUntilOver(page)).toContain(3);
  await playUntil(page, { battle: "none", level: 2 });
  expect(await noticesOn(page)).toContain("Victory! +60 EXP, +5 currency");
  expect((await look(page)).events).not.toContain("event-encounter");
  await page.keyboard.press("F5");
  await page.keyboard.press("F9");
  await play(page, 6);
  expect((await look(page)).events).toEqual(["event-guide"]);

  // In the arena, the healer heals the hero, who keeps losing health to poison.
  const before = (await look(page)).place;
  await run(page, { type: "startBattle", enemyIds: [FOE], battleMode: "separate-arena" });
  await playUntil(page, { battle: "separate-arena", fighting: true, events: [] });
  await playUntil(page, { statuses: ["state-poison"] });
  await page.evaluate(() => {
    const { world } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    for (const enemy of world.enemyVisuals) enemy.nextAttackAt = Number.POSITIVE_INFINITY;
  });
  await setHealth(page, 80);
  await play(page, SECOND);
  expect((await look(page)).hp[HERO]).toBeLessThan(80);
  await setHealth(page, 40);
  await play(page, 3 * SECOND);
  expect((await look(page)).hp[HERO]).toBeGreaterThan(60);
  await strikeUntilOver(page);
  await playUntil(page, { battle: "none", place: before });

  // Escapes from the next enemy.
  await run(page, { type: "startBattle", enemyIds: [FOE], battleMode: "separate-arena" });
  await playUntil(page, { fighting: true });
  // While the player is away, neither play time nor the battle continues.
  const leftAt = await times(page);
  await page.evaluate(() => window.dispatchEvent(new Event("blur")));
  await play(page, 10 * SECOND);
  await page.evaluate(() => window.dispatchEvent(new Event("focus")));
  await play(page, 1);
  for (const [clock, timeMs] of (await times(page)).entries())
    expect(timeMs - leftAt[clock]!).toBeLessThan(50);
  await page.keyboard.down("x");
  await playUntil(page, { battle: "none", place: before });
  await page.keyboard.up("x");

  await run(page, { type: "startBattle", enemyIds: [FOE], battleMode: "on-map" });
  await playUntil(page, { fighting: true });
  // Events change the fighter's health, not only the saved state.
  const leader = { kind: "leader" } as const;
  await run(page, { type: "changeHp", target: leader, operation: "set", amount: 1, allowKnockout: false });
  expect((await look(page)).fighterHp).toBe(1);
  await playUntil(page, { fighting: false, hp: { [HERO]: 0 } });
  await play(page, 2 * SECOND);
  await page.getByRole("button", { name: "Continue from slot 1" }).click();
  await play(page, 6);
  expect(await look(page)).toMatchObject({ battle: "none", events: ["event-guide"] });

  // Loading a save while the screen closes for an arena cancels the battle and opens the screen.
  await run(page, { type: "startBattle", enemyIds: [FOE], battleMode: "separate-arena" });
  await play(page, 5);
  expect(await look(page)).toMatchObject({ battle: "separate-arena", covered: true });
  await page.keyboard.press("F9");
  await play(page, 2 * SECOND);
  expect(await look(page)).toMatchObject({ battle: "none", covered: false, foes: [] });
  await page.close();
});

it("pauses while the graphics card is reset, and redraws all text afterwards", async () => {
  const page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  await beginNewGame(page, game);
  const graphics = await page.evaluateHandle(() => {
    const { gl } = window.halvaneGame!.game.renderer as Phaser.Renderer.WebGL.WebGLRenderer;
    return gl.getExtension("WEBGL_lose_context")!;
  });
  // If the graphics never come back, the player can still save.
  await page.clock.install();
  await graphics.evaluate((context) => context.loseContext());
  await passFrames(page, 2);
  await page.clock.fastForward(5000);
  expect(await noticesOn(page)).toContainEqual(expect.stringContaining("The graphics failed."));
  await page.keyboard.press("Escape");
  await page.getByRole("menuitem", { name: "Save" }).waitFor();
  await page.keyboard.press("Escape");
  await graphics.evaluate((context) => context.restoreContext());

  await run(page, { type: "startBattle", enemyIds: [FOE], battleMode: "on-map" });
  const timeMs = () =>
    page.evaluate(() => {
      const { world } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
      return world.combat?.timeMs ?? 0;
    });
  await expect.poll(timeMs).toBeGreaterThan(0);
  await graphics.evaluate((context) => context.loseContext());
  await passFrames(page, 2);
  const lostAt = await timeMs();
  await passFrames(page, 30);
  expect(await timeMs()).toBe(lostAt);
  await graphics.evaluate((context) => context.restoreContext());
  await expect.poll(timeMs).toBeGreaterThan(lostAt);
  // If the graphics card also draws text, the text's canvas is empty after a reset.
  const isNameThere = await page.evaluate(() => {
    const { list } = window.halvaneGame!.game.scene.scenes[0]!.children;
    const display = list.flatMap((object) => (object as Phaser.GameObjects.Container).list ?? []);
    const name = display.find(({ type }) => type === "Text") as Phaser.GameObjects.Text;
    const { canvas, context } = name;
    context.clearRect(0, 0, canvas.width, canvas.height);
    canvas.dispatchEvent(new Event("contextrestored"));
    window.halvaneGame!.game.step(performance.now(), 16);
    return context.getImageData(0, 0, canvas.width, canvas.height).data.some((value) => value > 0);
  });
  expect(isNameThere).toBe(true);
  await page.close();
});

it("keeps the message after a won battle open while the player is still pressing attack", async () => {
  const page = await newGame();
  const words = page.locator(".runtime-dialogue");
  await run(
    page,
    { type: "startBattle", enemyIds: [FOE], battleMode: "on-map" },
    { type: "showText", speaker: "", text: "Well done." },
  );
  await playUntil(page, { fighting: true });
  await page.evaluate(() => window.halvaneGame!.debug!.defeatEnemies());
  // The hero's weapon is slow.
  const strike = async () => {
    await page.keyboard.press("Space");
    await play(page, (3 * SECOND) / 4);
  };
  for (let blows = 0; blows < 10 && !(await words.isVisible()); blows += 1) await strike();
  await strike();
  await strike();
  expect(await words.isVisible()).toBe(true);
  await play(page, 2 * SECOND);
  while (await words.isVisible()) await page.keyboard.press("Space");
});

it("continues soon after a defeat if the player keeps pressing attack", async () => {
  const page = await newGame();
  await page.keyboard.press("F5");
  await run(page, { type: "startBattle", enemyIds: [FOE], battleMode: "on-map" });
  await playUntil(page, { fighting: true });
  const panel = page.getByRole("dialog", { name: "Game over" });
  const strike = async () => {
    await page.keyboard.press("Space");
    await play(page, (3 * SECOND) / 10);
  };
  await strike();
  await setHealth(page, 0);
  for (let blows = 0; blows < 10 && !(await panel.isVisible()); blows += 1) await strike();
  await strike();
  expect(await panel.isVisible()).toBe(true);
  // The player is still moving and switching characters, too. That doesn't select another button.
  await page.keyboard.press("w");
  await page.keyboard.press("Tab");
  expect(await page.evaluate(() => document.activeElement?.textContent)).toContain("Continue");
  for (let blows = 0; blows < 4; blows += 1) await strike();
  expect(await panel.isVisible()).toBe(false);
  await page.close();
});

it("repeats a battle exactly with the same random numbers", async () => {
  const page = await newGame();
  await page.keyboard.press("F5");
  const fight = async (chance: number[]) => {
    await page.keyboard.press("F9");
    await play(page, SECOND);
    await fixChance(page, chance);
    await run(page, { type: "startBattle", enemyIds: [FOE, FOE, FOE], battleMode: "on-map" });
    const course = [];
    for (let round = 0; round < 12; round += 1) {
      await page.keyboard.press("Space");
      await play(page, 15);
      const { hp, foes } = await look(page);
      course.push({ hp: hp[HERO], foes });
    }
    return course;
  };
  const first = await fight([0.01, 0.5, 0.9]);
  expect(await fight([0.01, 0.5, 0.9])).toEqual(first);
  expect(await fight([0.99])).not.toEqual(first);
  await page.close();
});

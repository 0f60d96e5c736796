/*
 * Runs one battle in a playtest of a project that is built in code and saved to a temporary
 * folder. The test drives the game with real keys where the player's input matters, and changes
 * the scene directly where chance or timing would get in the way. Its checks poll a small summary
 * of the running game, because the battle goes on while the test waits.
 */
import { cp, mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { passFrames } from "../../runtime/e2e/served-game";
import { saveProject } from "../src/host/project/save-project";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder } from "./map-project";
import { startPlaytest } from "./start-playtest";

const STARTER_ASSETS = join(import.meta.dirname, "../../../templates/sample-action-rpg/assets");
const HERO = "actor-hero";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

/**
 * This differs from the music of the starting map, so the last check can tell the restored track
 * from the map's default.
 */
const TOWN_MUSIC = {
  type: "playBgm",
  assetId: "asset-music-town",
  volume: 0.5,
  pitch: 1,
  pan: 0,
  fadeInMs: 0,
} as const;

/**
 * The starter project with an enemy that shoots, a healing skill for the hero, and an event that plays other music.
 */
function createFight(): ProjectBundle {
  // Changes the new bundle in place. The added records copy existing ones and replace just the
  // fields that matter here, so they keep the other fields that the model requires.
  const bundle = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  const { enemies, skills, actors } = bundle.database;
  const strike = skills.find(({ id }) => id === "skill-strike")!;
  // Both skills are variants of the strike. The negative base power turns damage into healing:
  // with -30, the hero's HP should rise.
  skills.push(
    {
      ...strike,
      id: "skill-spore",
      animationAction: "release",
      target: "directional",
      projectileAssetId: "asset-projectile-corruption",
    },
    { ...strike, id: "skill-heal", animationAction: "cast", target: "self", basePower: -30 },
  );
  enemies.push({
    ...enemies[0]!,
    id: "enemy-spitter",
    spriteAssetId: "asset-sprite-spitter-idle",
    animationSetId: "spitter",
    skillIds: ["skill-spore"],
  });
  // The hero must know the skill before the test can put it on the attack key.
  actors[0]!.skillIds.push("skill-heal");
  bundle.commonEvents.push({ id: "event-town", name: "Town", trigger: "manual", commands: [TOWN_MUSIC] });
  return bundle;
}

it("fights an enemy that shoots, heals with the attack key, and hears the earlier music again after the battle", async () => {
  const root = await mkdtemp(join(tmpdir(), "halvane-fight-"));
  await cp(STARTER_ASSETS, join(root, "assets"), { recursive: true });
  await saveProject(root, createFight(), { backup: false });
  editor = await launchEditor();
  const { page } = editor;
  const failures: string[] = [];
  page.on("pageerror", (error) => failures.push(error.message));
  await openProjectFolder(editor, root);
  await startPlaytest(page);
  await expect.poll(() => look(page)).toMatchObject({ music: "asset-music-field" });

  // Waits for the music command, so that the town music is already playing when the battle begins.
  // The promise of startBattle is not awaited, and the polls below follow the battle instead.
  await page.evaluate(async (music) => {
    const { debug } = window.halvaneGame!;
    await debug!.runCommands([music]);
    void debug!.startBattle(["enemy-spitter"], "separate-arena");
  }, TOWN_MUSIC);
  // The battle counts as ready when the screen transition is over too, because the next step holds
  // a key.
  await expect.poll(() => look(page)).toMatchObject({ fighting: true, covered: false });

  // The painted wall stops the hero. The enemy then lines up with the hero and hits.
  const top = await page.evaluate(
    () => (window.halvaneGame!.game.scene.scenes[0] as GameScene).world.fieldTop!,
  );
  // Upwards, y gets smaller. If the top of the field is 3, the hero must first get below 4 and,
  // after 60 more frames with the key held, still be above 2.
  await page.keyboard.down("w");
  await expect.poll(async () => (await look(page)).y).toBeLessThan(top + 1);
  await passFrames(page, 60);
  expect((await look(page)).y).toBeGreaterThan(top - 1);
  await page.keyboard.up("w");
  // The starting value is read here, so a hit during the walk doesn't count and a later one is
  // needed.
  const { hp: whole } = await look(page);
  await expect.poll(async () => (await look(page)).hp).toBeLessThan(whole);

  // Puts the healing skill in the hero's melee slot and postpones the next attack of the enemies
  // forever. Without new attacks, a rise in HP can't be hidden by another hit.
  await page.evaluate((hero) => {
    const { state, world } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    state.actorActionSkills[hero] = { melee: "skill-heal" };
    for (const enemy of world.enemyVisuals) enemy.nextAttackAt = Number.POSITIVE_INFINITY;
  }, HERO);
  // Lets all projectiles in flight reach the hero.
  await passFrames(page, 120);
  // Read after the wait, because a late projectile would lower the HP below this value and hide
  // the healing.
  const { hp: wounded } = await look(page);
  await expect
    .poll(async () => {
      // Presses again at each attempt of the poll, so a single press without effect doesn't fail
      // the test.
      await page.keyboard.press("Space", { delay: 50 });
      return (await look(page)).hp;
    })
    .toBeGreaterThan(wounded);

  await page.evaluate(() => window.halvaneGame!.debug!.defeatEnemies());
  // The field music here would mean that the game went back to the map's track and forgot the one
  // that the event had started.
  await expect.poll(() => look(page)).toMatchObject({ fighting: false, music: "asset-music-town" });
  expect(failures).toEqual([]);
});

/** Reads the running game through its debug interface. */
function look(page: Page) {
  // The callback runs in the page, so it returns plain values that can be sent back to the test.
  // Without a player, y is 0.
  return page.evaluate(() => {
    const { debug, game } = window.halvaneGame!;
    const { inBattle, screen, playerHp, audio } = debug!.snapshot();
    return {
      fighting: inBattle,
      covered: screen.transitioning,
      hp: playerHp,
      y: (game.scene.scenes[0] as GameScene).world.player?.y ?? 0,
      music: audio?.mapTrack?.assetId,
    };
  });
}

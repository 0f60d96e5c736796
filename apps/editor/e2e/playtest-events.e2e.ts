import { cp, mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { RuntimeState } from "@halvane/runtime/core/runtime-state";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { noticesOn, passFrames, rememberNotices } from "../../runtime/e2e/served-game";
import { saveProject } from "../src/host/project/save-project";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder } from "./map-project";
import { createVillageWithScenes } from "./village-scenes";

const STARTER_ASSETS = join(import.meta.dirname, "../../../templates/sample-action-rpg/assets");
/** After this many frames, the game has handled all earlier keys. */
const HEARD_FRAMES = 2;

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("plays a village: dialogue, a shop, a house, a scene, rain and an evening", async () => {
  const root = await mkdtemp(join(tmpdir(), "halvane-village-"));
  await cp(STARTER_ASSETS, join(root, "assets"), { recursive: true });
  await saveProject(root, createVillageWithScenes(), { backup: false });
  editor = await launchEditor();
  const { page } = editor;
  const complaints: string[] = [];
  page.on("pageerror", (error) => complaints.push(error.message));
  await openProjectFolder(editor, root);
  await rememberNotices(page);
  await page.keyboard.press("F6");
  const dialog = page.getByRole("dialog", { name: "Playtest · Entire Game" });
  await dialog.getByLabel("Debug overlays").check();
  const talk = page.locator(".runtime-dialogue");

  // An event that starts with the map brings the evening while the player walks, and the lamp appears in the dark.
  await until(page, { mapId: "map-start", busy: false });
  const dusk = await look(page);
  // On a slow machine, the evening may already be over.
  if (dusk.state.timerSeconds !== undefined) expect(dusk.shown).not.toContain("lamp");
  await until(page, { shown: expect.arrayContaining(["lamp"]) });

  // The villager asks a question, and a self switch stores the answer.
  await speakTo(page, 8, 12);
  await talk.getByRole("img", { name: "Maro portrait" }).waitFor();
  await talk.getByText("Herbs against the journey?").waitFor();
  await page.keyboard.press("Enter");
  await talk.getByRole("button", { name: "No" }).waitFor();
  await page.keyboard.press("ArrowDown");
  await page.keyboard.press("ArrowDown");
  // Waits, because the game ignores keys pressed right when a question appears. They may be meant for the previous
  // text.
  await page.waitForTimeout(400);
  await page.keyboard.press("Enter");
  await speakTo(page, 8, 12);
  await talk.getByText("There").waitFor();
  // Presses Enter only until the dialogue ends, because another press would close the shop.
  while (await talk.isVisible()) await page.keyboard.press("Enter");
  const shop = page.getByRole("dialog", { name: "Maro's Herbs" });
  await shop.getByRole("button", { name: "Buy Brightleaf" }).click();
  await shop.getByText("5 currency").waitFor();
  await page.keyboard.press("Escape");
  await until(page, { busy: false });
  expect((await look(page)).state).toMatchObject({ currency: 5, inventory: { "item-herb": 1 } });

  // Typed letters don't move the hero.
  await speakTo(page, 15, 10);
  await page.getByRole("textbox", { name: "Enter a name" }).fill("");
  const { x } = await look(page);
  // Waits as a player would, because the game ignores keys pressed right when the field appears.
  await page.waitForTimeout(400);
  await page.keyboard.type("Wade 3", { delay: 40 });
  expect((await look(page)).x).toBe(x);
  await page.keyboard.press("Enter");
  await until(page, { busy: false });
  expect((await look(page)).state.actorNames).toEqual({ "actor-hero": "Wade 3" });

  // A command whose record is missing stops only its own event.
  await speakTo(page, 12, 12);
  const refusal = expect.stringContaining('Item "item-deleted" does not exist.');
  await expect.poll(() => noticesOn(page)).toContainEqual(refusal);

  // The camera leaves the hero for a scene and returns.
  await speakTo(page, 10, 13);
  await talk.getByText("Beyond").waitFor();
  expect(await look(page)).toMatchObject({ cameraAway: true, facing: "east" });
  while (await talk.isVisible()) await page.keyboard.press("Enter");
  await until(page, { busy: false, cameraAway: false });

  await speakTo(page, 4, 12);
  expect((await look(page)).state.weather.kind).toBe("rain");
  while (await talk.isVisible()) await page.keyboard.press("Enter");

  // Enters the house and leaves it again.
  await placeHero(page, 4, 10);
  await walkTo(page, "a", "map-house");
  // Puts the hero back near the exit. On a slow machine, the hero may have walked past it.
  await until(page, { busy: false });
  await placeHero(page, 5, 6);
  await walkTo(page, "s", "map-start");

  // Loading a save during dialogue closes the dialogue, and the hero can move.
  await until(page, { busy: false });
  await page.keyboard.press("F5");
  await speakTo(page, 8, 12);
  await talk.waitFor();
  await page.keyboard.press("F9");
  await talk.waitFor({ state: "hidden" });
  await until(page, { busy: false });

  await dialog.getByRole("button", { name: "Stop Playtest" }).click();
  await page.getByRole("button", { name: "Event Debugger" }).click();
  await page
    .getByRole("list", { name: "Events stopped in the playtest" })
    .getByText("item-deleted")
    .waitFor();
  expect(complaints).toEqual([]);
});

interface Look {
  mapId: string;
  busy: boolean;
  /** The names of the visible events. */
  shown: string[];
  x: number;
  facing: string;
  cameraAway: boolean;
  state: RuntimeState;
}

/** Reads the state of the running game through its debug interface. */
function look(page: Page): Promise<Look> {
  return page.evaluate(() => {
    const { world, state, map, cameraDetached } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    return {
      mapId: map!.id,
      busy: world.busy,
      shown: world.eventVisuals.filter(({ object }) => object.visible).map(({ event }) => event.name),
      x: state.playerPosition.x,
      facing: world.playerDirection,
      cameraAway: cameraDetached,
      state,
    };
  });
}

async function until(page: Page, seen: Partial<Look>): Promise<void> {
  await expect.poll(() => look(page)).toMatchObject(seen);
}

async function placeHero(page: Page, x: number, y: number): Promise<void> {
  await page.evaluate(
    ([column, row]) => {
      const { eventSystem } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
      const hero = eventSystem.routes.resolveMover({ kind: "player" })!;
      eventSystem.routes.place(hero, column, row);
    },
    [x, y] as const,
  );
  await passFrames(page, HEARD_FRAMES);
}

/**
 * Puts the hero next to an event and interacts until it responds, because a slow machine may miss a short key press.
 */
async function speakTo(page: Page, x: number, y: number): Promise<void> {
  await until(page, { busy: false });
  await placeHero(page, x, y);
  const heard = page.locator(".runtime-dialogue:visible, .runtime-prompt, .runtime-toast--error");
  const heardBefore = await heard.count();
  // The first key presses may still belong to the previous dialogue.
  for (let presses = 0; presses < 200; presses += 1) {
    await page.keyboard.press("e");
    await passFrames(page, HEARD_FRAMES);
    if ((await look(page)).busy || (await heard.count()) > heardBefore) return;
  }
  throw new Error(`Nobody answers at ${x}, ${y}.`);
}

async function walkTo(page: Page, key: string, mapId: string): Promise<void> {
  await page.keyboard.down(key);
  await until(page, { mapId });
  await page.keyboard.up(key);
}

/*
 * Follows the saves of one game through the browser's storage, where a save is a text under a key
 * that ends with its slot. The test uses the game's menus and keys as a player would, and changes
 * the storage itself to create the failures. The order matters: slots 1 and 2 are filled first,
 * the damaged slots are made from a good save, and the second editor reuses the user data of the
 * first.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { noticesOn, rememberNotices } from "../../runtime/e2e/served-game";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder, writeMapProject } from "./map-project";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("keeps a player's saves through a full disk, corruption, defeat and a restart of the editor", async () => {
  const project = createSmallProject();
  project.manifest.settings.saveSlots = 5;
  const [village] = project.maps;
  const [event] = village!.events;
  // The hero must be able to step onto the event, so it has no collision and starts on touch.
  const lava = { ...event!.pages[0]!, trigger: "player-touch" as const, collision: false };
  village!.events = [
    { ...event!, id: "lava", x: 8, y: 5, pages: [{ ...lava, commands: [{ type: "gameOver" }] }] },
  ];
  const root = await writeMapProject(project);
  editor = await launchEditor({ width: 1024, height: 680 });
  const { page, userData } = editor;
  const complaints: string[] = [];
  page.on("pageerror", (error) => complaints.push(error.message));
  await openProjectFolder(editor, root);
  const menu = await play(page);

  await page.keyboard.press("Escape");
  await menu("Paused").getByRole("menuitem", { name: "Save" }).click();
  await menu("Save Game").getByRole("menuitem", { name: "Slot 2" }).click();
  await expect.poll(() => noticesOn(page)).toContain("Saved to slot 2.");

  await page.keyboard.press("F5");
  await expect.poll(() => noticesOn(page)).toContain("Saved to slot 1.");
  // Slots count from 0 in the storage and from 1 in the menus, so this is the text of slot 1.
  const before = await saved(page, 0);
  // Replaces the method on the prototype, so writes through localStorage fail like those on a full
  // disk. The handle keeps the original method in the page until it is put back.
  const storage = await page.evaluateHandle(() => {
    const { setItem } = Storage.prototype;
    Storage.prototype.setItem = () => {
      throw new DOMException("", "QuotaExceededError");
    };
    return { setItem };
  });
  await page.keyboard.press("F5");
  await expect
    .poll(() => noticesOn(page))
    .toContain("The save could not be written; the previous save is still intact.");
  // The failed write must leave the old text exactly as it was.
  expect(await saved(page, 0)).toBe(before);

  // Puts the real method back first, because the writes below need it. They fill indexes 2 to 4,
  // shown as slots 3 to 5: a text cut off after 200 characters, a save with a higher schema
  // version, and a good save with another project id.
  await storage.evaluate(({ setItem }) => {
    Storage.prototype.setItem = setItem;
    const [key, text] = Object.entries(localStorage).find(([name]) => name.endsWith(":save:1"))!;
    const write = (slot: number, save: string) => localStorage.setItem(key.replace(/1$/, String(slot)), save);
    write(2, text.slice(0, 200));
    write(3, JSON.stringify({ schemaVersion: 7 }));
    write(4, text.replace(/"projectId":"[^"]*"/, '"projectId":"another"'));
  });

  // The hero is defeated in the lava, and the player looks at the saves and loads the second slot.
  await page.keyboard.down("d");
  await page.getByRole("dialog", { name: "Game over" }).waitFor();
  await page.keyboard.up("d");
  // The quick save must do nothing after the defeat, or it would replace slot 1 with a lost game.
  await page.keyboard.press("F5");
  expect(await saved(page, 0)).toBe(before);
  await page.getByRole("button", { name: "Load a different save" }).click();
  const slot = (number: number) => menu("Load Game").getByRole("menuitem", { name: `Slot ${number}` });
  await slot(3).getByText("Damaged — the file could not be read").waitFor();
  await slot(4).getByText("Damaged — saved by a newer version (7)").waitFor();
  await slot(5).getByText("Damaged — saved by another game").waitFor();
  await slot(2).click();
  await expect.poll(() => noticesOn(page)).toContain("Loaded slot 2.");
  // Escape would otherwise go to the menu that is still closing. After that, opening the pause
  // menu shows that the game runs again.
  await menu("Load Game").waitFor({ state: "detached" });
  await page.keyboard.press("Escape");
  await menu("Paused").waitFor();
  expect(complaints).toEqual([]);

  // Closes the first editor before the second one starts with the same user data. The variable
  // then holds the second, which is the one that afterAll ends.
  await editor.close();
  editor = await launchEditor({ userData });
  await openProjectFolder(editor, root);
  // F9 loads the save even if it is pressed before the game has started.
  const menuAgain = await play(editor.page, "F9");
  await expect.poll(() => noticesOn(editor!.page)).toContain("Loaded slot 1.");
  await editor.page.keyboard.press("Escape");
  await menuAgain("Paused").getByRole("menuitem", { name: "Load" }).click();
  await menuAgain("Load Game").getByRole("menuitem", { name: "Slot 2" }).click();
  await expect.poll(() => noticesOn(editor!.page)).toContain("Loaded slot 2.");

  // Authors who have played a scene for a while repeat it with a single press.
  await editor.page.getByLabel("Debug overlays").check();
  // The calls below read the game object without a check, so it must exist first.
  await editor.page.waitForFunction(() => window.halvaneGame !== undefined);
  const playTime = () => editor!.page.evaluate(() => window.halvaneGame!.state.playTimeSeconds);
  // Adds ten minutes of play. The loaded save has far less, so a time under 600 seconds shows that
  // F9 loaded it at once, without a question to confirm.
  await editor.page.evaluate(() => {
    window.halvaneGame!.state.playTimeSeconds += 600;
  });
  await editor.page.keyboard.press("F9");
  await expect.poll(playTime).toBeLessThan(600);
});

/** Starts the playtest and presses these keys at once. Returns a function that finds a menu of the game by its name. */
async function play(page: Page, ...keys: string[]) {
  // Starts to record notices before the game does, so that an early one isn't missed.
  await rememberNotices(page);
  for (const key of ["F6", ...keys]) await page.keyboard.press(key);
  await page.locator("[data-runtime-status=running]").waitFor();
  return (name: string) => page.getByRole("dialog", { name, exact: true });
}

/**
 * Finds the save by the end of its key, so the test needn't know the rest. An empty slot gives
 * undefined.
 */
function saved(page: Page, slot: number): Promise<string | undefined> {
  return page.evaluate(
    (ending) => Object.entries(localStorage).find(([key]) => key.endsWith(ending))?.[1],
    `:save:${slot}`,
  );
}

import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { noticesOn, rememberNotices } from "../../runtime/e2e/served-game";
import { createProject } from "./create-project";
import { type Editor, launchEditor } from "./driver";
import { createScriptedPlayer, type ScriptedPlayer } from "./scripted-player/scripted-player";
import { startPlaytest } from "./start-playtest";

interface PackGame {
  editor: Editor;
  player: ScriptedPlayer;
  /** The messages of the page's uncaught errors. */
  complaints: string[];
}

/** Creates a project with a genre pack and starts its game. */
export async function startPackGame(pack: string): Promise<PackGame> {
  const parent = await mkdtemp(join(tmpdir(), "halvane-pack-"));
  const editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: parent } });
  const complaints: string[] = [];
  editor.page.on("pageerror", ({ message }) => complaints.push(message));
  await createProject(editor.page, { pack });
  await editor.page.getByRole("toolbar", { name: "Map tools" }).waitFor();
  await startPlaytest(editor.page);
  return { editor, player: await createScriptedPlayer(editor.page), complaints };
}

/** Saves with the quick save key and continues from that save, as a player would on the next day. */
export async function saveAndLoad(page: Page, player: ScriptedPlayer): Promise<void> {
  await rememberNotices(page);
  await page.keyboard.press("F5");
  await expect.poll(() => noticesOn(page)).toContain("Saved to slot 1.");
  await page.keyboard.press("F9");
  await expect.poll(() => noticesOn(page)).toContain("Loaded slot 1.");
  await player.goOn();
}

/** The player's map, money and items. */
export function progress(page: Page) {
  return page.evaluate(() => {
    const { currentMapId, currency, inventory } = window.halvaneGame!.state;
    return { mapId: currentMapId, money: currency, items: Object.keys(inventory) };
  });
}

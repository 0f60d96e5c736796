/*
 * Takes one plugin through its life in a real editor: install, play, refused reinstall, removal,
 * update, pickup from the project's folder, and repair of a lost folder. The steps form one
 * sequence, and later ones rely on what earlier ones left on disk and in the open project.
 * `written` is the folder that the editor installs from, and `root` is the project. Results are
 * read from the page, from the running game, and from the project's files.
 */
import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import { readExamplePlugins } from "@halvane/shared/fixtures/example-plugin";
import { afterAll, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";
import { startPlaytest } from "./start-playtest";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

/** Writes the full example plugin from the documentation. `change` can edit its manifest. */
async function writeExample(folder: string, change = (manifest: string) => manifest): Promise<void> {
  await mkdir(folder, { recursive: true });
  const { full: files } = await readExamplePlugins();
  await writeFile(join(folder, "plugin.json"), change(files["plugin.json"]!));
  await writeFile(join(folder, "contributions.json"), files["contributions.json"]!);
}

it("installs the example plugin from the documentation, plays it, updates it, and removes it without loss", async () => {
  const written = await mkdtemp(join(tmpdir(), "halvane-plugin-"));
  await writeExample(written);
  editor = await launchEditor({ env: { HALVANE_E2E_PLUGIN_DIR: written } });
  const { page } = editor;
  const root = await writeMapProject();
  await openProjectFolder(editor, root);
  await openTool(page, "Plugins");
  const press = (name: string) => page.getByRole("button", { name }).click();
  const card = page.getByRole("article", { name: "Travel Luck" });

  await press("Install Plugin…");
  await card.getByLabel("Weather").selectOption("Snow");
  await card.getByLabel("Coins at the start").fill("7");
  const dialog = await startPlaytest(page);
  // Runs inside the page and returns plain values, because a live scene object can't be passed
  // back to the test.
  const state = () =>
    page.evaluate(() => {
      const { weather, currency, variables } = (window.halvaneGame!.game.scene.scenes[0] as GameScene).state;
      return { weather: weather.kind, currency, menus: variables["luck-menus"] };
    });
  // The card's "Snow" arrives as the kind "snow", and the 7 typed there as the currency. Polling
  // gives the scene time to reach this state. Opening the menu with Escape then raises `menus`
  // from 0 to 1.
  await expect.poll(state).toEqual({ weather: "snow", currency: 7, menus: 0 });
  await page.keyboard.press("Escape");
  await expect.poll(state).toMatchObject({ menus: 1 });
  await dialog.getByRole("button", { name: "Stop Playtest" }).click();

  // With a string pattern, `replace` changes the first match only. The edited number is the
  // default for the coins, so the field shows 30 after the update, and not the 7 typed earlier.
  await writeExample(written, (manifest) => manifest.replace('"1.0.0"', '"1.1.0"').replace(": 20", ": 30"));
  await press("Install Plugin…");
  await page.getByRole("alert").getByText('"Travel Luck" is already installed. Remove it first').waitFor();
  await card.getByRole("button", { name: "Remove" }).click();
  await press("Install Plugin…");
  await card.getByText("1.1.0").waitFor();
  expect(await card.getByLabel("Coins at the start").inputValue()).toBe("30");

  await card.getByRole("button", { name: "Remove" }).click();
  await page.getByText("No plugins are installed").waitFor();
  const kept = join(root, ".halvane/removed-plugins");
  // Versions 1.0.0 and 1.1.0 were both removed. The second folder gets the suffix "-2" instead of
  // overwriting the first.
  expect(await readdir(kept)).toEqual(["studio.travel-luck", "studio.travel-luck-2"]);
  expect(await readFile(join(kept, "studio.travel-luck-2/plugin.json"), "utf8")).toContain("1.1.0");
  const events = await readFile(join(kept, "studio.travel-luck-2/events-in-project.json"), "utf8");
  expect(JSON.parse(events).commonEvents).not.toEqual([]);

  // Another program writes to the project's folder while the tab is open.
  await writeExample(join(root, "plugins/studio.travel-luck"));
  await page.evaluate(() => window.dispatchEvent(new Event("focus")));
  await press("Add To Project");
  await card.getByText("1.0.0").waitFor();
  await page.keyboard.press("Control+s");
  await page.getByText("Project saved.").first().waitFor();
  expect(await readFile(join(root, "plugins/installed.json"), "utf8")).toContain("studio.travel-luck");

  // Projects restored from a backup have no plugin folders.
  await rm(join(root, "plugins/studio.travel-luck"), { recursive: true });
  // Refused at first, because `written` still holds 1.1.0 while the project lists 1.0.0. Once
  // `written` holds 1.0.0 again, the same button restores the folder.
  await press("Install Plugin…");
  await page.getByRole("alert").getByText("is already installed").waitFor();
  await card.getByText("1.0.0").waitFor();
  await writeExample(written);
  await press("Install Plugin…");
  await page.getByText("Restored the folder of Travel Luck.").first().waitFor();
});

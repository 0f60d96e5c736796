import { mkdir, mkdtemp, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";
import { startPlaytest } from "./start-playtest";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("sets up a game: settings, screens, languages, findings and a plugin, all of it seen in play", async () => {
  const plugin = await writeGiftPlugin();
  editor = await launchEditor({ env: { HALVANE_E2E_PLUGIN_DIR: plugin } });
  const { page } = editor;
  const complaints: string[] = [];
  page.on("pageerror", (error) => complaints.push(error.message));
  // An earlier version has removed the picture of whoever comes with a stamp.
  const project = createMapProject();
  const shrine = project.mapStamps.find(({ id }) => id === "stamp-shrine")!;
  shrine.events[0]!.spriteAssetId = "asset-lost";
  await openProjectFolder(editor, await writeMapProject(project));

  await openTool(page, "Project Settings");
  await page.getByLabel("Starting map").selectOption({ label: "Willow Village" });
  await page.getByLabel("Start X").fill("3");
  await page.getByRole("button", { name: "Saving" }).click();
  await page.getByLabel("Save slots").fill("0");
  await page.getByText("Enter at least 1.").waitFor();
  await page.getByRole("button", { name: "General" }).click();

  await openTool(page, "Validation");
  await page.getByRole("button", { name: "Open manifest.settings.saveSlots" }).click();
  await page.getByLabel("Save slots").fill("5");
  await openTool(page, "Validation");
  const clear = page.getByRole("button", { name: "Clear missing picture" });
  await clear.click();
  await clear.waitFor({ state: "detached" });

  await openTool(page, "GUI Editor");
  const name = page.getByRole("button", { name: "Name", exact: true });
  const place = (await name.boundingBox())!;
  await page.mouse.move(place.x + 5, place.y + 5);
  await page.mouse.down();
  await page.mouse.move(place.x + 55, place.y + 75, { steps: 8 });
  await page.mouse.up();
  expect([
    await page.getByLabel("X", { exact: true }).inputValue(),
    await page.getByLabel("Y", { exact: true }).inputValue(),
  ]).toEqual(["58", "76"]);

  await openTool(page, "Translations");
  await page.getByPlaceholder("fr", { exact: true }).fill("pt");
  await page.getByRole("button", { name: "Add Language" }).click();
  await page.getByLabel("Untranslated only").check();
  await page.getByLabel("Project / title in pt").click();
  await page.keyboard.type("O salgueiro");
  expect(await page.getByLabel("Project / title in pt").inputValue()).toBe("O salgueiro");
  await page.getByText(/^1 \/ \d+ \(/).waitFor();

  await page.getByRole("button", { name: "Plugins" }).first().click();
  await page.getByRole("button", { name: "Install Plugin…" }).click();
  const card = page.getByRole("article", { name: "Gift" });
  await card.getByLabel("Coins").fill("7");

  const play = await look(page);
  expect(play).toMatchObject({
    mapId: "map-village",
    variables: { "gift-coins": 7 },
    inventory: { "item-potion": 3 },
    heroName: { x: 58, y: 76 },
  });

  await card.getByRole("button", { name: "Remove" }).click();
  await page.getByText("No plugins are installed").waitFor();
  await page.keyboard.press("Control+s");
  await page.getByText("Project saved.").waitFor();
  expect(complaints).toEqual([]);
});

/** Starts the game, looks once it runs, and stops it. */
async function look(page: Page) {
  const dialog = await startPlaytest(page);
  await expect
    .poll(() => page.evaluate(() => window.halvaneGame?.debug?.snapshot().inventory))
    .toHaveProperty("item-potion", 3);
  const seen = await page.evaluate(() => {
    const { state, children } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    const { mapId, inventory } = window.halvaneGame!.debug!.snapshot();
    const shown = children.list.flatMap((object) => ("list" in object ? (object.list as object[]) : []));
    const heroName = shown.find((object) => "text" in object && object.text === "Mira") as
      | { x: number; y: number }
      | undefined;
    return {
      mapId,
      inventory,
      variables: state.variables,
      heroName: heroName && { x: heroName.x, y: heroName.y },
    };
  });
  await dialog.getByRole("button", { name: "Stop Playtest" }).click();
  return seen;
}

/** Gives potions when a game starts, and coins as many as the author says. */
async function writeGiftPlugin(): Promise<string> {
  const folder = join(await mkdtemp(join(tmpdir(), "halvane-plugin-")), "gift");
  await mkdir(folder);
  const coins = { key: "coins", label: "Coins", type: "number", variableId: "gift-coins", defaultValue: 1 };
  const manifest = {
    id: "studio.gift",
    name: "Gift",
    version: "1.0.0",
    engine: { minimumVersion: "0.1.0" },
    permissions: ["events"],
    hooks: [{ hook: "game-start", commonEventId: "gift-potions" }],
    configuration: [coins],
    contributes: { commonEventIds: ["gift-potions"], variableIds: ["gift-coins"] },
  };
  const potions = { type: "giveItem", itemId: "item-potion", amount: 3 };
  const contributions = {
    commonEvents: [{ id: "gift-potions", name: "Gift", trigger: "manual", commands: [potions] }],
    variables: [{ id: "gift-coins", name: "Coins", type: "number", defaultValue: 0 }],
  };
  await writeFile(join(folder, "plugin.json"), JSON.stringify(manifest));
  await writeFile(join(folder, "contributions.json"), JSON.stringify(contributions));
  return folder;
}

import { cp, mkdir, mkdtemp, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import { SMALL_PACK } from "@halvane/shared/content/packs/fixtures/small-pack";
import { packAssets } from "@halvane/shared/content/packs/pack-assets";
import { packAssetRoot } from "@halvane/shared/content/packs/pack-paths";
import { packTilesetPlans } from "@halvane/shared/content/packs/planning/world";
import { toneWave } from "@halvane/shared/fixtures/small-project-files";
import type { Asset } from "@halvane/shared/model/assets";
import { PNG } from "pngjs";
import { build, type Plugin } from "vite";
import { afterAll, beforeAll, expect, it } from "vitest";
import { passFrames } from "../../runtime/e2e/served-game";
import { chooseFromMenu } from "./choose-from-menu";
import { type Editor, launchEditor } from "./driver";
import { meadowCell, openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";
import { startPlaytest } from "./start-playtest";

const EDITOR_FOLDER = join(import.meta.dirname, "..");

let folder: string;
let editor: Editor | undefined;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), "halvane-pack-"));
});
afterAll(async () => {
  await editor?.kill();
});

it("imports a pack, plays in its room, and undoes the import in one step", async () => {
  await writePackFiles();
  editor = await launchEditor({ application: await buildEditorWithSmallPack() });
  const { page } = editor;
  const complaints: string[] = [];
  page.on("pageerror", (error) => complaints.push(error.message));
  await openProjectFolder(editor, await writeMapProject());

  const openDialog = async () => {
    await chooseFromMenu(page, "Project", "Import Genre Pack…");
    return page.getByRole("dialog", { name: "Import Genre Pack" });
  };
  const dialog = await openDialog();
  await dialog.getByText("15 assets · 1 maps · 1 rooms · 3 database entries · 1 tracks").waitFor();
  await dialog.getByRole("button", { name: "Import Pack" }).click();
  await dialog.waitFor({ state: "hidden" });
  await page
    .getByText(/^Imported The Hut: 15 assets, .*, and 15 files copied\./)
    .first()
    .waitFor();
  await openDialog();
  await dialog.getByText("Already in this project.").waitFor();
  expect(await dialog.getByRole("button", { name: "Import Pack" }).isDisabled()).toBe(true);
  await page.keyboard.press("Escape");

  // Another tileset with the pack's picture gets the pack's tiles and collision.
  await openTool(page, "Tileset Editor");
  await page.locator("[data-field=tileset]").selectOption({ label: "Contours" });
  await page.locator("[data-field=tileset-asset]").selectOption({ label: "Hut Yard Tiles" });
  await page.getByRole("tab", { name: "Meadow" }).click();
  await page.getByTitle(/^Logs/).first().click();
  const moveTo = async (x: number, y: number) => page.mouse.move(...(await meadowCell(page, x, y)));
  await moveTo(12, 8);
  await page.mouse.down();
  await moveTo(12, 12);
  await page.mouse.up();

  const play = await startPlaytest(page);
  await page.evaluate(() => window.halvaneGame!.debug!.transfer("map-meadow", 10, 10));
  const hero = () => page.evaluate(() => window.halvaneGame!.debug!.snapshot().position);
  await expect.poll(hero).toMatchObject({ x: 10, y: 10 });
  await page.keyboard.down("d");
  await passFrames(page, 90);
  await page.keyboard.up("d");
  expect(Math.round((await hero()).x)).toBe(11);
  await page.evaluate(() => window.halvaneGame!.debug!.transfer("map-hut-yard", 4, 5));
  await expect.poll(hero).toMatchObject({ x: 4, y: 5 });
  // The hut's door is closed until the player uses it.
  await page.keyboard.down("w");
  await passFrames(page, 60);
  expect((await hero()).y).toBeGreaterThan(4);
  await expect
    .poll(async () => {
      const { y } = await hero();
      // Presses the key only in front of the door. Further inside, it would open the chest.
      if (y > 4) await page.keyboard.press("e");
      return y;
    })
    .toBeLessThan(2.5);
  await page.keyboard.up("w");
  await page.keyboard.press("d");
  await page.keyboard.press("e");
  await page.locator(".runtime-dialogue").getByText("Twelve coins, saved for winter.").waitFor();
  expect(
    await page.evaluate(() => (window.halvaneGame!.game.scene.scenes[0] as GameScene).state.currency),
  ).toBe(12);
  await play.getByRole("button", { name: "Stop Playtest" }).click();

  for (const _ of ["wall", "picture", "pack"]) await page.keyboard.press("Control+z");
  await page.getByRole("button", { name: "Hut Yard" }).first().waitFor({ state: "hidden" });
  await openDialog();
  await dialog.getByText("15 assets").waitFor();
  expect(complaints).toEqual([]);
});

/** Writes all pictures in one color, and one short sound for all music. */
async function writePackFiles(): Promise<void> {
  const sound = toneWave(440, 0.1);
  const root = join(folder, "templates", packAssetRoot(SMALL_PACK.id));
  for (const asset of packAssets(SMALL_PACK, packTilesetPlans(SMALL_PACK))) {
    await mkdir(dirname(join(root, asset.path)), { recursive: true });
    await writeFile(join(root, asset.path), asset.type === "image" ? plainPicture(asset) : sound);
  }
}

function plainPicture({ metadata: { width = 1, height = 1 } }: Asset): Buffer {
  const png = new PNG({ width, height });
  png.data.fill(0xa0);
  return PNG.sync.write(png);
}

/**
 * The list of packs is fixed when the editor is built, so this test builds its own editor. The editor finds its
 * templates two folders above itself.
 */
async function buildEditorWithSmallPack(): Promise<string> {
  const application = join(folder, "apps/editor");
  await cp(join(EDITOR_FOLDER, "dist"), join(application, "dist"), { recursive: true });
  await cp(join(EDITOR_FOLDER, "package.json"), join(application, "package.json"));
  for (const part of ["host", "page"]) {
    await build({
      configFile: join(EDITOR_FOLDER, `vite.${part}.config.ts`),
      plugins: [onlySmallPack],
      build: { outDir: join(application, "dist", part), emptyOutDir: true },
    });
  }
  return application;
}

const onlySmallPack: Plugin = {
  name: "only-small-pack",
  enforce: "pre",
  load: (id) =>
    id.endsWith("/content/packs/registry.ts")
      ? `import { SMALL_PACK } from "./fixtures/small-pack";
         export const PACKS = [SMALL_PACK];
         export const findGenrePack = (id) => PACKS.find((pack) => pack.id === id);`
      : undefined,
};

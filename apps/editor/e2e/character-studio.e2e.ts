import { mkdtemp, readdir, readFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, it } from "vitest";
import { chooseFromMenu } from "./choose-from-menu";
import { createProject } from "./create-project";
import { type Editor, launchEditor } from "./driver";
import { openTool } from "./open-tool";
import { startPlaytest } from "./start-playtest";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("makes an actor from an illustrated character, and gives the hero the same appearance", async () => {
  const parent = await mkdtemp(join(tmpdir(), "halvane-characters-"));
  editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: parent } });
  const { page } = editor;
  await createProject(page, { template: "blank" });

  await chooseFromMenu(page, "Tools", "Character Studio");
  await page.getByRole("button", { name: /^Lyra · Ranger/ }).click();
  await openTool(page, "Event Editor");
  await page.getByRole("tab", { name: "Character Studio" }).click();
  await page.getByRole("heading", { name: "Lyra · Ranger" }).waitFor();
  await page.getByLabel("New character name").fill("Marla");
  await page.getByRole("button", { name: "Add playable character" }).click();
  await page.getByText(/^Marla added to Actors with /).waitFor();
  await page.getByLabel("Apply appearance to actor").selectOption("Hero");
  await page.getByRole("button", { name: "Apply appearance" }).click();
  await page.getByText("Applied Lyra · Ranger to Hero.").waitFor();

  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
  const files = await readdir(parent, { recursive: true });
  expect(files).toContainEqual(expect.stringMatching(/sprite-lyra-walk\.png$/));
  const database = files.find((file) => /actors\.json$/.test(file))!;
  const actors = JSON.parse(await readFile(join(parent, database), "utf8"));
  expect(JSON.stringify(actors)).toContain('"Marla"');

  await startPlaytest(page);
  await page.keyboard.down("d");
  // Pictures become textures when they are first drawn.
  const drawnPictures = () => page.evaluate(() => window.halvaneGame?.game.textures.getTextureKeys() ?? []);
  await expect.poll(drawnPictures).toContainEqual(expect.stringContaining("lyra-walk"));
  await page.keyboard.up("d");
});

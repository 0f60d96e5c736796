/*
 * Runs one long scenario in the real editor: an old sample game is written to disk, opened,
 * migrated, played, undone, redone, saved and reopened, and finally its backup is opened. The
 * steps build on each other, so their order matters. What the test reads from disk early on, the
 * painted picture and the backup's name, is compared or opened near the end.
 */
import { mkdir, mkdtemp, readdir, readFile, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { createLegacyPictures } from "@halvane/shared/content/migrations/fixtures/legacy-pictures";
import { createOldSample } from "@halvane/shared/content/migrations/fixtures/old-sample";
import { PNG } from "pngjs";
import { afterAll, expect, it } from "vitest";
import { saveProject } from "../src/host/project/save-project";
import { acceptDialogs } from "./accept-dialogs";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder } from "./map-project";
import { startPlaytest } from "./start-playtest";

const EDITED = "assets/sprites/crawler.png";

/**
 * Kept outside the test so that afterAll can stop the editor even when an expectation fails
 * halfway. It stays undefined if the launch itself fails.
 */
let editor: Editor | undefined;

afterAll(() => editor?.kill());

/** Writes a sample game from an earlier version, in which the author has painted over one picture. */
async function writeOldSample(): Promise<string> {
  const root = await mkdtemp(join(tmpdir(), "halvane-old-"));
  for (const { asset, bytes } of createLegacyPictures()) {
    const file = join(root, asset.path);
    await mkdir(dirname(file), { recursive: true });
    const png = PNG.sync.read(Buffer.from(bytes));
    // Four bytes make a pixel, so 64 bytes turn the first 16 pixels opaque white.
    if (asset.path === EDITED) png.data.fill(255, 0, 64);
    // The other pictures keep their exact bytes, since encoding the same pixels again can give a
    // different file.
    await writeFile(file, asset.path === EDITED ? PNG.sync.write(png) : bytes);
  }
  await saveProject(root, createOldSample(), { backup: false });
  return root;
}

/**
 * The menu's name must match exactly, because a plain string would also match buttons that merely
 * contain it.
 */
const chooseFrom = async ({ page }: Editor, menu: string, item: RegExp) => {
  await page.getByRole("button", { name: menu, exact: true }).click();
  await page.getByRole("menuitem", { name: item }).click();
};

it("updates an old sample game to the current art and keeps the author's changes", async () => {
  const root = await writeOldSample();
  const edited = await readFile(join(root, EDITED));
  editor = await launchEditor();
  const { page } = editor;
  const failures: string[] = [];
  page.on("pageerror", (error) => failures.push(error.message));
  const messages = acceptDialogs(page);
  const title = page.locator(".project-title");
  await openProjectFolder(editor, root);
  await page.getByRole("button", { name: "Toggle inspector" }).click();
  // This change isn't saved before the migration, so finding the name in the backup at the end
  // shows that the backup includes unsaved edits.
  await page.getByLabel("Map name", { exact: true }).fill("Old Meadow");

  // The migration is refused while there are unsaved pixels, because its backup can't contain them.
  await chooseFrom(editor, "Tools", /Sprite & Animation Studio/);
  await page.getByRole("button", { name: "Paint pixels" }).click();
  await page.getByRole("img", { name: "Pixel canvas" }).click();
  await chooseFrom(editor, "Tools", /Migrate Legacy Placeholder Visuals/);
  // The array grows as dialogs appear, hence the polling. Expecting exactly one entry also rules
  // out other dialogs up to here.
  await expect.poll(() => messages).toEqual([expect.stringContaining('Press "Save sheet"')]);
  await page.getByRole("button", { name: "Revert" }).click();
  // The migration would be refused again if it started before this notice is gone.
  await page.getByText("Unsaved pixel changes").waitFor({ state: "detached" });

  await chooseFrom(editor, "Tools", /Migrate Legacy Placeholder Visuals/);
  await page.getByRole("button", { name: "Toggle output" }).click();
  await page
    .getByText(/Visual migration completed: 35 references migrated/)
    .first()
    .waitFor();
  // Takes the name that sorts last, and does so before the later save.
  const [backup] = await readdir(join(root, ".halvane/backups")).then((names) => names.sort().reverse());

  const dialog = await startPlaytest(page);
  // With "void" the callback returns nothing, so evaluate doesn't wait for the event, whose
  // message is still to be read and closed.
  await page.evaluate(() => void window.halvaneGame!.debug!.runEvent("event-guide"));
  await dialog.getByText("Tobble, wake up!").waitFor();
  await dialog.getByRole("button", { name: "Stop Playtest" }).click();

  // A single undo must bring back the old title, and the redo restores the migrated state that is
  // then saved.
  await page.keyboard.press("Control+z");
  await expect.poll(() => title.textContent()).toContain("Nerio vs Zombies");
  await page.keyboard.press("Control+y");
  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
  await chooseFrom(editor, "File", /Close Project/);
  await openProjectFolder(editor, root);
  await expect.poll(() => title.textContent()).toContain("Tobble vs. Zombies");
  // The painted picture must be the same byte for byte, and the enemies must still refer to its
  // asset.
  expect(await readFile(join(root, EDITED))).toEqual(edited);
  expect(await readFile(join(root, "data/enemies.json"), "utf8")).toContain('"asset-crawler"');
  expect(await readFile(join(root, "data/locales.json"), "utf8")).toContain(
    '"actor.actor-tobble.name": "Nério"',
  );
  await page.getByRole("button", { name: "Stamp" }).click();
  await page.getByRole("button", { name: /^Chest by the water/ }).click();

  await chooseFrom(editor, "File", /Close Project/);
  // The backup opens like a project of its own and still has the old title.
  await openProjectFolder(editor, join(root, ".halvane/backups", backup!));
  await expect.poll(() => title.textContent()).toContain("Nerio vs Zombies");
  await page.getByText("Old Meadow").first().waitFor();
  await page.getByRole("alert").filter({ hasText: "This is a backup" }).waitFor();
  // Checked last, so that uncaught page errors from the whole run count.
  expect(failures).toEqual([]);
});

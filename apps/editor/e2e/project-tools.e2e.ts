/*
 * Prepares a game's settings, interface and translations as an author would, fixes reported issues
 * on the way, and then plays the game to see whether the changes arrive there. The project starts
 * with a picture that doesn't exist, and the page runs under a German locale. The steps share one
 * open project: the starting map and the position of the name widget, set early on, are what
 * `look` reads from the running game near the end. Page errors are collected throughout and must
 * be absent after the save.
 */
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { type Editor, launchEditor } from "./driver";
import { createMapProject, openProjectFolder, writeMapProject } from "./map-project";
import { openTool } from "./open-tool";
import { startPlaytest } from "./start-playtest";
import { expectNumbersAsMeant } from "./typed-numbers";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("sets up a game's settings, interface and languages, and fixes its issues", async () => {
  editor = await launchEditor();
  const { page } = editor;
  const complaints: string[] = [];
  page.on("pageerror", (error) => complaints.push(error.message));
  // As on some Swiss computers, texts have a decimal comma, but number fields a decimal point.
  const language = await page.context().newCDPSession(page);
  // Set before the reload, so that the editor starts up under this locale. A change afterwards
  // could miss texts and formats that were already prepared.
  await language.send("Emulation.setLocaleOverride", { locale: "de" });
  await page.reload();
  // An earlier version of the editor has removed the picture of a stamp's character.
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
  await page.getByRole("button", { name: "Gameplay" }).click();
  await expectNumbersAsMeant(page.getByLabel("Counter damage multiplier"));
  await page.getByRole("button", { name: "General" }).click();

  await openTool(page, "Validation");
  // The 0 entered above is reported as an issue under the path of its setting. Opening the issue
  // must lead back to the field, even though the settings were left in another section.
  await page.getByRole("button", { name: "Open manifest.settings.saveSlots" }).click();
  await page.getByLabel("Save slots").fill("5");
  await openTool(page, "Validation");
  const clear = page.getByRole("button", { name: "Clear missing picture" });
  await clear.click();
  await clear.waitFor({ state: "detached" });

  await openTool(page, "GUI Editor");
  const name = page.getByRole("button", { name: "Name", exact: true });
  // The press lands 5 pixels inside the widget and the release at 55 and 75, which drags it by 50
  // to the right and 70 down. The intermediate steps make it a drag rather than a jump.
  const place = (await name.boundingBox())!;
  await page.mouse.move(place.x + 5, place.y + 5);
  await page.mouse.down();
  await page.mouse.move(place.x + 55, place.y + 75, { steps: 8 });
  await page.mouse.up();
  // A shaky press leaves the widget in place.
  await page.mouse.down();
  await page.mouse.move(place.x + 57, place.y + 75);
  await page.mouse.up();
  // Both coordinates must be unchanged by the second press, which moved by only 2 pixels. The same
  // 58 and 76 are expected in the running game below.
  expect([
    await page.getByLabel("X", { exact: true }).inputValue(),
    await page.getByLabel("Y", { exact: true }).inputValue(),
  ]).toEqual(["58", "76"]);

  await openTool(page, "Translations");
  await page.getByPlaceholder("fr", { exact: true }).fill("pt");
  await page.getByRole("button", { name: "Add Language" }).click();
  // The first typed letter already makes the text a translated one. The row must still stay until
  // typing ends, or the remaining letters would be lost.
  await page.getByLabel("Untranslated only").check();
  await page.getByLabel("Project / title in pt").click();
  await page.keyboard.type("O salgueiro");
  expect(await page.getByLabel("Project / title in pt").inputValue()).toBe("O salgueiro");
  await page.getByText(/^1 \/ \d+ \(/).waitFor();

  // Scrolling away doesn't interrupt typing, and visiting another tool keeps the language.
  await page.getByLabel("Show the Halvane interface instead").check();
  const rows = page.getByRole("textbox", { name: / in pt$/ });
  const last = rows.last();
  await rows.first().click();
  await page.keyboard.type("Um");
  // Remembers the label itself, because `last` is looked up anew on each use and would find a
  // different row after scrolling. Once the row with this label is gone, the list has really moved
  // on.
  const lastPlace = await last.getAttribute("aria-label");
  await page.mouse.wheel(0, 5000);
  await page.getByLabel(lastPlace!, { exact: true }).waitFor({ state: "detached" });
  await page.keyboard.type(" dois");
  expect(await page.locator("textarea:focus").inputValue()).toBe("Um dois");
  await openTool(page, "Project Settings");
  await openTool(page, "Translations");
  expect(await page.getByRole("combobox", { name: "Language" }).inputValue()).toBe("pt");

  // The map is the one chosen as the starting map, and the position is the one from the GUI
  // Editor.
  expect(await look(page)).toEqual({ mapId: "map-village", heroName: { x: 58, y: 76 } });

  await page.keyboard.press("Control+s");
  await page.getByText("Project saved.").first().waitFor();
  expect(complaints).toEqual([]);
});

/** Starts the game, reads its state once it runs, and stops it. */
async function look(page: Page) {
  const dialog = await startPlaytest(page);
  const seen = await page.evaluate(() => {
    const { children } = window.halvaneGame!.game.scene.scenes[0] as GameScene;
    const { mapId } = window.halvaneGame!.debug!.snapshot();
    // Looks one level deep, into the containers of the scene, where the widget with the hero's
    // name is found by its text. Without such a text, `heroName` stays undefined and the
    // comparison above fails.
    const shown = children.list.flatMap((object) => ("list" in object ? (object.list as object[]) : []));
    const heroName = shown.find((object) => "text" in object && object.text === "Mira") as
      | { x: number; y: number }
      | undefined;
    return { mapId, heroName: heroName && { x: heroName.x, y: heroName.y } };
  });
  await dialog.getByRole("button", { name: "Stop Playtest" }).click();
  return seen;
}

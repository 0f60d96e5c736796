/*
 * Plays one long session of an author who types, saves and undoes without pausing, and compares
 * the project on disk after each stage. `savedEvents` reads the files with the host's own reader,
 * so the checks don't depend on what the editor shows. The stages build on each other: the letter
 * and Aya come first, then her copies, a test play, and finally closing with an unfinished
 * sentence. The state stored in `made` is the measure for the end, when nothing but that sentence
 * may have been added.
 */
import { mkdtemp, readdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Page } from "playwright-core";
import { afterEach, expect, it } from "vitest";
import { PROJECT_FILENAME } from "../src/host/project/project-index";
import { readProject } from "../src/host/project/read-project";
import { createProject } from "./create-project";
import { type Editor, launchEditor } from "./driver";

let editor: Editor | undefined;

afterEach(() => editor?.kill());

/**
 * The line breaks matter: both the item's description and the game's menu have to keep them.
 */
const LETTER = "Dear traveller,\nthe well is dry.\nAya";
/**
 * Trimmed, because the saved lines are joined with single spaces and have none at the end.
 */
const TALE = "Once there was a valley where it rained on market days only. ".repeat(6).trim();

/** Next to the hero of a new project. */
const AYA = { x: 6, y: 10 };

/** The names, positions and commands of all events. */
async function savedEvents(root: string) {
  // Reads only the first page of each event. The order of maps and events is part of the result,
  // so comparing two results also notices events that changed places.
  const { bundle } = await readProject(join(root, PROJECT_FILENAME));
  return bundle.maps.flatMap((map) =>
    map.events.map(({ name, x, y, pages }) => ({
      name,
      place: [map.name, x, y],
      commands: pages[0]!.commands,
    })),
  );
}

/**
 * Callers read the files right after this, so it waits for the button named exactly "Save" before
 * it returns.
 */
async function save(page: Page): Promise<void> {
  await page.keyboard.press("Control+s");
  await page.getByRole("button", { name: "Save", exact: true }).waitFor();
}

it("keeps all work through hurried edits, undone steps and closing in the middle of a sentence", async () => {
  const parent = await mkdtemp(join(tmpdir(), "halvane-kept-"));
  editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: parent } });
  const { page } = editor;
  await createProject(page);
  await page.getByRole("toolbar", { name: "Map tools" }).waitFor();
  // The editor names the project's folder itself. The parent is new and empty, so its first entry
  // is the project.
  const [folder] = await readdir(parent);
  const root = join(parent, folder!);

  // Creates a letter as an item, and a villager who gives it to the player and then tells a long tale.
  await page.getByRole("button", { name: "Items & Equipment", exact: true }).click();
  await page.getByRole("button", { name: "Create entry" }).click();
  await page.getByLabel("Name", { exact: true }).fill("Letter");
  await page.getByLabel("Description").fill(LETTER);
  await page.getByRole("button", { name: "Event Editor", exact: true }).click();
  await page.getByRole("button", { name: "Create event" }).click();
  // Types without clicking a field, so the new event's name must already have the focus.
  await page.keyboard.type("Aya");
  await page.getByLabel("Tile X").fill(String(AYA.x));
  await page.getByLabel("Tile Y").fill(String(AYA.y));
  const commands = page.getByRole("tree", { name: "Commands" });
  await page.getByRole("button", { name: "＋ Add Command" }).click();
  await page.keyboard.type("Here is");
  // Saves in the middle of the sentence and types on at once. The save must neither take the focus
  // nor drop letters, or the text checked below would be incomplete.
  await page.keyboard.press("Control+s");
  await page.keyboard.type(" a letter.");
  await page.keyboard.press("Control+Enter");
  // The first letter goes to the command list and the rest to whatever has the focus then, so "i"
  // and "tem" together must find the item command.
  await commands.press("i");
  await page.keyboard.type("tem");
  await page.keyboard.press("Enter");
  await page.getByRole("dialog").getByRole("combobox", { name: "Item" }).selectOption({ label: "Letter" });
  await page.keyboard.press("Control+Enter");
  await commands.press("s");
  await page.keyboard.type("crolling text");
  await page.keyboard.press("Enter");
  // Inserts the whole tale at once, without single key presses.
  await page.keyboard.insertText(TALE);
  await page.keyboard.press("Control+Enter");
  await save(page);
  const [aya] = (await savedEvents(root)).filter(({ name }) => name === "Aya");
  expect(aya).toMatchObject({
    place: ["Starter Field", AYA.x, AYA.y],
    commands: [{ text: "Here is a letter." }, { type: "giveItem" }, { type: "scrollingText" }],
  });
  const [, , tale] = aya!.commands;
  // The tale is stored as several lines. Joined with spaces they must give the original, so no
  // word may be lost or cut where a line ends. Any other command type yields `false` and fails.
  expect(tale?.type === "scrollingText" && tale.lines.join(" ")).toBe(TALE);

  // Duplicates the villager, undoes and redoes that, and adds another one in the cellar.
  await page.getByRole("button", { name: "Duplicate", exact: true }).click();
  await page.getByLabel("Event name").fill("Mia");
  await page.keyboard.press("Enter");
  await page.getByRole("tab", { name: "Starter Field" }).click();
  await page.keyboard.press("Control+c");
  // Four steps back and four forward must end in the state before, with Mia still there under her
  // new name.
  for (const key of ["z", "z", "z", "z", "y", "y", "y", "y"]) await page.keyboard.press(`Control+${key}`);
  await page.getByRole("button", { name: "Create Map", exact: true }).click();
  await page.keyboard.type("Cellar");
  await page.keyboard.press("Enter");
  await page.getByLabel("Cellar tile map").hover({ position: { x: 90, y: 90 } });
  await page.keyboard.press("Control+v");
  await save(page);
  const made = await savedEvents(root);
  // Compares by the start of the name, so a pasted copy may have an addition to it.
  const sisters = made.filter(({ name }) => name.startsWith("Mia"));
  expect(sisters.map(({ place }) => place[0])).toEqual(["Starter Field", "Cellar"]);
  for (const { commands } of sisters) expect(commands).toEqual(aya!.commands);

  // The game shows the letter's text as it was written.
  await page.keyboard.press("F6");
  const talk = page.locator(".runtime-dialogue");
  // Repeats the key until the speech shows, because the game may still be starting. Aya stands
  // next to the hero, so no walking is needed.
  await expect
    .poll(async () => {
      await page.keyboard.press("e");
      return talk.isVisible();
    })
    .toBe(true);
  await talk.getByText("Here is a letter.").waitFor();
  await page.keyboard.press("Enter");
  // The first key press only ends the speech, so this presses Escape again until the menu is open.
  const items = page.getByRole("menuitem", { name: "Items" });
  const openMenu = async () => {
    if (!(await items.isVisible())) await page.keyboard.press("Escape");
    return items.isVisible();
  };
  await expect.poll(openMenu, { interval: 500 }).toBe(true);
  await items.click();
  const letter = page.getByRole("menuitem", { name: "Letter" });
  // `innerText` contains line breaks as they are displayed, so this fails if the menu runs the
  // letter's lines together.
  await expect.poll(() => letter.innerText()).toContain(LETTER);
  await page.keyboard.press("F8");

  // Closes the editor in the middle of a sentence.
  await page.getByRole("button", { name: "Event Editor", exact: true }).click();
  await page.getByRole("button", { name: "＋ Add Command" }).click();
  await page.keyboard.type("And one more");
  // Closes normally instead of killing, and nothing was saved since the sentence was typed. It can
  // reach the disk only if closing saves it.
  expect(await editor.close()).toBe(0);
  const found = await savedEvents(root);
  const isLast = (command: EventCommand) => command.type === "showText" && command.text === "And one more";
  expect(found.flatMap(({ commands }) => commands.filter(isLast))).toHaveLength(1);
  const before = found.map((event) => ({
    ...event,
    commands: event.commands.filter((command) => !isLast(command)),
  }));
  // Without the last sentence, everything must equal the state before the test play, so neither
  // playing nor closing may change anything else.
  expect(before).toEqual(made);
});

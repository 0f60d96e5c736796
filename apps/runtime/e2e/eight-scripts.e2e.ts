/*
 * Serves one exported project to two browser engines and checks text in several scripts:
 * direction, fonts, clipping, alignment and typed input. The project is changed at module level,
 * before `beforeAll` exports it, so the fonts, shop items and settings below are part of the
 * served game. `shown` turns a script into commands with selectors, `expectOwnDirections` goes
 * through them, and its callback decides which engine runs `runsToTheLeft`. The first test opens
 * the shared `browser` that the second and third reuse, so these can't run without it.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { Asset } from "@halvane/shared/model/assets";
import type { EventCommand } from "@halvane/shared/model/commands";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { Browser, Page } from "playwright-core";
import { PNG } from "pngjs";
import { afterAll, beforeAll, expect, it } from "vitest";
import { hasSafariEngine } from "../../../scripts/safari-engine";
import type { GameScene } from "../src/scenes/game-scene";
import { beginNewGame, exportedFiles, openBrowser, type ServedGame, serveGame } from "./served-game";
import { WebKitPage } from "./webkit-page";
import { EIGHT_SCRIPTS, type Script } from "./words-in-eight-scripts";

const REPOSITORY = join(import.meta.dirname, "../../..");
const STARTER_ART = join(REPOSITORY, "templates/sample-action-rpg");
const LETTERS = join(REPOSITORY, "node_modules/@fontsource/sawarabi-gothic/files");
/** Each font contains one of the two characters of "勇者". */
const OWN_FONTS = ["sawarabi-gothic-90-400-normal.woff2", "sawarabi-gothic-116-400-normal.woff2"];
const JAPANESE = EIGHT_SCRIPTS.japanese!;
const HERO = "actor-hero";

/**
 * The first test expects this language in the page's `lang` attribute.
 */
const project = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, defaultLanguage: "ja" });
project.manifest.gameTitle = JAPANESE.name;
// Only the dot of a file name is replaced in its id, as in
// "asset-sawarabi-gothic-90-400-normal-woff2". The path must equal the key under which `beforeAll`
// serves the file's bytes.
project.assets.push(
  ...OWN_FONTS.map(
    (file): Asset => ({
      id: `asset-${file.replace(/\W/g, "-")}`,
      name: file,
      type: "font",
      category: "fonts",
      path: `assets/fonts/${file}`,
      tags: [],
      favorite: false,
      source: "imported",
      metadata: { role: "font" },
    }),
  ),
);
// Merges into the settings, so that the other accessibility options keep their defaults.
Object.assign(project.manifest.settings.accessibility, { instantText: true });
/** The shop's items, one for each script. */
const wares = Object.entries(EIGHT_SCRIPTS).map(([script, { item }]) => ({
  ...project.database.items[0]!,
  id: `item-${script}`,
  name: item,
}));
// `shown` opens the shop with the ids of all these items, so they must be in the database before
// the export.
project.database.items.push(...wares);

let game: ServedGame;
let browser: Browser | undefined;
const safari = new WebKitPage();

// Builds pairs of path and bytes, which `Object.fromEntries` turns into files beside the exported
// ones.
beforeAll(async () => {
  const fonts = OWN_FONTS.map(async (file) => [`assets/fonts/${file}`, await readFile(join(LETTERS, file))]);
  game = await serveGame(
    { ...exportedFiles(project), ...Object.fromEntries(await Promise.all(fonts)) },
    STARTER_ART,
  );
});
// The browser is missing if the first test didn't run, and the game if serving it failed, hence
// the optional calls.
afterAll(() => Promise.all([browser?.close(), safari.close(), game?.close()]));

/** The fonts that draw the text, and whether they come from the game. */
async function fontsOf(page: Page, place: string, text: string) {
  // Playwright offers these sessions for Chromium only, so this can't be used with `safari`.
  const session = await page.context().newCDPSession(page);
  // The text is shown as the speaker's name. `void` drops the promise, which would settle only
  // after the message is closed, and nobody closes it here.
  await page.evaluate(
    ([speaker]) =>
      void window.halvaneGame!.debug!.runCommands([{ type: "showText", speaker: speaker!, text: "…" }]),
    [text],
  );
  await page.locator(place).getByText(text).waitFor();
  // The order matters: the CSS domain needs the DOM domain, and the query below needs the root
  // node from `DOM.getDocument`.
  await session.send("DOM.enable");
  await session.send("CSS.enable");
  const { root } = await session.send("DOM.getDocument");
  const { nodeId } = await session.send("DOM.querySelector", { nodeId: root.nodeId, selector: place });
  const { fonts } = await session.send("CSS.getPlatformFontsForNode", { nodeId });
  return fonts;
}

/** A command that shows texts, and a selector for each text. */
type Shown = [command: EventCommand, texts: Record<string, string>];

/**
 * The texts are found by their whole content, so a selector may match several elements, such as
 * all choices or both scrolling lines. Only the first choice and the first line are looked for.
 */
const shown = ({ name, message, choices, item }: Script): Shown[] => [
  [
    { type: "showText", speaker: name, text: message },
    { ".runtime-dialogue__speaker": name, ".runtime-dialogue__message": message },
  ],
  [
    { type: "showChoices", prompt: message, choices: choices.map((text) => ({ text, commands: [] })) },
    { ".runtime-dialogue__message": message, ".runtime-dialogue__choice": choices[0] },
  ],
  [
    { type: "scrollingText", lines: [message, item], speed: 1 },
    { ".runtime-scrolling-text__track p": message },
  ],
  [{ type: "openShop", title: item, itemIds: wares.map(({ id }) => id) }, { ".runtime-shop": item }],
];

/** Runs in the page: shows the texts and returns for each whether it runs from right to left. */
async function runsToTheLeft([command, texts]: Shown): Promise<boolean[]> {
  // The browser gets this function as source text, so it can't use constants or helpers of this
  // module. `GameScene` is only a type and disappears.
  const { game, debug } = window.halvaneGame!;
  const { ui } = game.scene.scenes[0] as GameScene;
  // Not awaited, because the texts have to be measured while the command is still showing them.
  void debug!.runCommands([command]);
  // Looks again in each frame until one text node holds exactly this text. It never gives up, so a
  // missing text, or one split over several nodes, ends in the test's timeout.
  const find = async (place: string, text: string): Promise<Node> => {
    for (;;) {
      for (const element of ui.root.querySelectorAll(place)) {
        const words = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
        while (words.nextNode()) if (words.currentNode.textContent === text) return words.currentNode;
      }
      await new Promise(requestAnimationFrame);
    }
  };
  const answers: boolean[] = [];
  for (const [place, text] of Object.entries(texts)) {
    const words = await find(place, text);
    // Measures a single letter by its index, so the result shows where it is drawn and not its
    // place in the string.
    const placeOf = (letter: number) => {
      const range = document.createRange();
      range.setStart(words, letter);
      range.setEnd(words, letter + 1);
      return range.getBoundingClientRect().left;
    };
    // With the first letter at 200 and the last at 120, the text runs to the left. This holds for
    // a text on one line, as a wrapped last letter would start from the edge again.
    answers.push(placeOf(text.length - 1) < placeOf(0));
  }
  // The same message is used by several commands. If it stayed open, the next call could find the
  // old text and measure that.
  ui.abandonDialogs();
  return answers;
}

async function expectOwnDirections(look: (texts: Shown) => Promise<boolean[]>): Promise<void> {
  for (const [script, words] of Object.entries(EIGHT_SCRIPTS)) {
    const isToTheLeft = ["hebrew", "arabic"].includes(script);
    for (const texts of shown(words)) {
      // One answer for each selector: `showText` in Hebrew expects [true, true], and `openShop`
      // only [true].
      const expected = Object.keys(texts[1]).map(() => isToTheLeft);
      // A soft expectation lets the remaining scripts run after a failure, and its label, such as
      // "arabic, openShop", tells them apart.
      expect.soft(await look(texts), `${script}, ${texts[0].type}`).toEqual(expected);
    }
  }
}

/** Whether the game draws the hero's whole name, with nothing cut off at the edges of its canvas. */
function isNameWhole(page: Page, name: string): Promise<boolean> {
  return page.evaluate(
    async ([actorId, text]) => {
      const { game, debug } = window.halvaneGame!;
      // Can be awaited, unlike the commands that show a dialog, since a new name needs no answer
      // from the player.
      await debug!.runCommands([{ type: "changeName", actorId, name: text }]);
      const scene = game.scene.scenes[0] as GameScene;
      // Objects inside containers are lifted out by one level. The list is made once, so the loop
      // below waits for one of these objects to take the new name, not for a new object.
      const texts = scene.children
        .getChildren()
        .flatMap((object) => ("list" in object ? object.list : object));
      // Objects without a text yield "undefined" here and don't match.
      const find = () =>
        (texts as Phaser.GameObjects.Text[]).find((object) => String(object.text).includes(text));
      while (!find()) await new Promise(requestAnimationFrame);
      const { canvas, context } = find()!;
      const { width, height } = canvas;
      // Reads the top and bottom rows. In a canvas 40 pixels high these are rows 0 and 39, and a
      // letter that touches one leaves values other than 0 there.
      const edges = [0, height - 1].map((y) => context.getImageData(0, y, width, 1).data);
      return edges.every((edge) => edge.every((value) => value === 0));
    },
    [HERO, name] as const,
  );
}

it("shows text in eight scripts, each in its own direction, with the project's language and fonts", async () => {
  browser = await openBrowser();
  const page = await browser.newPage();
  await beginNewGame(page, game);
  await expectOwnDirections((texts) => page.evaluate(runsToTheLeft, texts));
  for (const { name } of Object.values(EIGHT_SCRIPTS)) {
    expect.soft(await isNameWhole(page, name), name).toBe(true);
  }
  expect(await page.evaluate(() => document.documentElement.lang)).toBe("ja");
  // The array must have exactly one entry, so a fallback font that draws even one character fails
  // the test.
  expect(await fontsOf(page, ".runtime-dialogue__speaker", JAPANESE.name)).toMatchObject([
    { isCustomFont: true, glyphCount: JAPANESE.name.length },
  ]);
});

it("doesn't cut off marks above the first line, and aligns a question with its choices", async () => {
  const page = await browser!.newPage();
  await beginNewGame(page, game);
  const run = (command: EventCommand) =>
    page.evaluate((it) => void window.halvaneGame!.debug!.runCommands([it]), command);
  // Both lines are the same, with marks above the letters, so they must cover equally many pixel
  // rows unless the first is cut off.
  await run({ type: "showText", speaker: "", text: "ỔỖ\nỔỖ" });
  const message = page.locator(".runtime-dialogue__message");
  await message.waitFor();
  const lineHeight = await message.evaluate((box) => Number.parseFloat(getComputedStyle(box).lineHeight));
  const { x, y, height } = (await message.boundingBox())!;
  /** The number of pixel rows with parts of this line's letters, including the mark above them. */
  const rowsOf = async (line: number) => {
    // Counts from the bottom of the box. If that is at 300 and lines are 30 high, the lines start
    // at 240 and 270. The clip begins 4 pixels higher to include marks that rise above the line.
    const top = y + height - (2 - line) * lineHeight;
    const clip = { x, y: top - 4, width: 30, height: lineHeight };
    const { data, width } = PNG.sync.read(await page.screenshot({ clip }));
    // A pixel has four values in `data`, and the first, its red, decides whether it counts as part
    // of a letter.
    const isBright = (pixel: number) => data[4 * pixel]! > 140;
    const pixels = Array.from({ length: data.length / 4 }, (_, pixel) => pixel).filter(isBright);
    // Dividing by the width gives the row: in an image 30 pixels wide, pixels 31 and 45 both lie
    // in row 1 and count once.
    return new Set(pixels.map((pixel) => Math.floor(pixel / width))).size;
  };
  expect(await rowsOf(0)).toBe(await rowsOf(1));
  // Repeated, because one press may merely complete the text. The message must be gone before the
  // question opens.
  while (await message.isVisible()) await page.keyboard.press("Enter");

  const { message: prompt, choices } = EIGHT_SCRIPTS.arabic!;
  await run({ type: "showChoices", prompt, choices: choices.map((text) => ({ text, commands: [] })) });
  const beginningOf = async (text: string) => {
    const words = page.locator(".runtime-dialogue").getByText(text, { exact: true });
    // The range encloses the letters and not the whole box, whose right edge would say nothing
    // about alignment. Arabic begins at the right.
    return words.evaluate((box) => {
      const letters = document.createRange();
      letters.selectNodeContents(box);
      return letters.getBoundingClientRect().right;
    });
  };
  const distance = (await beginningOf(prompt)) - (await beginningOf(choices[0]));
  expect(Math.abs(distance)).toBeLessThan(40);
});

it("accepts full-width digits in a number input", async () => {
  const page = await browser!.newPage();
  await beginNewGame(page, game);
  await page.evaluate((variableId) => {
    void window.halvaneGame!.debug!.runCommands([{ type: "numberInput", variableId, digits: 4 }]);
  }, project.database.variables[0]!.id);
  const field = page.locator(".runtime-prompt input");
  // Selects the proposed value, so that the inserted digits replace it.
  await field.selectText();
  // Inserts text without key events, so the field can't rely on `keydown` to convert or reject
  // characters.
  await page.keyboard.insertText("１２");
  expect(await field.inputValue()).toBe("12");
  await page.keyboard.insertText("e");
  expect(await field.inputValue()).toBe("12");
});

it.skipIf(!hasSafariEngine())(
  "shows text in eight scripts in Safari's engine, and leaves Enter to input methods",
  async () => {
    const isThere = (place: string) =>
      safari.evaluate((there) => document.querySelector(there) !== null, place);
    await safari.open(game.url);
    await expect.poll(() => isThere(".title-menu")).toBe(true);
    await safari.evaluate(() => document.querySelector<HTMLElement>(".title-menu button")!.click());
    // The commands below need the running game scene, not the title screen.
    await expect.poll(() => isThere("[data-runtime-status=running]")).toBe(true);
    await expectOwnDirections(
      (texts) => safari.evaluate(runsToTheLeft, texts) as unknown as Promise<boolean[]>,
    );

    await safari.evaluate((actorId) => {
      void window.halvaneGame!.debug!.runCommands([{ type: "nameInput", actorId, maximumLength: 12 }]);
    }, HERO);
    await expect.poll(() => isThere(".runtime-prompt")).toBe(true);
    // Sends Enter as Safari's engine does when it ends an input method's composition. The game must ignore it.
    const isLeftAlone = await safari.evaluate(() => {
      // Key code 229 marks a key that an input method handles. `dispatchEvent` returns false if a
      // listener cancels the event, so true means that the game left it alone.
      const enter = { key: "Enter", code: "Enter", keyCode: 229, bubbles: true, cancelable: true };
      return document.activeElement!.dispatchEvent(new KeyboardEvent("keydown", enter));
    });
    expect([isLeftAlone, await isThere(".runtime-prompt")]).toEqual([true, true]);
    const pressEnter = async () => {
      await safari.keys(["keyDown", "Enter"], ["keyUp", "Enter"]);
      return isThere(".runtime-prompt");
    };
    // Presses a real Enter in each round until the prompt is gone, so it doesn't matter if an
    // early press is ignored.
    await expect.poll(pressEnter).toBe(false);
  },
);

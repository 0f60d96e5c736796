import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterAll, expect, it } from "vitest";
import { passFrames } from "../../runtime/e2e/served-game";
import { createProject } from "./create-project";
import { type Editor, launchEditor } from "./driver";
import { startPlaytest } from "./start-playtest";

const MAP = { columns: 30, rows: 20 };
/** The start position of the hero in a new project, and the wall in front of it. */
const START_COLUMN = 5;
const WALL = { column: 8, rows: [9, 10, 11] };

let editor: Editor | undefined;

afterAll(() => editor?.kill());

it("stops the hero at a wall that was just painted, and returns to the editor", async () => {
  const parent = await mkdtemp(join(tmpdir(), "halvane-playtest-"));
  editor = await launchEditor({ env: { HALVANE_E2E_PROJECT_PARENT: parent } });
  const { page } = editor;
  const failures: string[] = [];
  page.on("pageerror", (error) => failures.push(error.message));
  await createProject(page, { template: "blank", resolution: "640 × 360" });

  await page.getByRole("button", { name: "Collision", exact: true }).first().click();
  for (const row of WALL.rows) await clickCell(page, WALL.column, row);

  const dialog = await startPlaytest(page);
  await dialog.getByText("Running").waitFor();
  await expect.poll(() => heroColumn(page)).toBeCloseTo(START_COLUMN, 0);

  // Even on a slow machine, the hero stops at the wall in the end.
  await page.keyboard.down("d");
  await expect.poll(() => heroColumn(page)).toBeGreaterThan(WALL.column - 1.6);
  await passFrames(page, 60);
  expect(await heroColumn(page)).toBeLessThan(WALL.column - 0.6);
  await page.keyboard.up("d");

  // The game's keys don't change the map's tool, and Escape opens the game's menu.
  await page.keyboard.press("Escape");
  await page.keyboard.press("e");
  // The search doesn't open behind the game either, where it would take the keys.
  await page.keyboard.press("Control+k");
  expect(await page.getByLabel("Search tools and records").count()).toBe(0);
  // F8 ends the playtest even while the game's menu is open.
  await dialog.getByRole("dialog").waitFor();
  await page.keyboard.press("F8");
  await dialog.waitFor({ state: "detached" });
  expect(await page.locator(".map-status").textContent()).toContain("Collision");
  await page.keyboard.press("Control+z");
  await page.getByRole("button", { name: "Undo" }).first().waitFor();
  expect(failures).toEqual([]);
});

async function clickCell(page: Page, column: number, row: number) {
  const map = (await page.locator(".map-surface").boundingBox())!;
  await page.mouse.click(
    map.x + ((column + 0.5) / MAP.columns) * map.width,
    map.y + ((row + 0.5) / MAP.rows) * map.height,
  );
}

/** Returns the hero's column, read through the game's debug interface. */
function heroColumn(page: Page): Promise<number> {
  return page.evaluate(() => window.halvaneGame?.debug?.snapshot().position.x ?? -1);
}

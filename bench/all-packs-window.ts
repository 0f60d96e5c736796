/*
 * Measures the editor with a project that holds the sample game and every genre pack.
 * `writeProjectOfAll` writes that project to a temporary folder, and `withAll` hands it to
 * `inWindow` together with the round to measure. Each round returns its own time in milliseconds,
 * so preparation and cleanup within a round can stay out of the result.
 */
import { mkdtemp, rename, rmdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { ProjectService } from "../apps/editor/src/host/project/project-service";
import { copyGenrePackFiles } from "../apps/editor/src/host/shipped/genre-pack-files";
import type { Bench } from "./bench";
import { appears } from "./window/appears";
import { FRAME_MS, letterTime } from "./window/letter-time";
import {
  inWindow,
  type OpenEditor,
  openAgain,
  rename as renameMap,
  save,
  timeOf,
} from "./window/open-editor";

/**
 * Writes a project with the sample game and the contents of all genre packs: as much art as an author can have
 * without drawing any.
 */
async function writeProjectOfAll(): Promise<string> {
  const parent = await mkdtemp(join(tmpdir(), "halvane-bench-"));
  const service = new ProjectService(join(import.meta.dirname, "../templates"));
  const { rootPath, bundle } = await service.createSampleProject(parent);
  for (const { id } of PACKS) await copyGenrePackFiles(rootPath, id, service.shipped);
  // Each pack is installed into the bundle that the previous one returned, so the saved project
  // contains them all.
  await service.saveProject(
    PACKS.reduce((project, pack) => installGenrePack(project, pack).bundle, bundle),
    rootPath,
  );
  // The project moves out of its parent folder to a place beside it. Only then is the parent
  // empty, as `rmdir` requires, and a single folder is left.
  const alone = `${parent}-all`;
  await rename(rootPath, alone);
  await rmdir(parent);
  return alone;
}

/**
 * Opens a database list and puts the cursor in the name of its first entry, so that only the
 * letter itself is timed.
 */
async function letterIn({ page }: OpenEditor, list: string): Promise<number> {
  await page.getByRole("button", { name: list, exact: true }).first().click();
  await page.getByRole("article").getByLabel(/^Name/).first().click();
  return letterTime(page);
}

const withAll = (name: string, limitMs: number, round: (editor: OpenEditor) => Promise<number>): Bench =>
  inWindow(`all packs and the sample game: ${name}`, limitMs, round, writeProjectOfAll);

export const benches: Bench[] = [
  withAll("open", 3000, openAgain),
  withAll("save after an edit", 1000, async (editor) => {
    await renameMap(editor);
    return timeOf(() => save(editor));
  }),
  withAll("start a playtest", 2500, async ({ page }) => {
    const ms = await timeOf(async () => {
      await page.keyboard.press("F6");
      await appears(page, "[data-runtime-status=running]");
    });
    // Ending the playtest isn't timed. The dialog must be gone before the next round presses F6
    // again.
    await page.keyboard.press("F8");
    await page.getByRole("dialog").waitFor({ state: "detached" });
    return ms;
  }),
  withAll("type a letter in an enemy's name", FRAME_MS, (editor) => letterIn(editor, "Enemies")),
  withAll("type a letter in a skill's name", FRAME_MS, (editor) => letterIn(editor, "Skills")),
];

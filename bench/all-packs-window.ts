import { mkdtemp, rename, rmdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { ProjectService } from "../apps/editor/src/host/project/project-service";
import { copyGenrePackFiles } from "../apps/editor/src/host/shipped/genre-pack-files";
import type { Bench } from "./bench";
import { appears } from "./window/appears";
import {
  inWindow,
  type OpenEditor,
  openAgain,
  rename as renameMap,
  save,
  timeOf,
} from "./window/open-editor";

const FRAME_MS = 1000 / 60;

type BenchWindow = Window & { letterTimes: number[] };

/**
 * Writes a project with the sample game and the contents of all genre packs: as much art as an author can have
 * without drawing any.
 */
async function writeProjectOfAll(): Promise<string> {
  const parent = await mkdtemp(join(tmpdir(), "halvane-bench-"));
  const service = new ProjectService(join(import.meta.dirname, "../templates"));
  const { rootPath, bundle } = await service.createSampleProject(parent);
  for (const { id } of PACKS) await copyGenrePackFiles(rootPath, id, service.shipped);
  await service.saveProject(
    PACKS.reduce((project, pack) => installGenrePack(project, pack).bundle, bundle),
    rootPath,
  );
  const alone = `${parent}-all`;
  await rename(rootPath, alone);
  await rmdir(parent);
  return alone;
}

/** Types several letters and returns the median time that the page needs to process one and draw the result. */
async function letterIn({ page }: OpenEditor, list: string): Promise<number> {
  await page.getByRole("button", { name: list, exact: true }).first().click();
  await page.getByRole("article").getByLabel(/^Name/).first().click();
  await page.evaluate(() => {
    const times: number[] = [];
    (window as unknown as BenchWindow).letterTimes = times;
    window.onkeydown = () => {
      const pressedAt = performance.now();
      setTimeout(() => {
        const editMs = performance.now() - pressedAt;
        requestAnimationFrame(() => {
          const frameAt = performance.now();
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => times.push(editMs + performance.now() - frameAt);
          port2.postMessage(0);
        });
      });
    };
  });
  await page.keyboard.type(" and on", { delay: 100 });
  const times = await page.evaluate(() => (window as unknown as BenchWindow).letterTimes);
  return times.sort((one, other) => one - other)[Math.floor(times.length / 2)]!;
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
    await page.keyboard.press("F8");
    await page.getByRole("dialog").waitFor({ state: "detached" });
    return ms;
  }),
  withAll("type a letter in an enemy's name", FRAME_MS, (editor) => letterIn(editor, "Enemies")),
  withAll("type a letter in a skill's name", FRAME_MS, (editor) => letterIn(editor, "Skills")),
];

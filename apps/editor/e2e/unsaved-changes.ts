import { rename, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { listRelativeFiles } from "../src/host/files/relative-files";
import type { Editor } from "./driver";
import { openTool } from "./open-tool";

export const recoveryQuestion = (page: Page) => page.getByRole("dialog", { name: "Recovery Data Found" });

/** Makes saves and recovery copies fail. The editor may be writing to the folder at the same time. */
export async function blockCopies(root: string): Promise<void> {
  const folder = join(root, ".halvane");
  const block = async () => {
    await rm(folder, { recursive: true, force: true });
    await writeFile(folder, "");
    return true;
  };
  await rename(folder, `${folder}-away`);
  await expect.poll(() => block().catch(() => false)).toBe(true);
}

export async function unblockCopies(root: string): Promise<void> {
  const folder = join(root, ".halvane");
  await rm(folder);
  await rename(`${folder}-away`, folder);
}

/** Cancels closing the window, and returns the kind of question that the editor asked. */
export async function questionOnClosing(page: Page): Promise<string> {
  const asked = page.waitForEvent("dialog");
  await page.close({ runBeforeUnload: true });
  const question = await asked;
  await question.dismiss();
  return question.type();
}

export const openStudio = ({ page }: Editor) => openTool(page, "Sprite & Animation Studio");

/** The files of all recovery copies with painted pixels. */
export const paintedCopies = async (root: string) =>
  (await listRelativeFiles(join(root, ".halvane/recovery"))).filter((file) => file.endsWith(".gz"));

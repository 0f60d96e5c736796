import { expandGenrePack } from "@halvane/shared/content/packs/expand-pack";
import { listGenrePacks, PACKS } from "@halvane/shared/content/packs/registry";
import type { Bench } from "./bench";
import { appears } from "./window/appears";
import { inWindow, type OpenEditor, timeOf } from "./window/open-editor";

/** Measures how long the dialog takes to appear, and closes it once the contents of all packs are listed. */
async function lookAtPacks({ page }: OpenEditor): Promise<number> {
  await page.getByRole("button", { name: "Project", exact: true }).click();
  const entry = page.getByRole("menuitem", { name: "Import Genre Pack…" });
  await entry.waitFor();
  const ms = await timeOf(async () => {
    await entry.click();
    await appears(page, "[data-dialog=import-pack]");
  });
  await page
    .getByText(/\d tracks$/)
    .nth(PACKS.length - 1)
    .waitFor();
  await page.keyboard.press("Escape");
  return ms;
}

export const benches: Bench[] = [
  {
    name: "expand all genre packs",
    limitMs: 1000,
    // `listGenrePacks` returns copies, which aren't in the cache of expanded packs yet.
    prepare: () => ({ run: () => listGenrePacks().map((pack) => expandGenrePack(pack)) }),
  },
  inWindow("open the genre pack import", 200, lookAtPacks),
];

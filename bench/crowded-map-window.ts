/*
 * Measures the processor time, not the elapsed time, of opening the event editor on a crowded map.
 * The fixed waits in a round would otherwise dominate the result.
 */
import { createMapProject, writeMapProject } from "../apps/editor/e2e/map-project";
import type { Bench } from "./bench";
import { appears } from "./window/appears";
import { inWindow } from "./window/open-editor";
import { processorMs } from "./window/processor-time";

const EVENTS = 300;
/** Long enough for the event list to draw its pictures, which it does last. */
const DRAWN_AFTER_MS = 500;

function writeCrowdedProject(): Promise<string> {
  const project = createMapProject();
  const [meadow, village] = project.maps;
  // Copies one event with new ids and fills the map row by row: if it is 20 wide, event 45 is at
  // 5, 2.
  meadow!.events = Array.from({ length: EVENTS }, (_, index) => ({
    ...village!.events[0]!,
    id: `event-${index}`,
    spriteAssetId: "asset-hero",
    x: index % meadow!.width,
    y: Math.floor(index / meadow!.width),
  }));
  return writeMapProject(project);
}

export const benches: Bench[] = [
  inWindow(
    `processor time of opening an event on a map with ${EVENTS} events`,
    400,
    async ({ page, process }) => {
      await page.getByRole("tab", { name: "Meadow" }).click();
      // Drawing the list must be over before the first reading, or it would be counted too.
      await page.waitForTimeout(DRAWN_AFTER_MS);
      const before = processorMs(process.pid!);
      await page.getByRole("button", { name: "Event Editor" }).first().click();
      await appears(page, "canvas.event-mark");
      await page.waitForTimeout(DRAWN_AFTER_MS);
      return processorMs(process.pid!) - before;
    },
    writeCrowdedProject,
  ),
];

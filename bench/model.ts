/*
 * Benchmarks how long it takes to parse a project, to select an event's page and to collect the
 * texts. Each `prepare` creates the project, so `run` contains just the operation.
 */
import { createInitialEventState, selectActiveEventPage } from "@halvane/shared/events/state";
import { createLargeProject } from "@halvane/shared/fixtures/large-project";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { collectGameText } from "@halvane/shared/text/game-text";
import type { Bench } from "./bench";

const PAGE_LOOKS = 10_000;

export const benches: Bench[] = [
  {
    name: "parse a large project",
    limitMs: 500,
    prepare() {
      const project = createLargeProject();
      return { run: () => ProjectBundleSchema.parse(project) };
    },
  },
  {
    name: "select the active page of an event, 10,000 times",
    limitMs: 16,
    prepare() {
      const project = createSmallProject();
      const state = createInitialEventState(project);
      const event = project.maps[0]!.events[0]!;
      return {
        run() {
          let sum = 0;
          // A single look is too short to compare with a limit in milliseconds. With 10,000 looks,
          // the limit of 16 ms leaves 1.6 µs for each.
          for (let look = 0; look < PAGE_LOOKS; look += 1) {
            sum += selectActiveEventPage(event.pages, state, event.id);
          }
          // Returning the sum keeps the results in use, so that the engine can't drop the calls.
          return sum;
        },
      };
    },
  },
  {
    name: "collect the texts of a small project",
    limitMs: 16,
    prepare() {
      const project = createSmallProject();
      return { run: () => collectGameText(project) };
    },
  },
];

import { setImmediate as nextMessage } from "node:timers/promises";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { LISTS_AHEAD, type ListAhead } from "../../../bridge/operations";
import { ListsAhead } from "../../../host/handlers/lists-ahead";
import { openWithListsAhead } from "./open-with-lists-ahead";

afterEach(() => vi.unstubAllGlobals());

it("also opens a project that the host has read before the page's next request arrives", async () => {
  const project = createSmallProject();
  const lists = new ListsAhead();
  let lastArrival = Promise.resolve();
  const arriving = <Answer>(answer: () => Promise<Answer>): Promise<Answer> => {
    const arrival = lastArrival.then(() => nextMessage());
    lastArrival = arrival;
    return arrival.then(answer);
  };
  vi.stubGlobal("window", {
    halvane: {
      takeListAhead: (opening: string, list: ListAhead) => arriving(() => lists.take(opening, list)),
      takeCellsAhead: (opening: string) => arriving(() => lists.takeCells(opening)),
    },
  });
  const open = (opening: string) =>
    arriving(() =>
      lists.during(opening, async (onListRead) => {
        for (const list of LISTS_AHEAD) onListRead(list, project[list]);
        return { bundle: project };
      }),
    );
  expect((await openWithListsAhead(open))?.bundle).toEqual(project);
});

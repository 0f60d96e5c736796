import { setImmediate as nextMessage } from "node:timers/promises";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { CellStreams } from "../../../host/handlers/cell-streams";
import { openWithStreamedCells } from "./open-with-streamed-cells";

afterEach(() => vi.unstubAllGlobals());

it("receives a project's cells even if the host has opened the project before the next request arrives", async () => {
  const project = createSmallProject();
  const cellStreams = new CellStreams();
  let lastArrival = Promise.resolve();
  const arriving = <Answer>(answer: () => Promise<Answer>): Promise<Answer> => {
    const arrival = lastArrival.then(() => nextMessage());
    lastArrival = arrival;
    return arrival.then(answer);
  };
  vi.stubGlobal("window", {
    halvane: { takeCellsAhead: (opening: string) => arriving(() => cellStreams.take(opening)) },
  });
  const cells = Int16Array.of(1, 2);
  const opened = await openWithStreamedCells((opening) =>
    arriving(() =>
      cellStreams.stream(opening, async (onCells) => {
        onCells?.(cells);
        return { bundle: project };
      }),
    ),
  );
  expect(opened?.bundle).toEqual(project);
  expect([...(await opened!.cells!).values()]).toEqual([[...cells]]);
});

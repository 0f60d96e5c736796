import { decodeCells } from "../../../bridge/cell-runs";
import { runInSlices } from "../../store/run-in-slices";

export interface WithCells {
  /** The cells of large maps, by the placeholder names in the bundle. */
  cells?: Promise<ReadonlyMap<string, unknown[]>>;
}

/** Opens a project. Receives the cells of each large map as soon as the host has read them. */
export async function openWithStreamedCells<Answer extends object>(
  open: (opening: string) => Promise<Answer | null>,
  opening = crypto.randomUUID() as string,
): Promise<(Answer & WithCells) | null> {
  // Requests the cells first. If the project is small, it may be open before a later request arrives, and the host
  // would no longer reply to that request.
  const cells = takeCells(opening);
  // Avoids an unhandled rejection. The code that awaits the cells still gets the error.
  cells.catch(() => {});
  const answer = await open(opening);
  return answer && { ...answer, cells };
}

/** Receives the lists one by one, and requests the next one before it unpacks the current one. */
async function takeCells(opening: string): Promise<ReadonlyMap<string, unknown[]>> {
  const lists = new Map<string, unknown[]>();
  let next = window.halvane.takeCellsAhead(opening);
  for (let taken = await next; taken; taken = await next) {
    next = window.halvane.takeCellsAhead(opening);
    // Avoids an unhandled rejection while the current list is unpacked.
    next.catch(() => {});
    lists.set(taken.name, await runInSlices(decodeCells(taken.cells)));
  }
  return lists;
}

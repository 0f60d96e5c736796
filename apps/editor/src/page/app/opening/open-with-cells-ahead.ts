import { listOf } from "../../../bridge/cell-runs";
import { runInSlices } from "../../store/run-in-slices";

export interface WithCells {
  /** The cells of large maps, by the names that stand in their place. */
  cells?: Promise<ReadonlyMap<string, unknown[]>>;
}

/** Takes the cells of a project's large maps while the host still reads the others. */
export async function openWithCellsAhead<Answer extends object>(
  open: (opening: string) => Promise<Answer | null>,
  opening = crypto.randomUUID() as string,
): Promise<(Answer & WithCells) | null> {
  // Asked for first: a small project may be open before the next request arrives, and nobody would answer that.
  const cells = takeCells(opening);
  // Whoever needs them hears of a failure.
  cells.catch(() => {});
  const answer = await open(opening);
  return answer && { ...answer, cells };
}

/** Asks for the next list before it unpacks one. */
async function takeCells(opening: string): Promise<ReadonlyMap<string, unknown[]>> {
  const lists = new Map<string, unknown[]>();
  let next = window.halvane.takeCellsAhead(opening);
  for (let taken = await next; taken; taken = await next) {
    next = window.halvane.takeCellsAhead(opening);
    // Heard of when its turn comes.
    next.catch(() => {});
    lists.set(taken.name, await runInSlices(listOf(taken.cells)));
  }
  return lists;
}

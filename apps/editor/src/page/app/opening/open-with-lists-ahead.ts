import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { listOf } from "../../../bridge/cell-runs";
import { LISTS_AHEAD, type ListAhead } from "../../../bridge/operations";
import { prepareLists } from "../../store/check-project";
import { runInTurns } from "../../store/run-in-turns";

export interface WithCells {
  /** The cells of large maps, by the names that stand in their place. */
  cells?: Promise<ReadonlyMap<string, unknown[]>>;
}

/** Takes the long lists of a project while the host still reads the others. */
export async function openWithListsAhead<Answer extends { bundle: ProjectBundle }>(
  open: (opening: string) => Promise<Answer | null>,
  opening = crypto.randomUUID() as string,
): Promise<(Answer & WithCells) | null> {
  const cells = takeCells(opening);
  // Whoever needs them hears of a failure.
  cells.catch(() => {});
  const takeAhead = async (list: ListAhead) => {
    const records = await window.halvane.takeListAhead(opening, list);
    if (!records) return {};
    const taken = { [list]: records };
    await prepareLists(taken);
    return taken;
  };
  // Asked for first: a small project may be open before the next request arrives, and nobody would answer that.
  const taking = LISTS_AHEAD.map(takeAhead);
  const [answer, ...lists] = await Promise.all([open(opening), ...taking]);
  return answer && { ...answer, bundle: Object.assign({}, ...lists, answer.bundle), cells };
}

/** Asks for the next list before it unpacks one. */
async function takeCells(opening: string): Promise<ReadonlyMap<string, unknown[]>> {
  const lists = new Map<string, unknown[]>();
  let next = window.halvane.takeCellsAhead(opening);
  for (let taken = await next; taken; taken = await next) {
    next = window.halvane.takeCellsAhead(opening);
    // Heard of when its turn comes.
    next.catch(() => {});
    lists.set(taken.name, await runInTurns(listOf(taken.cells)));
  }
  return lists;
}

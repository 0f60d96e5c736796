import { listOf } from "../../../bridge/cell-runs";
import { LISTS_AHEAD, type ListAhead, type OpenedProject } from "../../../bridge/operations";
import { prepareLists } from "../../store/check-project";
import { runInTurns } from "../../store/run-in-turns";
import { readTilesAhead, type TilesAhead } from "./first-view";

export interface ArrivingProject extends OpenedProject {
  /** The cells of large maps, by the names that stand in their place. */
  cells?: Promise<ReadonlyMap<string, unknown[]>>;
  tiles?: Promise<TilesAhead | undefined>;
}

/**
 * Takes the long lists of a project while the host still reads the others, and with `projectPath` also the tiles that
 * it was left with.
 */
export async function openWithListsAhead(
  open: (opening: string) => Promise<OpenedProject | null>,
  projectPath?: string,
): Promise<ArrivingProject | null> {
  const opening = crypto.randomUUID();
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
  const arriving = LISTS_AHEAD.map(takeAhead);
  // Before the first list is read, the host ends saves that were interrupted, perhaps of this picture.
  const tiles = projectPath === undefined ? undefined : readTilesAhead(projectPath, arriving[0]!);
  const [answer, ...lists] = await Promise.all([open(opening), ...arriving]);
  return answer && { ...answer, bundle: Object.assign({}, ...lists, answer.bundle), cells, tiles };
}

/** Asks for the next list before it unpacks one. */
async function takeCells(opening: string): Promise<ReadonlyMap<string, unknown[]>> {
  const lists = new Map<string, unknown[]>();
  let next = window.halvane.takeCellsAhead(opening);
  for (let taken = await next; taken; taken = await next) {
    next = window.halvane.takeCellsAhead(opening);
    lists.set(taken.name, await runInTurns(listOf(taken.cells)));
  }
  return lists;
}

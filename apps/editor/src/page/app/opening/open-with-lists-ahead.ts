import { LISTS_AHEAD, type ListAhead, type OpenedProject } from "../../../bridge/operations";
import { prepareLists } from "../../store/check-project";

/** Takes the long lists of a project while the host still reads the others. */
export async function openWithListsAhead(
  open: (opening: string) => Promise<OpenedProject | null>,
): Promise<OpenedProject | null> {
  const opening = crypto.randomUUID();
  const takeAhead = async (list: ListAhead) => {
    const records = await window.halvane.takeListAhead(opening, list);
    if (!records) return {};
    const taken = { [list]: records };
    await prepareLists(taken);
    return taken;
  };
  const [answer, ...lists] = await Promise.all([open(opening), ...LISTS_AHEAD.map(takeAhead)]);
  return answer && { ...answer, bundle: Object.assign({}, ...lists, answer.bundle) };
}

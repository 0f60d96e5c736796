import { fitMapTo } from "@halvane/shared/maps/resize-map";
import { isRecord } from "@halvane/shared/model/is-record";
import { type GameMap, MapSchema } from "@halvane/shared/model/maps";
import { runSync } from "@halvane/shared/model/sliced-work";
import { packLists } from "../../bridge/packed-cells";
import { mergeCells } from "./merge-cells";
import { mergeEvents } from "./merge-events";
import { mergeWork } from "./merge-work";
import { areSameRecords } from "./same-records";

type Versions = [before: GameMap, own: GameMap, others: GameMap];

/**
 * Like `mergeWork`, but merges a map's settings, events and cells separately, because several people may work on one
 * map. If both sides have changed the same part, the author's version wins. `onReplaced` then gets the other event or
 * layer, or the other map if both have changed the same cell or setting.
 *
 * A map stays whole if a version is damaged.
 */
export function mergeMap(
  before: unknown,
  own: unknown,
  others: unknown,
  onReplaced: (replaced: unknown) => void = () => {},
): unknown {
  if (areSameRecords(before, own)) return others;
  if (areSameRecords(before, others) || areSameRecords(own, others)) return own;
  const replaced = new Set<unknown>();
  const merged = mergeParts([before, own, others], (part) =>
    replaced.add(isRecord(part) && part.id ? part : others),
  );
  for (const part of merged ? replaced : [others]) onReplaced(part);
  return merged ?? own;
}

/** Returns undefined if the map has to stay whole. */
function mergeParts(versions: unknown[], onReplaced: (part?: unknown) => void): GameMap | undefined {
  try {
    // Unpacked, the cells of large maps would block the window for seconds.
    const packed = versions.map((map) => runSync(packLists(map))) as Versions;
    if (!packed.every(isComplete)) return undefined;
    const [before, own, others] = withOneSize(packed, onReplaced);
    const cells = mergeCells(before, own, others, onReplaced);
    const events = mergeEvents(before.events, own.events, others.events, onReplaced);
    // With its id, the map would be a record: one conflict would discard all changes of others.
    const [was, mine, theirs] = [before, own, others].map(({ id, ...map }) => ({ ...map, ...cells, events }));
    const { schemaVersion, ...settings } = mergeWork(was!, mine!, theirs!, onReplaced);
    const merged = { schemaVersion, id: own.id, ...settings };
    // If each side has deleted a different layer, for example, none is left.
    return MapSchema.safeParse(merged).success ? (merged as GameMap) : undefined;
  } catch (failure) {
    console.warn("A map could not be merged.", failure);
    return undefined;
  }
}

function isComplete({ width, height, layers, collision, regions, events }: GameMap): boolean {
  // In a file edited by hand, two layers or events can have the same id.
  const hasCopies = (records: { id: string }[]) => new Set(records.map(({ id }) => id)).size < records.length;
  if (hasCopies(layers) || hasCopies(events)) return false;
  const lists = [...layers.map(({ data }) => data), collision, regions];
  return lists.every(({ length }) => length === width * height);
}

/** How far a map reaches to the left, top, right and bottom of the cell that was its first one when it was created. */
const reachOf = ({ width, height, moved: { x, y } = { x: 0, y: 0 } }: GameMap) => [
  x,
  y,
  width - x,
  height - y,
];

/**
 * Gives all versions the author's size, and the cells that others have added. Cells that only others have removed stay,
 * because the author may have worked there.
 */
function withOneSize(maps: Versions, onReplaced: () => void): Versions {
  const [before, own, others] = maps;
  const [reachBefore, ownReach, othersReach] = maps.map(reachOf);
  const [left, top, right, bottom] = ownReach!.map((mine, side) => {
    const [was, theirs] = [reachBefore![side]!, othersReach![side]!];
    const merged = mine === was ? Math.max(mine, theirs) : mine;
    if (merged < theirs || theirs < was) onReplaced();
    return merged;
  }) as [number, number, number, number];
  const size = { width: left + right, height: top + bottom, moved: { x: left, y: top } };
  // What only others have cut off then counts as added by the author.
  return [fitMapTo(before, others), own, others].map((map) => fitMapTo(map, size)) as Versions;
}

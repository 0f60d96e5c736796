/** The lists whose records are referenced by id, and the name of one such record. */
const NAMED = [
  ["commonEvents", "Common event"],
  ["statusEffects", "Status effect"],
  ["actors", "Actor"],
  ["enemies", "Enemy"],
  ["skills", "Skill"],
  ["items", "Item"],
  ["quests", "Quest"],
  ["switches", "Switch"],
  ["variables", "Variable"],
  ["maps", "Map"],
  ["events", "Event"],
  ["assets", "Asset"],
] as const;

type Named = (typeof NAMED)[number];
export type NamedList = Named[0];

/** The name of one record of a list, such as "Item". */
export const nameOfList = (list: NamedList): string => NAMED.find(([named]) => named === list)![1];

const known = new Map<string, Named | undefined>();

/** Returns the list that a field references, judging by the end of its name: `dropItemIds` references items. */
export function namedByField(field: string): Named | undefined {
  if (!known.has(field)) {
    const isMeant = ([, name]: Named) => new RegExp(`${name.replace(" ", "")}Ids?$`, "i").test(field);
    known.set(field, NAMED.find(isMeant));
  }
  return known.get(field);
}

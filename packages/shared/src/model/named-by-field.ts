/** What records name by their identifiers: the list that has it, and what one of them is called. */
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

/** What one of its records is called. */
export const nameOfList = (list: NamedList): string => NAMED.find(([named]) => named === list)![1];

const known = new Map<string, Named | undefined>();

/** The end of a field's name tells what it names: "dropItemIds" are items. */
export function namedByField(field: string): Named | undefined {
  if (!known.has(field)) {
    const isMeant = ([, name]: Named) => new RegExp(`${name.replace(" ", "")}Ids?$`, "i").test(field);
    known.set(field, NAMED.find(isMeant));
  }
  return known.get(field);
}

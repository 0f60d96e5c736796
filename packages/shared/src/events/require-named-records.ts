import type { EventCommand } from "../model/commands";
import { type NamedList, namedByField } from "../model/named-by-field";

/**
 * The records that commands can't do without. Missing pictures and sounds have placeholders, and lists, such as a
 * shop's goods, work with their remaining entries.
 */
const NEEDED = ["actors", "items", "quests", "skills", "statusEffects"] as const satisfies NamedList[];
type NeededList = (typeof NEEDED)[number];

/** Throws if a command needs a record that the author has deleted. */
export function requireNamedRecords(
  command: EventCommand,
  records: Readonly<Record<NeededList, { has(id: string): boolean }>>,
): void {
  const target = "target" in command ? command.target : {};
  for (const [field, id] of Object.entries({ ...command, ...target })) {
    const [named, name] = namedByField(field) ?? [];
    const list = NEEDED.find((needed) => needed === named);
    if (list && typeof id === "string" && !records[list].has(id))
      throw new Error(`${name} "${id}" does not exist.`);
  }
}

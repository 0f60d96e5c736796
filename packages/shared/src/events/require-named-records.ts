import type { EventCommand } from "../model/commands";
import { type NamedList, namedByField } from "../model/named-by-field";

/** Pictures and sounds have stand-ins, and of a list, such as the goods of a shop, what is left still serves. */
const NEEDED = ["actors", "items", "quests", "skills", "statusEffects"] as const satisfies NamedList[];
type NeededList = (typeof NEEDED)[number];

/** Fails when the author has deleted a record without which the command has nothing to do. */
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

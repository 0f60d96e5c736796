import type { EventCommand } from "../model/commands";

type RecordList = "actors" | "items" | "quests" | "skills" | "statusEffects";

/** Pictures and sounds have stand-ins, and of a list, such as the goods of a shop, what is left still serves. */
const NEEDED: Readonly<Record<string, readonly [list: RecordList, name: string]>> = {
  actorId: ["actors", "Actor"],
  itemId: ["items", "Item"],
  questId: ["quests", "Quest"],
  skillId: ["skills", "Skill"],
  statusEffectId: ["statusEffects", "Status effect"],
};

/** Fails when the author has deleted a record without which the command has nothing to do. */
export function requireNamedRecords(
  command: EventCommand,
  records: Readonly<Record<RecordList, { has(id: string): boolean }>>,
): void {
  const target = "target" in command ? command.target : {};
  for (const [field, id] of Object.entries({ ...command, ...target })) {
    const [list, name] = NEEDED[field] ?? [];
    if (list && id !== undefined && !records[list].has(id))
      throw new Error(`${name} "${id}" does not exist.`);
  }
}

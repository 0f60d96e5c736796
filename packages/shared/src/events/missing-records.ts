import type { EventCommand } from "../model/commands";
import type { ActorTarget } from "../model/event-values";

const RECORD_NAMES = {
  actors: "Actor",
  items: "Item",
  quests: "Quest",
  skills: "Skill",
  statusEffects: "Status effect",
} as const;

type NamedRecordKind = keyof typeof RECORD_NAMES;
type NamedRecords = Readonly<Record<NamedRecordKind, { has(id: string): boolean }>>;

type NamedRecord = readonly [kind: NamedRecordKind, id: string | undefined];

const NONE: readonly NamedRecord[] = [];

/**
 * The database records without which the command has nothing to do. Pictures and sounds have stand-ins, and of a
 * list, such as the goods of a shop, what is left still serves.
 */
function recordsNamedBy(command: EventCommand): readonly NamedRecord[] {
  switch (command.type) {
    case "giveItem":
    case "removeItem":
      return [["items", command.itemId]];
    case "useItem":
      return [
        ["items", command.itemId],
        ["actors", command.actorId],
      ];
    case "startQuest":
    case "completeQuest":
      return [["quests", command.questId]];
    case "addActor":
    case "removeActor":
    case "changeName":
    case "nameInput":
    case "changeActorGraphic":
      return [["actors", command.actorId]];
    case "changeEquipment":
      return [
        ["actors", command.actorId],
        ["items", command.itemId],
      ];
    case "changeHp":
    case "changeMp":
    case "changeStats":
    case "fullRecover":
    case "changeLevel":
    case "changeExperience":
      return targetOf(command);
    case "changeSkills":
    case "forceAction":
      return [["skills", command.skillId], ...targetOf(command)];
    case "changeStatusEffect":
      return [["statusEffects", command.statusEffectId], ...targetOf(command)];
    default:
      return NONE;
  }
}

function targetOf({ target }: { target: ActorTarget }): readonly NamedRecord[] {
  return target.kind === "actor" ? [["actors", target.actorId]] : NONE;
}

/** Fails when the author has deleted a record that the command still names. */
export function requireNamedRecords(command: EventCommand, records: NamedRecords): void {
  for (const [kind, id] of recordsNamedBy(command)) {
    if (id !== undefined && !records[kind].has(id)) {
      throw new Error(`${RECORD_NAMES[kind]} "${id}" does not exist.`);
    }
  }
}

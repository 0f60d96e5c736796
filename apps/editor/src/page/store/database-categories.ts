import type { DatabaseList } from "@halvane/shared/rules/new-database-records";
import type { RecordKind } from "./selection";

export interface DatabaseCategory {
  /** Also the name of the category's list in the database. */
  id: DatabaseList;
  label: string;
  /** What the inspector's selection calls one of its records. */
  selection: RecordKind;
  /** What the project check calls the list in the places it names, if not so. */
  findingLabel?: string;
  /** And one of its records, where it names them so. */
  findingLabelOfOne?: string;
  /** How the ids of its new records begin. */
  idPrefix: string;
}

/** The twelve kinds of records of the database, in the author's order. */
export const DATABASE_CATEGORIES = [
  { id: "actors", idPrefix: "actor", label: "Actors", selection: "actor", findingLabelOfOne: "Actor" },
  { id: "enemies", idPrefix: "enemy", label: "Enemies", selection: "enemy", findingLabelOfOne: "Enemy" },
  { id: "troops", idPrefix: "troop", label: "Troops", selection: "troop" },
  { id: "skills", idPrefix: "skill", label: "Skills", selection: "skill", findingLabelOfOne: "Skill" },
  {
    id: "items",
    idPrefix: "item",
    label: "Items & Equipment",
    selection: "item",
    findingLabel: "Items",
    findingLabelOfOne: "Item",
  },
  {
    id: "statusEffects",
    idPrefix: "state",
    label: "Status Effects",
    selection: "status",
    findingLabel: "Status effects",
  },
  {
    id: "battleAnimations",
    idPrefix: "battle-animation",
    label: "Battle Animations",
    selection: "battleAnimation",
    findingLabel: "Battle animations",
  },
  { id: "elements", idPrefix: "element", label: "Elements", selection: "element" },
  { id: "formations", idPrefix: "formation", label: "Formations", selection: "formation" },
  { id: "quests", idPrefix: "quest", label: "Quests", selection: "quest", findingLabelOfOne: "Quest" },
  { id: "switches", idPrefix: "switch", label: "Switches", selection: "switch" },
  { id: "variables", idPrefix: "variable", label: "Variables", selection: "variable" },
] as const satisfies readonly DatabaseCategory[];

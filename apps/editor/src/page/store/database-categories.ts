import type { RecordListName } from "./edit-record";
import type { RecordKind } from "./selection";

interface DatabaseCategory {
  /** Also the name of the category's list in the database. */
  id: RecordListName;
  label: string;
  /** What the inspector's selection calls one of its records. */
  selection: RecordKind;
  /** What the project check calls the list in the places it names. */
  findingLabel: string;
}

/** The twelve kinds of records of the database, in the author's order. */
export const DATABASE_CATEGORIES = [
  { id: "actors", label: "Actors", selection: "actor", findingLabel: "Actors" },
  { id: "enemies", label: "Enemies", selection: "enemy", findingLabel: "Enemies" },
  { id: "troops", label: "Troops", selection: "troop", findingLabel: "Troops" },
  { id: "skills", label: "Skills", selection: "skill", findingLabel: "Skills" },
  { id: "items", label: "Items & Equipment", selection: "item", findingLabel: "Items" },
  { id: "statusEffects", label: "Status Effects", selection: "status", findingLabel: "Status effects" },
  {
    id: "battleAnimations",
    label: "Battle Animations",
    selection: "battleAnimation",
    findingLabel: "Battle animations",
  },
  { id: "elements", label: "Elements", selection: "element", findingLabel: "Elements" },
  { id: "formations", label: "Formations", selection: "formation", findingLabel: "Formations" },
  { id: "quests", label: "Quests", selection: "quest", findingLabel: "Quests" },
  { id: "switches", label: "Switches", selection: "switch", findingLabel: "Switches" },
  { id: "variables", label: "Variables", selection: "variable", findingLabel: "Variables" },
] as const satisfies readonly DatabaseCategory[];

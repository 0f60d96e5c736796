import type { DatabaseList } from "@halvane/shared/rules/new-database-records";
import type { RecordKind } from "./selection";

export interface DatabaseCategory {
  /** Also the name of the category's list in `Database`. */
  id: DatabaseList;
  label: string;
  /** The type of the inspector selection for its records. */
  selection: RecordKind;
  /** The list's name in issue locations, where it differs from `label`. */
  issueLabel?: string;
  /** The name of a single record, if issue locations use it. */
  issueLabelOfOne?: string;
  idPrefix: string;
}

/** The twelve record types of the database, in the order that authors see. */
export const DATABASE_CATEGORIES = [
  { id: "actors", idPrefix: "actor", label: "Actors", selection: "actor", issueLabelOfOne: "Actor" },
  { id: "enemies", idPrefix: "enemy", label: "Enemies", selection: "enemy", issueLabelOfOne: "Enemy" },
  { id: "troops", idPrefix: "troop", label: "Troops", selection: "troop" },
  { id: "skills", idPrefix: "skill", label: "Skills", selection: "skill", issueLabelOfOne: "Skill" },
  {
    id: "items",
    idPrefix: "item",
    label: "Items & Equipment",
    selection: "item",
    issueLabel: "Items",
    issueLabelOfOne: "Item",
  },
  {
    id: "statusEffects",
    idPrefix: "state",
    label: "Status Effects",
    selection: "status",
    issueLabel: "Status effects",
  },
  {
    id: "battleAnimations",
    idPrefix: "battle-animation",
    label: "Battle Animations",
    selection: "battleAnimation",
    issueLabel: "Battle animations",
  },
  { id: "elements", idPrefix: "element", label: "Elements", selection: "element" },
  { id: "formations", idPrefix: "formation", label: "Formations", selection: "formation" },
  { id: "quests", idPrefix: "quest", label: "Quests", selection: "quest", issueLabelOfOne: "Quest" },
  { id: "switches", idPrefix: "switch", label: "Switches", selection: "switch" },
  { id: "variables", idPrefix: "variable", label: "Variables", selection: "variable" },
] as const satisfies readonly DatabaseCategory[];

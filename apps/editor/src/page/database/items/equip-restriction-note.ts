import type { Actor } from "@halvane/shared/model/actors";
import type { Item } from "@halvane/shared/model/items";
import { summarizeList } from "@halvane/shared/text/listed";

/** The note for equipment that only some actors can use. */
export const equipRestrictionNote = (able: readonly Actor[]) =>
  `Only ${summarizeList(able.map(({ name }) => name))} can equip it: the others have attack animations, but not the one that its skill names under "Animation action". With "None" there, everyone can.`;

/** Actors can equip what they start with, even without an animation for its skill. */
export const startsWith = ({ startingEquipment }: Actor, { id }: Item): boolean =>
  Object.values(startingEquipment).includes(id);

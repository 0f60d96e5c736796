/*
 * Supplies what a character's design leaves open: weapon, expression, age and a few extras.
 * `roleOf` looks for a role by pack id and character id, and otherwise picks a general one for
 * enemies or strangers by the tags. It also derives from the tags whether the weapon stays in
 * hand, unless the role itself says so. The figure takes its attack from the role, and the
 * portrait its face, crown, vest and kit.
 */
import type { GenrePackCharacter } from "@halvane/shared/content/packs/pack-record";
import type { ArmsName } from "./arms";
import type { KitName } from "./kits";

/** The facial expression of a character. */
export type Temper =
  | "bold"
  | "calm"
  | "cheerful"
  | "curious"
  | "fierce"
  | "grim"
  | "kind"
  | "merry"
  | "sly"
  | "stern"
  | "timid"
  | "tired";
/**
 * Used as a key for noses and marks in portraits, so a new age needs entries there too. "old" also
 * lowers the posture.
 */
export type Age = "young" | "grown" | "aged" | "old";

/** Details of a person that aren't in their design. */
export interface Role {
  /**
   * Selects the entry of `ARMS` from which `drawCharacter` takes the attack.
   */
  readonly arms: ArmsName;
  /**
   * Selects brows, mouth and tilt of the head in the portrait, and sometimes the eyes.
   */
  readonly temper: Temper;
  readonly age: Age;
  /**
   * Portraits treat a missing value as false. It affects the choice of head, nose, hair, eyes and
   * brows, and adds lashes.
   */
  readonly isWoman?: boolean;
  /** Only set for skeletons and machines. */
  readonly kind?: "skeleton" | "machine";
  /** Whether the weapon is always in hand. Other characters only draw their weapon in battle. */
  readonly isArmed?: boolean;
  /**
   * In portraits the crown is added to the headwear of the accessory and doesn't replace it.
   */
  readonly wearsCrown?: boolean;
  /** Whether the character wears a vest with reflective stripes. */
  readonly wearsVest?: boolean;
  /**
   * Names an entry of `KITS`, which has one garment for the figure and separate pieces for the
   * portrait.
   */
  readonly kit?: KitName;
}

/**
 * The fields left after the three that `role` takes by position, so `more` can't set those a
 * second time.
 */
type More = Omit<Role, "arms" | "temper" | "age">;
/**
 * Fields that aren't given stay absent instead of undefined. `roleOf` relies on this, because an
 * explicit undefined would overwrite its default for `isArmed`.
 */
const role = (arms: ArmsName, temper: Temper, age: Age, more: More = {}): Role => ({
  arms,
  temper,
  age,
  ...more,
});
const WOMAN = { isWoman: true };

/** The roles of the genre packs' characters, by pack and character id. */
const CAST: Readonly<Record<string, Readonly<Record<string, Role>>>> = {
  fantasy: {
    knight: role("swordAndShield", "bold", "grown"),
    ranger: role("bow", "sly", "young", WOMAN),
    mage: role("staff", "curious", "grown", WOMAN),
    cleric: role("holyStaff", "kind", "young", WOMAN),
    rogue: role("dagger", "sly", "grown", WOMAN),
    guard: role("spear", "stern", "grown", { isArmed: true }),
    smith: role("sledge", "cheerful", "aged"),
    innkeeper: role("fists", "merry", "grown", WOMAN),
    farmer: role("fists", "kind", "aged"),
    elder: role("holyStaff", "tired", "old"),
    bandit: role("axe", "fierce", "grown"),
    brigand: role("bow", "grim", "grown"),
    skeleton: role("rustySword", "fierce", "old", { kind: "skeleton" }),
    "dark-knight": role("greatsword", "grim", "old", { wearsCrown: true }),
    cultist: role("cursedStaff", "timid", "young"),
  },
  "sci-fi": {
    pilot: role("pistol", "bold", "young"),
    engineer: role("shockBaton", "cheerful", "aged"),
    medic: role("knife", "curious", "grown", WOMAN),
    marine: role("machete", "stern", "grown"),
    scientist: role("projector", "curious", "grown", WOMAN),
    quartermaster: role("fists", "sly", "aged", WOMAN),
    dockhand: role("wrench", "merry", "grown"),
    administrator: role("fists", "tired", "aged"),
    botanist: role("fists", "timid", "young", WOMAN),
    courier: role("knife", "cheerful", "young", WOMAN),
    raider: role("pistol", "sly", "aged", { kit: "airSupply" }),
    "security-drone": role("shockBaton", "calm", "grown", { kind: "machine" }),
    infected: role("claws", "fierce", "grown"),
    "void-cultist": role("cursedStaff", "grim", "grown", WOMAN),
    "breach-captain": role("axe", "grim", "aged"),
  },
  modern: {
    courier: role("knife", "bold", "young", WOMAN),
    mechanic: role("crowbar", "cheerful", "grown"),
    paramedic: role("knife", "calm", "aged", WOMAN),
    doorman: role("bat", "stern", "aged"),
    student: role("taser", "tired", "young"),
    shopkeeper: role("fists", "merry", "aged"),
    "office-worker": role("fists", "tired", "grown", WOMAN),
    police: role("baton", "stern", "grown", { ...WOMAN, wearsVest: true }),
    barista: role("fists", "cheerful", "young", WOMAN),
    caretaker: role("wrench", "kind", "old"),
    hooligan: role("bat", "fierce", "young"),
    looter: role("crowbar", "sly", "grown"),
    "rogue-security": role("taser", "grim", "aged"),
    stalker: role("claws", "calm", "grown", WOMAN),
    foreman: role("sledge", "stern", "old"),
  },
  "post-apoc": {
    scavenger: role("knife", "sly", "young", WOMAN),
    warden: role("pipe", "stern", "grown"),
    medic: role("knife", "kind", "grown", WOMAN),
    tinker: role("shockBaton", "curious", "old"),
    grower: role("spear", "calm", "grown", WOMAN),
    elder: role("fists", "kind", "old", WOMAN),
    cook: role("fists", "merry", "grown"),
    trader: role("fists", "bold", "aged", WOMAN),
    watcher: role("spear", "timid", "young", { isArmed: true }),
    scribe: role("fists", "curious", "young"),
    stray: role("knife", "tired", "aged"),
    raider: role("machete", "fierce", "grown", { kit: "nailedTyres" }),
    "plated-raider": role("sledge", "grim", "grown"),
    blighted: role("claws", "tired", "grown"),
    overseer: role("sledge", "stern", "old"),
  },
};

/**
 * One of these tags is enough to keep the weapon in hand.
 */
const ARMED_TAGS = ["enemy", "melee"];
/**
 * Also the default role of `drawCharacter`, for designs drawn without a role.
 */
export const STRANGER = role("fists", "calm", "grown");
const ENEMY = role("machete", "grim", "grown");

export function roleOf(packId: string, { id, tags }: Pick<GenrePackCharacter, "id" | "tags">): Role {
  // An unknown pack and an unknown id end in the same fallback. The "melee" tag alone doesn't make
  // an enemy: such a character becomes a stranger with fists.
  const known = CAST[packId]?.[id] ?? (tags.includes("enemy") ? ENEMY : STRANGER);
  // The role is spread last, so that its own `isArmed` wins over the tags. The fantasy guard is
  // armed even without a matching tag, while the knight, whose role doesn't mention it, depends on
  // the tags.
  return { isArmed: ARMED_TAGS.some((tag) => tags.includes(tag)), ...known };
}

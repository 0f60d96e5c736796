/*
 * Creates the starter battle animations from a compact table. Animations with the same shape, tags
 * and anchor form a group, and each row adds only an id, an element, a name and a description.
 * When the module loads, the groups are flattened into one list of entries in table order.
 * `starterBattleAnimations` then turns each entry into a full animation by giving its element's
 * particle style to its shape, so every call returns new frames and tag arrays.
 */
import type { BattleAnimation, BattleAnimationAnchor } from "../../../../model/battle-animations";
import { ELEMENTS, type ElementWord } from "./effect-particles";
import * as shapes from "./effect-shapes";

interface BattleAnimationEntry {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  readonly shape: shapes.EffectShape;
  readonly element: ElementWord;
  /**
   * Undefined when the group names no anchor. The default in `starterBattleAnimations` then makes
   * it "target".
   */
  readonly anchor?: BattleAnimationAnchor;
  readonly tags?: readonly string[];
}

/**
 * The order of a row's fields is id, element, name, description. The last two are both plain
 * strings, so the compiler can't notice when they are swapped.
 */
type Row = readonly [id: string, element: ElementWord, name: string, description: string];

/**
 * Everything its rows have in common. Rows that need other tags, another anchor or another
 * `withElement` go into a group of their own, which is why `column` and `ring` appear in several
 * groups.
 */
interface Group {
  readonly shape: shapes.EffectShape;
  readonly tags: readonly string[];
  readonly anchor?: BattleAnimationAnchor;
  /** Whether an animation also gets its element as the last tag. */
  readonly withElement?: (id: string) => boolean;
  /**
   * The ids must be unique across all groups, not just within one, because the finished
   * animation's id is built from the row's id alone.
   */
  readonly rows: readonly Row[];
}

/**
 * Gives the element tag to all rows but one, usually the group's plain version. `except("slash")`
 * returns false for "slash" and true for "flame-slash". It compares the row's short id, without
 * the "battle-animation-" prefix, so renaming that row means changing this argument too.
 */
const except = (plain: string) => (id: string) => id !== plain;
const always = () => true;

/**
 * The order here is the order of the finished list, from "slash" to "dash", and the test checks
 * both ends and the total of 45. A new row therefore also needs a new total in the test. Leaving
 * out `withElement` means that no row in the group gets the additional element tag.
 */
const GROUPS: readonly Group[] = [
  {
    shape: shapes.slash,
    tags: ["weapon"],
    withElement: except("slash"),
    rows: [
      ["slash", "physical", "Slash", "A clean weapon arc."],
      ["flame-slash", "fire", "Flaming Slash", "An arc that leaves embers behind it."],
      ["frost-slash", "ice", "Frost Slash", "An arc that leaves splinters of ice."],
      ["shock-slash", "lightning", "Shock Slash", "An arc that crackles along its edge."],
    ],
  },
  {
    shape: shapes.heavySlash,
    tags: ["weapon", "heavy"],
    withElement: except("cleave"),
    rows: [
      ["cleave", "physical", "Cleave", "A heavy arc that shakes the ground."],
      ["flame-cleave", "fire", "Flaming Cleave", "A heavy arc wrapped in fire."],
      ["dark-cleave", "dark", "Dark Cleave", "A heavy arc that swallows the light."],
    ],
  },
  {
    shape: shapes.burstShape,
    tags: ["impact"],
    withElement: except("impact"),
    rows: [
      ["impact", "physical", "Impact", "A blow that lands hard."],
      ["fire-burst", "fire", "Fire Burst", "A burst of flame on the target."],
      ["ice-burst", "ice", "Ice Burst", "Ice that shatters on the target."],
      ["shock-burst", "lightning", "Shock Burst", "A crackling discharge."],
      ["spore-burst", "nature", "Spore Burst", "A cloud of stinging spores."],
      ["holy-burst", "light", "Holy Burst", "A flash of pure light."],
      ["shadow-burst", "dark", "Shadow Burst", "Darkness that folds in and bursts."],
    ],
  },
  {
    shape: shapes.column,
    tags: ["support", "heal"],
    rows: [
      ["heal", "light", "Heal", "A pillar of light that closes wounds."],
      ["greater-heal", "nature", "Greater Heal", "A pillar of living green that restores everything."],
    ],
  },
  {
    shape: shapes.column,
    tags: [],
    withElement: always,
    rows: [
      ["flame-pillar", "fire", "Flame Pillar", "Fire that rises from the ground."],
      ["frost-pillar", "ice", "Frost Pillar", "A column of freezing air."],
      ["shadow-pillar", "dark", "Shadow Pillar", "Shadows that climb over the target."],
    ],
  },
  {
    shape: shapes.ring,
    tags: ["summon"],
    rows: [["summon-ring", "dark", "Summoning Ring", "A circle through which something arrives."]],
  },
  {
    shape: shapes.ring,
    tags: ["support"],
    withElement: always,
    rows: [["holy-ring", "light", "Holy Ring", "A ring of light that spreads from the feet."]],
  },
  {
    shape: shapes.ring,
    tags: [],
    withElement: always,
    rows: [
      ["nature-ring", "nature", "Nature Ring", "Roots and leaves that spread in a circle."],
      ["shock-ring", "lightning", "Shock Ring", "A charge that runs out along the ground."],
    ],
  },
  {
    shape: shapes.spiral,
    tags: ["support", "buff"],
    rows: [
      ["buff", "light", "Empower", "A rising spiral around the target."],
      ["haste", "lightning", "Haste", "Quick sparks that lift the target’s step."],
      ["ward", "ice", "Ward", "Cold light that hardens into a shield."],
      ["regenerate", "nature", "Regenerate", "Green light that keeps on mending."],
    ],
  },
  {
    shape: shapes.sink,
    tags: ["debuff"],
    rows: [
      ["debuff", "dark", "Weaken", "A weight that presses the target down."],
      ["slow", "ice", "Slow", "Cold that stiffens every movement."],
      ["wither", "nature", "Wither", "Strength that drains into the ground."],
      ["daze", "lightning", "Daze", "A jolt that leaves the target reeling."],
    ],
  },
  {
    shape: shapes.creep,
    tags: ["damage-over-time"],
    withElement: except("corrupt"),
    rows: [
      ["corrupt", "dark", "Corrupt", "Dark growth that spreads over the target."],
      ["burn", "fire", "Burn", "Flames that don’t go out."],
      ["poison", "nature", "Poison", "Venom that wells up and bursts."],
      ["freeze", "ice", "Freeze", "Frost that creeps inward."],
    ],
  },
  {
    shape: shapes.detonation,
    tags: ["ultimate"],
    withElement: always,
    anchor: "screen",
    rows: [
      ["explosion", "fire", "Explosion", "A detonation that fills the screen."],
      ["blizzard", "ice", "Blizzard", "A storm of ice over the whole field."],
      ["thunderstorm", "lightning", "Thunderstorm", "Lightning that strikes everywhere at once."],
      ["annihilate", "dark", "Annihilate", "A darkness that leaves nothing standing."],
    ],
  },
  {
    shape: shapes.marker,
    tags: ["telegraph"],
    rows: [
      ["telegraph", "physical", "Attack Telegraph", "A marker warning where a blow will land."],
      ["danger-zone", "fire", "Danger Zone", "A marker around ground that is about to burn."],
    ],
  },
  {
    shape: shapes.parry,
    tags: ["reaction"],
    rows: [
      ["parry", "physical", "Parry", "Steel that turns a blow aside."],
      ["block", "ice", "Block", "A shield that takes the whole blow."],
    ],
  },
  {
    shape: shapes.scatter,
    tags: ["reaction"],
    anchor: "attacker",
    rows: [
      ["dodge", "physical", "Dodge", "Displaced ground where somebody was."],
      ["dash", "lightning", "Dash", "Sparks and dust where somebody took off."],
    ],
  },
];

/**
 * Copies the group's settings into each of its rows. Without `withElement`, the optional call
 * gives undefined, which counts as false, and the entry refers to the group's own tag array. That
 * sharing stays internal, because the finished animation spreads the tags into a new array.
 * "flame-slash" gets ["weapon", "fire"] here and ends as ["starter", "fire", "weapon", "fire"],
 * with the duplicate kept, while "slash" ends as ["starter", "physical", "weapon"].
 */
const ENTRIES: readonly BattleAnimationEntry[] = GROUPS.flatMap(
  ({ shape, tags, anchor, withElement, rows }) =>
    rows.map(([id, element, name, description]) => ({
      id,
      name,
      description,
      shape,
      element,
      anchor,
      tags: withElement?.(id) ? [...tags, element] : tags,
    })),
);

/**
 * The one place that adds the prefix, so code that looks up a starter animation by its short id
 * should call this: "heal" becomes "battle-animation-heal".
 */
export const starterBattleAnimationId = (id: string): string => `battle-animation-${id}`;

/** The battle animations that every new project starts with. */
export const starterBattleAnimations = (): BattleAnimation[] =>
  ENTRIES.map(({ id, name, description, shape, element, anchor = "target", tags = [] }) => ({
    id: starterBattleAnimationId(id),
    name,
    description,
    anchor,
    frames: shape(ELEMENTS[element]),
    tags: ["starter", element, ...tags],
  }));

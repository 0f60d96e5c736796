/**
 * Expands two compact lists of ids into icon records. The part before the first hyphen is the
 * group, and the remaining words form the display name unless NAMES has an entry. Skills in
 * ELEMENT_SKILLS also get an element tag. Both lists are built on import, so the lookup tables
 * must be defined above them.
 */
const ICON_GROUPS = ["weapon", "armor", "item", "skill", "status"] as const;
/**
 * Derived from the list above, so a new group needs to be added only there.
 */
type IconGroup = (typeof ICON_GROUPS)[number];

export interface StarterIcon {
  readonly id: string;
  readonly name: string;
  readonly group: IconGroup;
  /**
   * Absent, not empty, when the icon has no element tag; readers need a default.
   */
  readonly tags?: readonly string[];
}

/** Names that can't be derived from the id. */
const NAMES: Readonly<Record<string, string>> = {
  "armor-light": "Light Armor",
  "armor-heavy": "Heavy Armor",
  "item-revival": "Revival Feather",
  "item-key": "Crypt Key",
  "item-material": "Corruption Shard",
  "item-purification": "Purifying Water",
  "item-torch": "Utility Torch",
  "item-coop-pass": "Co-op Pass",
  "item-first-aid-kit": "First-aid Kit",
  "item-revolutionary-manual": "Community Defense Manual",
  "item-quest": "Quest Letter",
  "item-herb": "Healing Herb",
  "armor-organizers-coat": "Organizer’s Coat",
  "armor-healer-robe": "Healer’s Robe",
  "armor-worker-boots": "Worker’s Boots",
  "armor-worker-gloves": "Worker’s Gloves",
  "weapon-workers-bow": "Worker’s Bow",
  "weapon-medic-staff": "Medic’s Staff",
};

/**
 * Keys are full icon ids including the group. A key that matches no listed id has no effect.
 */
const ELEMENT_SKILLS: Readonly<Record<string, string>> = {
  "skill-strike": "element-physical",
  "skill-flame": "element-fire",
  "skill-frost": "element-ice",
  "skill-storm": "element-lightning",
  "skill-thorns": "element-nature",
  "skill-radiance": "element-light",
  "skill-gloom": "element-dark",
  "skill-torrent": "element-water",
  "skill-gale": "element-wind",
};

const capitalized = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);

/**
 * Trimming matters because the lists start and end with a line break, which would otherwise
 * produce empty ids. Any run of spaces or line breaks separates two ids, so the layout of the
 * lists is free.
 */
function icons(ids: string): readonly StarterIcon[] {
  return ids
    .trim()
    .split(/\s+/)
    .map((id) => {
      // "weapon-long-sword" splits into the group "weapon" and the words "long" and "sword", which
      // give "Long Sword". The group is not checked at run time, so a misspelt prefix would pass
      // through as a group.
      const [group, ...words] = id.split("-");
      // Undefined for most ids; spreading it below then adds no tags key.
      const tag = ELEMENT_SKILLS[id];
      return {
        id,
        name: NAMES[id] ?? words.map(capitalized).join(" "),
        group: group as IconGroup,
        ...(tag && { tags: [tag] }),
      };
    });
}

/**
 * The order here becomes the order of the icons in the catalogue, which places this list before
 * STARTER_ICON_PLANS.
 */
export const ICON_SPECS = icons(`
  weapon-sword weapon-long-sword weapon-bow weapon-staff weapon-dagger weapon-shield
  armor-light armor-heavy armor-robe
  item-healing-potion item-energy-potion item-antidote item-revival item-key item-material item-food item-bomb
  item-purification
  skill-sword-slash skill-heavy-slash skill-fire-arrow skill-healing skill-protection skill-dash skill-guard
  skill-character-switch
  status-poison status-burn status-slow status-stun status-haste status-attack-up status-defense-down
  status-regeneration status-corruption
  item-red-bandana item-field-tool weapon-repair-hammer item-coop-pass item-first-aid-kit item-community-ration
  item-banner-fragment item-militia-insignia item-herb-bundle item-torch
`);

/**
 * Ids must differ from those in ICON_SPECS too, because both lists feed the same asset ids. A name
 * such as "Worker’s Boots" needs an entry in NAMES; the id alone would give "Worker Boots".
 */
export const STARTER_ICON_PLANS = icons(`
  skill-strike skill-flame skill-frost skill-storm skill-thorns skill-radiance skill-gloom skill-torrent skill-gale
  status-attack-down status-magic-up status-magic-down status-freeze status-shock status-bleed status-blind
  status-silence status-sleep status-curse status-barrier status-blessing
  armor-ring armor-signet armor-amulet armor-charm armor-cloak armor-cuirass
  item-gold item-silver item-ore item-gem item-bone-shard item-pouch item-scroll item-herb item-tome item-lantern
  item-rations item-elixir item-venom
  weapon-axe weapon-spear weapon-wand weapon-greatsword weapon-club
  armor-helmet armor-boots armor-gloves armor-worker-boots armor-worker-gloves armor-guard-bracers
  armor-commune-shield armor-field-jacket armor-messenger-satchel armor-organizers-coat armor-utility-belt
  armor-healer-robe
  item-grain-sack item-pamphlet item-revolutionary-manual item-quest item-protective-charm item-solidarity-token
  skill-arrow-shot skill-spin-attack status-defense-up
  weapon-reinforced-bow weapon-workers-bow weapon-medic-staff weapon-banner-staff weapon-militia-sword
  weapon-partisan-blade weapon-utility-knife
`);

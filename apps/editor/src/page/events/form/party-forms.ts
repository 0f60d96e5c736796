/*
 * Maps command types for actors, the party, the inventory, battles and shops to their forms. Each
 * form pairs blank values with fields; a field may replace a blank value with one that depends on
 * the project, edits it, and may check or convert it before it is stored. Fields and whole forms
 * are shared between commands, which works because they keep no values themselves but receive them
 * on each call. The notes are fields too, but they store nothing and show up only when their
 * condition returns a text.
 */
import type { EventCommandType } from "@halvane/shared/model/commands";
import type { ActorTarget } from "@halvane/shared/model/event-values";
import { STAT_KEYS, type StatKey } from "@halvane/shared/model/stats";
import { isEquippable } from "@halvane/shared/rules/equipment";
import { ACTOR_FIELD, FOLLOWER_FIELD, LEAVES_PLACE_FIELD } from "./actor-fields";
import { type CommandFormPlans, form } from "./command-form-types";
import { FIRST_ENEMY_FIELD, ROSTER_FIELD } from "./encounter-roster";
import { choice, flag, mainRecord, note, number, record, text } from "./form-field";
import { EQUIPMENT_FIELDS, SHOP_ITEM_FIELD, SHOP_NOTE_FIELD, WEARER_NOTE_FIELD } from "./item-fields";
import { ACTOR_TARGET_FIELD } from "./target-fields";

/** The fields that add to, subtract from or set a value of an actor or the party. */
const changeFields = (setHelp?: string) => [
  choice("operation", "Operation", [
    ["add", "Increase by"],
    ["subtract", "Decrease by"],
    ["set", "Set to", setHelp],
  ]),
  number("amount", "Amount"),
];
/**
 * Shared by the gold form and the actor forms whose "Set to" needs no explanation. The stat form
 * calls `changeFields` itself to add one. The limits of the amount can still differ between these
 * commands, because the number field looks them up by `values.type` whenever it is shown or
 * finished.
 */
const CHANGE_FIELDS = changeFields();
/**
 * Used whole for MP, level and experience, so a change here affects all three. The HP form adds
 * its knockout flag to both parts, while the stat form takes over only the blank values and lists
 * its own fields. A new command therefore starts as "increase the leader's value by 1". `as const`
 * keeps "leader" and "add" as literal types instead of widening them to string.
 */
const ACTOR_CHANGE = {
  blank: { target: { kind: "leader" }, operation: "add", amount: 1 },
  fields: [ACTOR_TARGET_FIELD, ...CHANGE_FIELDS],
} as const;

/**
 * Stats without an entry get undefined and so no help text in the stat list. The hint matters
 * because the blank amount is 1, which for this stat already means the full 100%.
 */
const STAT_HELP: Readonly<Partial<Record<StatKey, string>>> = { criticalChance: "An amount of 1 is 100%." };

/**
 * Shared by the forms that give, remove and use an item. Their blank `itemId` is empty, but a new
 * command gets the first item of the project instead. As no `none` text is set, an empty choice
 * can't be stored, which is also the result in a project without items.
 */
const ITEM = mainRecord("itemId", "Item", "items");
/**
 * Completing a quest uses this form as it is, and starting one adds a note about restarts. The
 * empty `questId` is replaced by the project's first quest in a new command.
 */
const QUEST = { blank: { questId: "" }, fields: [mainRecord("questId", "Quest", "quests")] };
/**
 * Setting `none` is what makes an empty choice valid: the field then finishes with undefined for
 * its key instead of rejecting the form. Choosing only a sprite thus stores the sprite and leaves
 * the portrait undefined. The graphic form's blank values omit both keys, so a new command starts
 * with both unchanged. The help stays visible after a choice, since `chosenHelp` falls back to it.
 */
const KEEPS_CURRENT = { none: "Unchanged", help: "Leave empty to keep the current one." };

/** The forms for actors, the party, the inventory, battles and shops. */
export const PARTY_FORMS = {
  changeHp: form(
    { ...ACTOR_CHANGE.blank, allowKnockout: false },
    ...ACTOR_CHANGE.fields,
    flag("allowKnockout", "Allow this to knock the target out"),
  ),
  changeMp: ACTOR_CHANGE,
  changeStats: form(
    { ...ACTOR_CHANGE.blank, stat: "attack" },
    ACTOR_TARGET_FIELD,
    ...changeFields("Sets the bonus on top of the actor's own value."),
    choice(
      "stat",
      "Stat",
      STAT_KEYS.map((stat) => [stat, stat, STAT_HELP[stat]] as const),
    ),
  ),
  changeLevel: ACTOR_CHANGE,
  changeExperience: ACTOR_CHANGE,
  changeEquipment: form({ actorId: "", slotId: "" }, ACTOR_FIELD, ...EQUIPMENT_FIELDS),
  changeSkills: form(
    { target: { kind: "leader" }, skillId: "", learn: true },
    mainRecord("skillId", "Skill", "skills"),
    ACTOR_TARGET_FIELD,
    flag("learn", "Learn it (off means forget it)"),
  ),
  forceAction: form(
    { target: { kind: "leader" }, skillId: "" },
    mainRecord("skillId", "Skill", "skills"),
    ACTOR_TARGET_FIELD,
    note(({ values }) =>
      (values.target as ActorTarget).kind === "leader"
        ? undefined
        : "Only the party leader uses the skill. Others just pay its cost.",
    ),
  ),
  changeStatusEffect: form(
    { target: { kind: "leader" }, statusEffectId: "", apply: true },
    mainRecord("statusEffectId", "Status effect", "statusEffects"),
    ACTOR_TARGET_FIELD,
    flag("apply", "Apply it (off means cure it)"),
    note("Status effects wear off only in battle. Outside battles, only their movement multiplier works."),
  ),
  fullRecover: form({ target: { kind: "leader" } }, ACTOR_TARGET_FIELD),
  changeName: form({ actorId: "", name: "" }, ACTOR_FIELD, text("name", "New name", { required: true })),
  changeActorGraphic: form(
    { actorId: "" },
    ACTOR_FIELD,
    record("spriteAssetId", "Sprite", "images", KEEPS_CURRENT),
    record("portraitAssetId", "Portrait", "portraits", KEEPS_CURRENT),
  ),

  changePlayerFollowers: form({ visible: false }, flag("visible", "Followers are visible")),
  gatherFollowers: form({}),
  changeGold: form({ operation: "add", amount: 1 }, ...CHANGE_FIELDS),
  addActor: form(
    { actorId: "" },
    FOLLOWER_FIELD,
    LEAVES_PLACE_FIELD,
    note(({ context }) =>
      context.settings.gameplay.maxActiveParty > 1
        ? undefined
        : 'To let party members follow the player, set "Maximum active party" to 2 or more (Project Settings ▸ Gameplay).',
    ),
    note(({ values, lists }) =>
      lists.actors.some(
        ({ id, partyBehavior, partyRules }) =>
          id === values.actorId && partyBehavior === "manual" && partyRules.length === 0,
      )
        ? 'This actor follows the player without fighting. To change that, choose another "Party behavior" under Actors.'
        : undefined,
    ),
  ),
  removeActor: form(
    { actorId: "" },
    FOLLOWER_FIELD,
    note(
      "The runtime refuses this when the target is the last party member, so an event cannot leave the player with nobody to control.",
    ),
  ),
  restoreParty: form({}),

  giveItem: form({ itemId: "", amount: 1 }, ITEM, number("amount", "Amount"), WEARER_NOTE_FIELD),
  removeItem: form(
    { itemId: "", amount: 1 },
    ITEM,
    number("amount", "Amount"),
    note(({ values, lists }) =>
      lists.items.some((item) => item.id === values.itemId && isEquippable(item))
        ? "Characters who have it equipped keep using it. To take it from them, empty the slot with Change Equipment."
        : undefined,
    ),
  ),
  useItem: form(
    { itemId: "" },
    ITEM,
    record("actorId", "Used on", "actors", {
      none: "The party leader",
      help: "Leave on the party leader unless a specific character must drink it. Uses one from the inventory.",
    }),
  ),
  startQuest: form(
    QUEST.blank,
    ...QUEST.fields,
    note("This also restarts a completed quest, without its progress. To start it only once, use a switch."),
  ),
  completeQuest: QUEST,
  startBattle: form(
    { enemyIds: [], battleMode: "on-map" },
    FIRST_ENEMY_FIELD,
    choice("battleMode", "Battle mode", [
      ["on-map", "On current map"],
      ["separate-arena", "Separate arena"],
    ]),
    ROSTER_FIELD,
    note(({ values, context: { home } }) =>
      values.battleMode === "separate-arena" && home && !home.map.battleBackgroundAssetId
        ? "The arena is empty: this map has no battle background. Choose one in Map > Map Properties."
        : undefined,
    ),
    note(({ context }) =>
      context.home?.page.trigger === "interaction"
        ? 'Starts when the player interacts with this event. To start on touch, use "Player touch".'
        : undefined,
    ),
    note(
      "Winning removes this event permanently. To keep a character, start the battle from an event next to them.",
    ),
  ),
  openShop: form(
    { title: "", itemIds: [] },
    SHOP_ITEM_FIELD,
    text("title", "Shop title", { otherwise: "Shop" }),
    SHOP_NOTE_FIELD,
    WEARER_NOTE_FIELD,
  ),
} satisfies Partial<CommandFormPlans<EventCommandType>>;

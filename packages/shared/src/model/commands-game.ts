import { z } from "zod";
import { ActorTargetSchema, SELF_SWITCH_KEYS, ValueOperationSchema } from "./event-values";
import { IdentifierSchema } from "./identifiers";
import { StatKeySchema } from "./stats";

/** Commands that change switches, variables, items, quests, the party, battles and the system. */
export const GAME_COMMANDS = {
  setSwitch: z.object({ type: z.literal("setSwitch"), switchId: IdentifierSchema, value: z.boolean() }),
  setSelfSwitch: z.object({
    type: z.literal("setSelfSwitch"),
    key: z.enum(SELF_SWITCH_KEYS),
    value: z.boolean(),
    eventId: IdentifierSchema.optional(),
  }),
  setVariable: z.object({
    type: z.literal("setVariable"),
    variableId: IdentifierSchema,
    operation: z.enum(["set", "add", "subtract", "multiply", "divide"]),
    value: z.union([z.number(), z.string(), z.boolean()]),
  }),
  giveItem: z.object({
    type: z.literal("giveItem"),
    itemId: IdentifierSchema,
    amount: z.int().min(1).max(999_999),
  }),
  removeItem: z.object({
    type: z.literal("removeItem"),
    itemId: IdentifierSchema,
    amount: z.int().min(1).max(999_999),
  }),
  useItem: z.object({
    type: z.literal("useItem"),
    itemId: IdentifierSchema,
    actorId: IdentifierSchema.optional(),
  }),
  startQuest: z.object({ type: z.literal("startQuest"), questId: IdentifierSchema }),
  completeQuest: z.object({ type: z.literal("completeQuest"), questId: IdentifierSchema }),
  changePlayerFollowers: z.object({ type: z.literal("changePlayerFollowers"), visible: z.boolean() }),
  gatherFollowers: z.object({ type: z.literal("gatherFollowers") }),
  changeGold: z.object({
    type: z.literal("changeGold"),
    operation: ValueOperationSchema,
    amount: z.int().min(0).max(999_999_999),
  }),
  removeActor: z.object({ type: z.literal("removeActor"), actorId: IdentifierSchema }),
  addActor: z.object({
    type: z.literal("addActor"),
    actorId: IdentifierSchema,
    /** Removes the event permanently, because the character on the map has joined the party. */
    leavesPlace: z.boolean().optional(),
  }),
  restoreParty: z.object({ type: z.literal("restoreParty") }),
  startBattle: z.object({
    type: z.literal("startBattle"),
    enemyIds: z.array(IdentifierSchema).min(1).max(50),
    battleMode: z.enum(["on-map", "separate-arena"]),
  }),
  openShop: z.object({
    type: z.literal("openShop"),
    title: z.string().min(1).max(120),
    itemIds: z.array(IdentifierSchema).min(1).max(100),
  }),
  saveGame: z.object({ type: z.literal("saveGame"), slot: z.int().min(0).max(99) }),
  enableSave: z.object({ type: z.literal("enableSave"), enabled: z.boolean() }),
  enableMenu: z.object({ type: z.literal("enableMenu"), enabled: z.boolean() }),
  gameOver: z.object({ type: z.literal("gameOver") }),
  returnToTitle: z.object({ type: z.literal("returnToTitle") }),
  nameInput: z.object({
    type: z.literal("nameInput"),
    actorId: IdentifierSchema,
    maximumLength: z.int().min(1).max(80).default(12),
  }),
  numberInput: z.object({
    type: z.literal("numberInput"),
    variableId: IdentifierSchema,
    digits: z.int().min(1).max(9).default(4),
  }),
  startTimer: z.object({
    type: z.literal("startTimer"),
    seconds: z.int().min(1).max(359_999),
  }),
  stopTimer: z.object({ type: z.literal("stopTimer") }),
  comment: z.object({ type: z.literal("comment"), text: z.string().max(10_000) }),
};

/** Commands that change actors. */
export const ACTOR_COMMANDS = {
  changeHp: z.object({
    type: z.literal("changeHp"),
    target: ActorTargetSchema,
    operation: ValueOperationSchema,
    amount: z.int().min(0).max(9_999_999),
    allowKnockout: z.boolean().default(false),
  }),
  changeMp: z.object({
    type: z.literal("changeMp"),
    target: ActorTargetSchema,
    operation: ValueOperationSchema,
    amount: z.int().min(0).max(9_999_999),
  }),
  changeStats: z.object({
    type: z.literal("changeStats"),
    target: ActorTargetSchema,
    stat: StatKeySchema,
    operation: ValueOperationSchema,
    amount: z.int().min(-999_999).max(999_999),
  }),
  changeEquipment: z.object({
    type: z.literal("changeEquipment"),
    actorId: IdentifierSchema,
    slotId: IdentifierSchema,
    itemId: IdentifierSchema.optional(),
  }),
  changeSkills: z.object({
    type: z.literal("changeSkills"),
    target: ActorTargetSchema,
    skillId: IdentifierSchema,
    learn: z.boolean(),
  }),
  changeName: z.object({
    type: z.literal("changeName"),
    actorId: IdentifierSchema,
    name: z.string().min(1).max(80),
  }),
  changeActorGraphic: z.object({
    type: z.literal("changeActorGraphic"),
    actorId: IdentifierSchema,
    spriteAssetId: IdentifierSchema.optional(),
    portraitAssetId: IdentifierSchema.optional(),
  }),
  forceAction: z.object({
    type: z.literal("forceAction"),
    target: ActorTargetSchema,
    skillId: IdentifierSchema,
  }),
  changeStatusEffect: z.object({
    type: z.literal("changeStatusEffect"),
    target: ActorTargetSchema,
    statusEffectId: IdentifierSchema,
    apply: z.boolean(),
  }),
  fullRecover: z.object({ type: z.literal("fullRecover"), target: ActorTargetSchema }),
  changeLevel: z.object({
    type: z.literal("changeLevel"),
    target: ActorTargetSchema,
    operation: ValueOperationSchema,
    amount: z.int().min(0).max(9999),
  }),
  changeExperience: z.object({
    type: z.literal("changeExperience"),
    target: ActorTargetSchema,
    operation: ValueOperationSchema,
    amount: z.int().min(0).max(999_999_999),
  }),
};

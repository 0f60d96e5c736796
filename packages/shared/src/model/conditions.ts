/*
 * Describes the conditions that `conditional` and `whileLoop` commands test, as a union that picks
 * a schema by `type`. Parsing checks the form of a condition, not whether the ids in it exist.
 * `inParty`, `afflicted` and `running` default to true, so leaving them out asks for the positive
 * case.
 */
import { z } from "zod";
import { SELF_SWITCH_KEYS } from "./event-values";
import { IdentifierSchema } from "./identifiers";
import { QuestStateSchema } from "./quests";

/**
 * Equality is a single `=`, so `==` fails to parse. `as const` keeps the literals, from which the
 * enum and the type below are derived.
 */
export const COMPARISON_OPERATORS = ["=", "!=", ">", ">=", "<", "<="] as const;
export const ComparisonOperatorSchema = z.enum(COMPARISON_OPERATORS);
export type ComparisonOperator = z.infer<typeof ComparisonOperatorSchema>;

/** A condition about the state of the running game. */
export const EventConditionSchema = z.discriminatedUnion("type", [
  z.object({ type: z.literal("switch"), switchId: IdentifierSchema, value: z.boolean() }),
  z.object({
    type: z.literal("variable"),
    variableId: IdentifierSchema,
    operator: ComparisonOperatorSchema,
    value: z.union([z.number(), z.string(), z.boolean()]),
  }),
  z.object({ type: z.literal("item"), itemId: IdentifierSchema, minimum: z.int().min(1) }),
  z.object({
    type: z.literal("quest"),
    questId: IdentifierSchema,
    state: QuestStateSchema,
  }),
  z.object({
    type: z.literal("self-switch"),
    key: z.enum(SELF_SWITCH_KEYS),
    value: z.boolean(),
    eventId: IdentifierSchema.optional(),
  }),
  z.object({
    type: z.literal("actor-in-party"),
    actorId: IdentifierSchema,
    inParty: z.boolean().default(true),
  }),
  z.object({
    type: z.literal("actor-level"),
    actorId: IdentifierSchema,
    operator: ComparisonOperatorSchema,
    level: z.int().min(1).max(9999),
  }),
  z.object({
    type: z.literal("gold"),
    operator: ComparisonOperatorSchema,
    amount: z.int().min(0).max(999_999_999),
  }),
  z.object({
    type: z.literal("actor-state"),
    actorId: IdentifierSchema,
    statusEffectId: IdentifierSchema,
    afflicted: z.boolean().default(true),
  }),
  z.object({
    type: z.literal("button-pressed"),
    button: z.enum(["confirm", "attack", "ranged", "dodge", "guard", "run"]),
  }),
  z.object({
    type: z.literal("timer"),
    running: z.boolean().default(true),
    operator: ComparisonOperatorSchema.optional(),
    seconds: z.int().min(0).max(359_999).optional(),
  }),
]);
/**
 * In a timer condition `operator` and `seconds` are optional independently, so either can occur
 * without the other.
 */
export type EventCondition = z.infer<typeof EventConditionSchema>;
/**
 * Derived from the condition's enum, so a button added there appears here too.
 */
export type ActionButton = Extract<EventCondition, { type: "button-pressed" }>["button"];

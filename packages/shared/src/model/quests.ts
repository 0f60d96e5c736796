/*
 * Defines the stored form of quests and their objectives. No field has a default, so a record that
 * lacks one is rejected; empty lists must be written out.
 */
import { z } from "zod";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const QuestStateSchema = z.enum(["inactive", "active", "complete", "failed"]);
export type QuestState = z.infer<typeof QuestStateSchema>;

/**
 * `targetId` is a single id for all types, and `type` tells what it refers to. The schema doesn't
 * check that the target exists.
 */
export const QuestObjectiveSchema = z.object({
  id: IdentifierSchema,
  description: z.string().min(1).max(500),
  type: z.enum([
    "speak",
    "reach",
    "defeat-enemy",
    "collect-item",
    "activate-event",
    "switch",
    "variable",
    "quest",
  ]),
  targetId: IdentifierSchema,
  requiredAmount: z.int().min(1),
  optional: z.boolean(),
  hidden: z.boolean(),
});
export type QuestObjective = z.infer<typeof QuestObjectiveSchema>;

/**
 * A quest needs at least one objective, but its rewards may be zero or empty.
 */
export const QuestSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  description: z.string().max(2000),
  category: z.string().max(80),
  prerequisiteQuestIds: z.array(IdentifierSchema),
  objectives: z.array(QuestObjectiveSchema).min(1),
  rewardExperience: z.int().min(0),
  rewardCurrency: z.int().min(0),
  rewardItemIds: z.array(IdentifierSchema),
  repeatable: z.boolean(),
});
export type Quest = z.infer<typeof QuestSchema>;

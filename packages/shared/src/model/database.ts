/*
 * Combines the record schemas into the schema of a whole database, so that one parse checks the
 * records in its lists.
 */
import { z } from "zod";
import { ActorSchema } from "./actors";
import { BattleAnimationSchema } from "./battle-animations";
import { ElementDefinitionSchema } from "./elements";
import { EnemySchema } from "./enemies";
import { PartyFormationSchema } from "./formations";
import { ItemSchema } from "./items";
import { QuestSchema } from "./quests";
import { SkillSchema } from "./skills";
import { StatusEffectSchema } from "./status-effects";
import { SwitchDefinitionSchema } from "./switches";
import { EnemyTroopSchema } from "./troops";
import { VariableDefinitionSchema } from "./variables";

/**
 * Only `schemaVersion` 1 parses. Lists with a default may be missing and become empty; the others
 * must be present, even if empty. Nothing here compares ids, so duplicates within a list and
 * references to absent records pass.
 */
export const DatabaseSchema = z.object({
  schemaVersion: z.literal(1),
  actors: z.array(ActorSchema),
  enemies: z.array(EnemySchema),
  troops: z.array(EnemyTroopSchema).default([]),
  skills: z.array(SkillSchema),
  items: z.array(ItemSchema),
  statusEffects: z.array(StatusEffectSchema),
  elements: z.array(ElementDefinitionSchema).default([]),
  formations: z.array(PartyFormationSchema).default([]),
  battleAnimations: z.array(BattleAnimationSchema).default([]),
  quests: z.array(QuestSchema),
  switches: z.array(SwitchDefinitionSchema),
  variables: z.array(VariableDefinitionSchema),
});
export type Database = z.infer<typeof DatabaseSchema>;

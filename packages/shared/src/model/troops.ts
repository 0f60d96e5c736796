import { z } from "zod";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const EnemyTroopMemberSchema = z.object({
  enemyId: IdentifierSchema,
  x: z.number().min(-20).max(20).default(0),
  y: z.number().min(-20).max(20).default(0),
});
export type EnemyTroopMember = z.infer<typeof EnemyTroopMemberSchema>;

export const EnemyTroopSchema = z.object({
  schemaVersion: z.literal(1),
  id: IdentifierSchema,
  name: RecordNameSchema,
  members: z.array(EnemyTroopMemberSchema).min(1).max(12),
  battleMusicAssetId: IdentifierSchema.optional(),
  battleBackgroundAssetId: IdentifierSchema.optional(),
  tags: z.array(z.string()).default([]),
});
export type EnemyTroop = z.infer<typeof EnemyTroopSchema>;

import { z } from "zod";
import { IdentifierSchema, PointSchema } from "./identifiers";

/**
 * The positions of the party members while walking and in battle, in tiles from the leader. The first one is the
 * leader's.
 */
export const PartyFormationSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(60),
  offsets: z.array(PointSchema).max(8).default([]),
});
export type PartyFormation = z.infer<typeof PartyFormationSchema>;

import { z } from "zod";
import { IdentifierSchema, PointSchema } from "./identifiers";

/** Where each party member walks and fights, in tiles from the leader's place; the first entry is the leader. */
export const PartyFormationSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(60),
  offsets: z.array(PointSchema).max(8).default([]),
});
export type PartyFormation = z.infer<typeof PartyFormationSchema>;

import { z } from "zod";

/** A hit box in pixels relative to the feet of the sprite. `x` and `y` are its center. */
export const HitShapeSchema = z.discriminatedUnion("shape", [
  z.object({
    shape: z.literal("rectangle"),
    x: z.number(),
    y: z.number(),
    width: z.number().positive(),
    height: z.number().positive(),
  }),
  z.object({ shape: z.literal("circle"), x: z.number(), y: z.number(), radius: z.number().positive() }),
]);
export type HitShape = z.infer<typeof HitShapeSchema>;

import { z } from "zod";
import { EventCommandSchema } from "./commands";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

/** A reusable command list. It runs only when an event or a plugin hook calls it, regardless of its `trigger`. */
export const CommonEventSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  trigger: z.enum(["manual", "automatic", "parallel"]),
  switchId: IdentifierSchema.optional(),
  commands: z.array(EventCommandSchema),
});
export type CommonEvent = z.infer<typeof CommonEventSchema>;

/** The id of a common event made in the editor. Another project, or another author, has a different one with this id. */
export const NUMBERED_COMMON_EVENT_ID = /^common-event-\d+$/;

/*
 * Holds the schemas for text and flow commands, keyed by the same name as each schema's `type`
 * literal; commands.ts spreads the record into the union that parses commands.
 */
import { z } from "zod";
import { IdentifierSchema } from "./identifiers";

/**
 * Shared by `label` and `jumpToLabel`, so both accept the same names. Parsing doesn't check that a
 * jump has a matching label.
 */
const LabelNameSchema = z.string().min(1).max(64);

/** Commands for messages and flow control, except those that contain other commands. */
export const FLOW_COMMANDS = {
  showText: z.object({
    type: z.literal("showText"),
    speaker: z.string().max(80),
    text: z.string().min(1).max(10_000),
    portraitAssetId: IdentifierSchema.optional(),
  }),
  wait: z.object({ type: z.literal("wait"), durationMs: z.int().min(0).max(3_600_000) }),
  label: z.object({ type: z.literal("label"), name: LabelNameSchema }),
  jumpToLabel: z.object({ type: z.literal("jumpToLabel"), name: LabelNameSchema }),
  breakLoop: z.object({ type: z.literal("breakLoop") }),
  exitEvent: z.object({ type: z.literal("exitEvent") }),
  callCommonEvent: z.object({ type: z.literal("callCommonEvent"), commonEventId: IdentifierSchema }),
};

/*
 * Joins the command schemas of the sibling modules with the commands that contain others, giving
 * one schema and one matching type. The recursion runs through lists: a nesting command holds
 * lists whose items are parsed by `EventCommandSchema` again.
 */
import { z } from "zod";
import { FLOW_COMMANDS } from "./commands-flow";
import { ACTOR_COMMANDS, GAME_COMMANDS } from "./commands-game";
import { AUDIO_COMMANDS, MAP_COMMANDS, SCREEN_COMMANDS } from "./commands-presentation";
import { type EventCondition, EventConditionSchema } from "./conditions";

/**
 * Indexing the record by its keys gives a union of schemas, and `z.infer` turns it into their
 * parsed types. Fields with defaults are therefore present: `durationMs` of `fadeOut` is a
 * `number`, not optional.
 */
type CommandOf<Group extends Record<string, z.ZodType>> = z.infer<Group[keyof Group]>;

export interface EventChoice {
  text: string;
  commands: EventCommand[];
}

/**
 * The commands that contain other commands. Their types are written out, because TypeScript can't infer a recursive
 * schema.
 */
type NestingCommand =
  | { type: "showChoices"; prompt: string; choices: EventChoice[] }
  | {
      type: "conditional";
      condition: EventCondition;
      thenCommands: EventCommand[];
      elseCommands: EventCommand[];
    }
  | { type: "loop"; commands: EventCommand[]; maximumIterations: number }
  | { type: "whileLoop"; condition: EventCondition; commands: EventCommand[]; maximumIterations: number };

export type EventCommand =
  | NestingCommand
  | CommandOf<typeof FLOW_COMMANDS>
  | CommandOf<typeof GAME_COMMANDS>
  | CommandOf<typeof ACTOR_COMMANDS>
  | CommandOf<typeof MAP_COMMANDS>
  | CommandOf<typeof SCREEN_COMMANDS>
  | CommandOf<typeof AUDIO_COMMANDS>;

export type EventCommandType = EventCommand["type"];
/**
 * For example, `CommandOfType<"wait">` is `{ type: "wait"; durationMs: number }`.
 */
export type CommandOfType<Type extends EventCommandType> = Extract<EventCommand, { type: Type }>;

/** One command of an event. The schema is created on first use, because commands contain commands. */
export const EventCommandSchema: z.ZodType<EventCommand> = z.lazy(() =>
  z.discriminatedUnion(
    "type",
    Object.values({
      ...NESTING_COMMANDS,
      ...FLOW_COMMANDS,
      ...GAME_COMMANDS,
      ...ACTOR_COMMANDS,
      ...MAP_COMMANDS,
      ...SCREEN_COMMANDS,
      ...AUDIO_COMMANDS,
    }) as [(typeof FLOW_COMMANDS)["showText"]],
  ),
);

const CommandListSchema = z.array(EventCommandSchema);
/**
 * Zero is invalid. `loop` must state its limit, while `whileLoop` falls back to 1000.
 */
const IterationLimitSchema = z.int().min(1).max(10_000);

/**
 * Change this together with `NestingCommand`: the cast in `EventCommandSchema` keeps the compiler
 * from comparing them. The lazy schema may refer to this constant before its declaration, because
 * it's read only once parsing starts.
 */
const NESTING_COMMANDS = {
  showChoices: z.object({
    type: z.literal("showChoices"),
    prompt: z.string().max(500),
    choices: z
      .array(z.object({ text: z.string().min(1).max(200), commands: CommandListSchema }))
      .min(1)
      .max(12),
  }),
  conditional: z.object({
    type: z.literal("conditional"),
    condition: EventConditionSchema,
    thenCommands: CommandListSchema,
    elseCommands: CommandListSchema,
  }),
  loop: z.object({
    type: z.literal("loop"),
    commands: CommandListSchema,
    maximumIterations: IterationLimitSchema,
  }),
  whileLoop: z.object({
    type: z.literal("whileLoop"),
    condition: EventConditionSchema,
    commands: CommandListSchema,
    maximumIterations: IterationLimitSchema.default(1000),
  }),
};

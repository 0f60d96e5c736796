import { z } from "zod";
import { FLOW_COMMANDS } from "./commands-flow";
import { ACTOR_COMMANDS, GAME_COMMANDS } from "./commands-game";
import { AUDIO_COMMANDS, MAP_COMMANDS, SCREEN_COMMANDS } from "./commands-presentation";
import { type EventCondition, EventConditionSchema } from "./conditions";

type CommandOf<Group extends Record<string, z.ZodType>> = z.infer<Group[keyof Group]>;

export interface EventChoice {
  text: string;
  commands: EventCommand[];
}

/** The commands that hold lists of commands; written out because a schema cannot infer a type that names itself. */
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
export type CommandOfType<Type extends EventCommandType> = Extract<EventCommand, { type: Type }>;

/** One step of an event. Built on first use, because commands hold lists of commands. */
export const EventCommandSchema: z.ZodType<EventCommand> = z.lazy(() =>
  z.discriminatedUnion("type", [
    FLOW_COMMANDS.showText,
    NESTING_COMMANDS.showChoices,
    GAME_COMMANDS.setSwitch,
    GAME_COMMANDS.setVariable,
    NESTING_COMMANDS.conditional,
    NESTING_COMMANDS.loop,
    FLOW_COMMANDS.wait,
    MAP_COMMANDS.transferPlayer,
    GAME_COMMANDS.giveItem,
    MAP_COMMANDS.setMoveRoute,
    MAP_COMMANDS.waitForMovement,
    MAP_COMMANDS.setEventLocation,
    MAP_COMMANDS.jumpToPosition,
    MAP_COMMANDS.eraseEvent,
    MAP_COMMANDS.changeTransparency,
    GAME_COMMANDS.changePlayerFollowers,
    GAME_COMMANDS.gatherFollowers,
    GAME_COMMANDS.setSelfSwitch,
    SCREEN_COMMANDS.fadeOut,
    SCREEN_COMMANDS.fadeIn,
    SCREEN_COMMANDS.tintScreen,
    SCREEN_COMMANDS.flashScreen,
    SCREEN_COMMANDS.shakeScreen,
    SCREEN_COMMANDS.showPicture,
    SCREEN_COMMANDS.movePicture,
    SCREEN_COMMANDS.erasePicture,
    SCREEN_COMMANDS.scrollingText,
    SCREEN_COMMANDS.scrollMap,
    SCREEN_COMMANDS.setWeather,
    SCREEN_COMMANDS.setTimeOfDay,
    SCREEN_COMMANDS.setCameraZoom,
    SCREEN_COMMANDS.setCameraTarget,
    SCREEN_COMMANDS.lockCameraToRegion,
    MAP_COMMANDS.changeParallax,
    MAP_COMMANDS.changeMapTile,
    GAME_COMMANDS.changeGold,
    ACTOR_COMMANDS.changeHp,
    ACTOR_COMMANDS.changeMp,
    ACTOR_COMMANDS.changeStats,
    ACTOR_COMMANDS.changeEquipment,
    ACTOR_COMMANDS.changeSkills,
    ACTOR_COMMANDS.changeName,
    ACTOR_COMMANDS.changeActorGraphic,
    GAME_COMMANDS.removeActor,
    ACTOR_COMMANDS.forceAction,
    ACTOR_COMMANDS.changeStatusEffect,
    ACTOR_COMMANDS.fullRecover,
    ACTOR_COMMANDS.changeLevel,
    ACTOR_COMMANDS.changeExperience,
    AUDIO_COMMANDS.playBgm,
    AUDIO_COMMANDS.fadeBgm,
    AUDIO_COMMANDS.stopBgm,
    AUDIO_COMMANDS.saveBgm,
    AUDIO_COMMANDS.resumeBgm,
    AUDIO_COMMANDS.playBgs,
    AUDIO_COMMANDS.fadeBgs,
    AUDIO_COMMANDS.playMe,
    FLOW_COMMANDS.label,
    FLOW_COMMANDS.jumpToLabel,
    FLOW_COMMANDS.breakLoop,
    FLOW_COMMANDS.exitEvent,
    NESTING_COMMANDS.whileLoop,
    GAME_COMMANDS.enableSave,
    GAME_COMMANDS.enableMenu,
    GAME_COMMANDS.gameOver,
    GAME_COMMANDS.returnToTitle,
    GAME_COMMANDS.nameInput,
    GAME_COMMANDS.numberInput,
    GAME_COMMANDS.startTimer,
    GAME_COMMANDS.stopTimer,
    GAME_COMMANDS.removeItem,
    GAME_COMMANDS.useItem,
    GAME_COMMANDS.startBattle,
    FLOW_COMMANDS.callCommonEvent,
    GAME_COMMANDS.startQuest,
    GAME_COMMANDS.completeQuest,
    GAME_COMMANDS.addActor,
    GAME_COMMANDS.openShop,
    GAME_COMMANDS.saveGame,
    GAME_COMMANDS.restoreParty,
    AUDIO_COMMANDS.playSound,
    GAME_COMMANDS.comment,
  ]),
);

const CommandListSchema = z.array(EventCommandSchema);
const IterationLimitSchema = z.int().min(1).max(10_000);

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

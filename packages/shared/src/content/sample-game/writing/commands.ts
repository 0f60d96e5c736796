/*
 * Short builders for event commands, so that the sample's scripts read almost like prose. They
 * only return data and run nothing. Several take a short word and add the asset prefix themselves,
 * so callers must not pass a full asset id.
 */
import type { CommandOfType, EventCommand } from "../../../model/commands";
import type { EventCondition } from "../../../model/conditions";
import type { Quest } from "../../../model/quests";

/**
 * The portrait "nadia" becomes "asset-portrait-nadia". Without a portrait the key is left out
 * altogether instead of being set to undefined.
 */
export function says(speaker: string, text: string, portrait?: string): EventCommand {
  return {
    type: "showText",
    speaker,
    text,
    ...(portrait && { portraitAssetId: `asset-portrait-${portrait}` }),
  };
}

/** A message without a speaker. */
export const tells = (text: string): EventCommand => says("", text);

export const goTo = (mapId: string, x: number, y: number): EventCommand => ({
  type: "transferPlayer",
  mapId,
  x,
  y,
});

export const turnOn = (switchId: string): EventCommand => ({ type: "setSwitch", switchId, value: true });

export const gives = (itemId: string, amount = 1): EventCommand => ({ type: "giveItem", itemId, amount });

export const playsSound = (sound: string, volume: number): EventCommand => ({
  type: "playSound",
  assetId: `asset-sfx-${sound}`,
  volume,
});

/**
 * The mode comes first because the enemies are a rest parameter. Repeating an id puts it in the
 * list twice.
 */
export const fights = (
  battleMode: CommandOfType<"startBattle">["battleMode"],
  ...enemyIds: string[]
): EventCommand => ({ type: "startBattle", enemyIds, battleMode });

const branch = (
  condition: EventCondition,
  thenCommands: EventCommand[],
  elseCommands: EventCommand[],
): EventCommand => ({ type: "conditional", condition, thenCommands, elseCommands });

/**
 * With no second list, nothing happens while the switch is off. The function begins relies on this
 * to leave such switches alone.
 */
export const ifOn = (switchId: string, then: EventCommand[], otherwise: EventCommand[] = []): EventCommand =>
  branch({ type: "switch", switchId, value: true }, then, otherwise);

export const ifInParty = (
  actorId: string,
  then: EventCommand[],
  otherwise: EventCommand[] = [],
): EventCommand => branch({ type: "actor-in-party", actorId, inParty: true }, then, otherwise);

/**
 * Starts a quest. Objectives only count progress after the start, so switches that are already on are turned on
 * again.
 */
export const begins = ({ id, objectives }: Quest): EventCommand[] => [
  { type: "startQuest", questId: id },
  ...objectives.flatMap(({ type, targetId }) =>
    type === "switch" ? [ifOn(targetId, [turnOn(targetId)])] : [],
  ),
];

import type { CommandOfType, EventCommand } from "../../../model/commands";

export function says(speaker: string, text: string, portrait?: string): EventCommand {
  return {
    type: "showText",
    speaker,
    text,
    ...(portrait && { portraitAssetId: `asset-portrait-${portrait}` }),
  };
}

/** Said by nobody. */
export const tells = (text: string): EventCommand => says("", text);

export const goTo = (mapId: string, x: number, y: number): EventCommand => ({
  type: "transferPlayer",
  mapId,
  x,
  y,
});

export const turnOn = (switchId: string): EventCommand => ({ type: "setSwitch", switchId, value: true });

export const gives = (itemId: string, amount = 1): EventCommand => ({ type: "giveItem", itemId, amount });

export const hears = (sound: string, volume: number): EventCommand => ({
  type: "playSound",
  assetId: `asset-sfx-${sound}`,
  volume,
});

export const fights = (
  battleMode: CommandOfType<"startBattle">["battleMode"],
  ...enemyIds: string[]
): EventCommand => ({ type: "startBattle", enemyIds, battleMode });

import type { EventCommandType } from "@halvane/shared/model/commands";

/** Gives a row of a command list its colour; what has none is "other". */
export type CommandCategory =
  "dialogue" | "flow" | "data" | "screen" | "audio" | "party" | "system" | "items" | "other";

const MEMBERS: Record<Exclude<CommandCategory, "other">, readonly EventCommandType[]> = {
  dialogue: ["showText", "showChoices", "scrollingText"],
  flow: [
    "conditional",
    "loop",
    "whileLoop",
    "label",
    "jumpToLabel",
    "breakLoop",
    "exitEvent",
    "callCommonEvent",
  ],
  data: ["setSwitch", "setVariable", "setSelfSwitch"],
  screen: [
    "fadeOut",
    "fadeIn",
    "tintScreen",
    "flashScreen",
    "shakeScreen",
    "showPicture",
    "movePicture",
    "erasePicture",
    "eraseEvent",
    "scrollMap",
    "setWeather",
    "changeParallax",
    "changeMapTile",
  ],
  audio: ["playBgm", "fadeBgm", "playBgs", "fadeBgs", "playMe", "playSound"],
  party: [
    "changeGold",
    "changeHp",
    "changeMp",
    "changeStats",
    "changeEquipment",
    "changeSkills",
    "changeName",
    "changeActorGraphic",
    "changeStatusEffect",
    "changeLevel",
    "changeExperience",
    "changeTransparency",
    "changePlayerFollowers",
    "removeActor",
    "addActor",
    "fullRecover",
    "forceAction",
  ],
  system: [
    "transferPlayer",
    "startBattle",
    "gameOver",
    "returnToTitle",
    "enableSave",
    "enableMenu",
    "nameInput",
    "numberInput",
    "startTimer",
    "stopTimer",
    "saveGame",
    "restoreParty",
    "openShop",
  ],
  items: ["giveItem", "removeItem", "useItem", "startQuest", "completeQuest"],
};

const CATEGORIES = new Map<string, CommandCategory>(
  Object.entries(MEMBERS).flatMap(([category, types]) =>
    types.map((type) => [type, category as CommandCategory] as const),
  ),
);

export function commandCategory(type: string): CommandCategory {
  return CATEGORIES.get(type) ?? "other";
}

import type { CommandOfType, EventCommand, EventCommandType } from "@halvane/shared/model/commands";
import type { ActorTarget, MoveTarget, ValueOperation } from "@halvane/shared/model/event-values";
import { counted } from "@halvane/shared/text/counted";
import { isolateBidi } from "@halvane/shared/text/isolate-bidi";
import type { NameOf } from "./command-records";

type Summaries = {
  [Type in EventCommandType]: (command: CommandOfType<Type>, nameOf: NameOf) => string;
};

const SUMMARIES: Summaries = {
  showText: ({ speaker, text }) => (speaker ? `${speaker}: ${text}` : text),
  showChoices: ({ prompt, choices }) => `${prompt} (${choices.length} choices)`,
  scrollingText: ({ lines }) => `Scrolling text · ${counted(lines.length, "line")}`,
  comment: ({ text }) => text || "(empty comment)",

  setSwitch: ({ switchId, value }, nameOf) => `${nameOf("switches", switchId)} = ${onOff(value)}`,
  setVariable: ({ variableId, operation, value }, nameOf) =>
    `${nameOf("variables", variableId)} ${operation} ${value}`,
  setSelfSwitch: ({ key, value, eventId }, nameOf) =>
    `Self switch ${key} = ${onOff(value)}${eventId ? ` on ${nameOf("events", eventId)}` : ""}`,

  conditional: ({ condition }) => `If ${condition.type} condition is true`,
  loop: ({ maximumIterations }) => `Repeat up to ${maximumIterations} times`,
  whileLoop: ({ commands }) => `While … · ${counted(commands.length, "command")}`,
  wait: ({ durationMs }) => `${durationMs} ms`,
  label: ({ name }) => `Label: ${name}`,
  jumpToLabel: ({ name }) => `Jump to ${name}`,
  breakLoop: () => "Break out of the loop",
  exitEvent: () => "Stop this event",
  callCommonEvent: ({ commonEventId }, nameOf) => nameOf("commonEvents", commonEventId),

  transferPlayer: ({ mapId, x, y }, nameOf) => `${nameOf("maps", mapId)} (${x}, ${y})`,
  setMoveRoute: ({ target, steps, repeat }, nameOf) =>
    `${describeTarget(target, nameOf)} · ${counted(steps.length, "step")}${repeat ? " · repeating" : ""}`,
  waitForMovement: () => "Wait until movement finishes",
  setEventLocation: ({ target, x, y }, nameOf) => `${describeTarget(target, nameOf)} to (${x}, ${y})`,
  jumpToPosition: ({ target, x, y }, nameOf) => `${describeTarget(target, nameOf)} jumps to (${x}, ${y})`,
  eraseEvent: ({ eventId }, nameOf) => `Erase ${eventId ? nameOf("events", eventId) : "this event"}`,
  changeTransparency: ({ target, opacity }, nameOf) =>
    `${describeTarget(target, nameOf)} opacity ${opacity.toFixed(2)}`,
  changeMapTile: ({ x, y, layerId, tileId, collides }, nameOf) =>
    `Tile (${x}, ${y}) on ${nameOf("mapLayers", layerId)} = ${tileId}${describeCollision(collides)}`,
  changeParallax: ({ assetId }, nameOf) =>
    assetId ? `Parallax: ${nameOf("assets", assetId)}` : "Clear the parallax background",

  fadeOut: ({ durationMs }) => `Fade out over ${durationMs}ms`,
  fadeIn: ({ durationMs }) => `Fade in over ${durationMs}ms`,
  tintScreen: ({ color, opacity }) => `Tint ${color} at ${percentLabel(opacity)}`,
  flashScreen: ({ color, durationMs }) => `Flash ${color} for ${durationMs}ms`,
  shakeScreen: ({ intensity, durationMs }) => `Shake at ${percentLabel(intensity)} for ${durationMs}ms`,
  showPicture: ({ pictureId, assetId }, nameOf) => `Show "${pictureId}" (${nameOf("assets", assetId)})`,
  movePicture: ({ pictureId, x, y }) => `Move "${pictureId}" to (${x.toFixed(2)}, ${y.toFixed(2)})`,
  erasePicture: ({ pictureId }) => `Erase "${pictureId}"`,
  scrollMap: ({ direction, distance }) => `Scroll ${direction} ${distance} tiles`,
  setWeather: ({ weather, intensity }) =>
    weather === "none" ? "Clear the weather" : `Weather: ${weather} at ${percentLabel(intensity)}`,
  setTimeOfDay: ({ time }) => `Time of day: ${clockLabel(time)}`,
  setCameraZoom: ({ zoom }) => `Camera zoom ${zoom}x`,
  setCameraTarget: ({ target }, nameOf) => {
    if (target.kind === "event") return `Camera follows ${nameOf("events", target.eventId)}`;
    return `Camera follows ${target.kind === "player" ? "the player" : "this event"}`;
  },
  lockCameraToRegion: ({ regionId }) =>
    regionId === 0 ? "Camera released to the whole map" : `Camera locked to region ${regionId}`,

  changeHp: ({ target, operation, amount, allowKnockout }, nameOf) =>
    `${describeActorTarget(target, nameOf)} HP ${describeOperation(operation, amount)}${allowKnockout ? " (can knock out)" : ""}`,
  changeMp: ({ target, operation, amount }, nameOf) =>
    `${describeActorTarget(target, nameOf)} MP ${describeOperation(operation, amount)}`,
  changeStats: ({ target, stat, operation, amount }, nameOf) =>
    `${describeActorTarget(target, nameOf)} ${stat} ${describeOperation(operation, amount)}`,
  changeLevel: ({ target, operation, amount }, nameOf) =>
    `${describeActorTarget(target, nameOf)} level ${describeOperation(operation, amount)}`,
  changeExperience: ({ target, operation, amount }, nameOf) =>
    `${describeActorTarget(target, nameOf)} EXP ${describeOperation(operation, amount)}`,
  changeEquipment: ({ actorId, slotId, itemId }, nameOf) => {
    const actor = nameOf("actors", actorId);
    const slot = nameOf("equipSlots", slotId);
    return itemId ? `${actor} equips ${nameOf("items", itemId)} (${slot})` : `${actor} unequips ${slot}`;
  },
  changeSkills: ({ target, skillId, learn }, nameOf) =>
    `${describeActorTarget(target, nameOf)} ${learn ? "learns" : "forgets"} ${nameOf("skills", skillId)}`,
  forceAction: ({ target, skillId }, nameOf) =>
    `${describeActorTarget(target, nameOf)} uses ${nameOf("skills", skillId)}`,
  changeStatusEffect: ({ target, statusEffectId, apply }, nameOf) =>
    `${describeActorTarget(target, nameOf)} ${apply ? "gains" : "loses"} ${nameOf("statusEffects", statusEffectId)}`,
  fullRecover: ({ target }, nameOf) => `${describeActorTarget(target, nameOf)} fully recovers`,
  changeName: ({ actorId, name }, nameOf) => `Rename ${nameOf("actors", actorId)} to "${name}"`,
  changeActorGraphic: ({ actorId }, nameOf) => `${nameOf("actors", actorId)} changes appearance`,

  changePlayerFollowers: ({ visible }) => (visible ? "Show followers" : "Hide followers"),
  gatherFollowers: () => "Gather followers on the player",
  changeGold: ({ operation, amount }) => `Gold ${describeOperation(operation, amount)}`,
  addActor: ({ actorId, leavesPlace }, nameOf) =>
    `Add ${nameOf("actors", actorId)} to the party${leavesPlace ? " · removes this event" : ""}`,
  removeActor: ({ actorId }, nameOf) => `${nameOf("actors", actorId)} leaves the party`,
  restoreParty: () => "Restore party HP and MP",
  giveItem: ({ itemId, amount }, nameOf) => `${nameOf("items", itemId)} × ${amount}`,
  removeItem: ({ itemId, amount }, nameOf) => `Remove ${nameOf("items", itemId)} × ${amount}`,
  useItem: ({ itemId, actorId }, nameOf) =>
    `Use ${nameOf("items", itemId)} on ${actorId ? nameOf("actors", actorId) : "the party leader"}`,
  startQuest: ({ questId }, nameOf) => `Start ${nameOf("quests", questId)}`,
  completeQuest: ({ questId }, nameOf) => `Complete ${nameOf("quests", questId)}`,
  startBattle: ({ enemyIds, battleMode }, nameOf) =>
    `${enemyIds.map((id) => nameOf("enemies", id)).join(", ")} · ${battleMode}`,
  openShop: ({ title, itemIds }) => `${title} (${itemIds.length} items)`,

  playBgm: ({ assetId }, nameOf) => `Music: ${nameOf("assets", assetId)}`,
  fadeBgm: ({ durationMs }) => `Fade music out over ${durationMs}ms`,
  stopBgm: () => "Stop the music",
  saveBgm: () => "Remember the current music",
  resumeBgm: () => "Resume the remembered music",
  playBgs: ({ assetId }, nameOf) => `Ambience: ${nameOf("assets", assetId)}`,
  fadeBgs: ({ durationMs }) => `Fade ambience out over ${durationMs}ms`,
  playMe: ({ assetId }, nameOf) => `Fanfare: ${nameOf("assets", assetId)}`,
  playSound: ({ assetId, volume }, nameOf) => `${nameOf("assets", assetId)} at ${percentLabel(volume)}`,

  enableSave: ({ enabled }) => (enabled ? "Allow saving" : "Block saving"),
  enableMenu: ({ enabled }) => (enabled ? "Allow the menu" : "Block the menu"),
  gameOver: () => "Game over",
  returnToTitle: () => "Return to the title screen",
  nameInput: ({ actorId }, nameOf) => `Ask the player to name ${nameOf("actors", actorId)}`,
  numberInput: ({ digits, variableId }, nameOf) =>
    `Ask for a ${digits}-digit number into ${nameOf("variables", variableId)}`,
  startTimer: ({ seconds }) => `Start a ${seconds}s timer`,
  stopTimer: () => "Stop the timer",
  saveGame: ({ slot }) => `Save to slot ${slot + 1}`,
};

/** Returns a one-line summary of a command. Records appear with their names from `nameOf`, or with their ids. */
export function describeCommand(command: EventCommand, nameOf: NameOf = (_, id) => id): string {
  // The table pairs each type with its own summary, which an index by a union type can't express.
  const summary = SUMMARIES[command.type] as (command: EventCommand, nameOf: NameOf) => string;
  return summary(withOwnDirections(command), nameOf);
}

/** Isolates the text direction of the author's words within the summary. */
function withOwnDirections(command: EventCommand): EventCommand {
  const fields = Object.entries(command).map(([name, value]) => [
    name,
    typeof value === "string" ? isolateBidi(value) : value,
  ]);
  return Object.fromEntries(fields);
}

export function describeTarget(target: MoveTarget, nameOf: NameOf): string {
  if (target.kind === "player") return "The player";
  return target.kind === "event" ? nameOf("events", target.eventId) : "This event";
}

export function describeActorTarget(target: ActorTarget, nameOf: NameOf): string {
  if (target.kind === "party") return "The party";
  return target.kind === "actor" ? nameOf("actors", target.actorId) : "The leader";
}

export function describeOperation(operation: ValueOperation, amount: number): string {
  const sign = { set: "= ", add: "+", subtract: "-" }[operation];
  return `${sign}${amount}`;
}

export function percentLabel(value: number): string {
  return `${Math.round(value * 100)}%`;
}

/** Formats a fraction of a day as a time. */
export function clockLabel(value: number): string {
  const minutes = Math.round(value * 1440) % 1440;
  const digits = (part: number) => String(part).padStart(2, "0");
  return `${digits(Math.floor(minutes / 60))}:${digits(minutes % 60)}`;
}

function onOff(value: boolean): string {
  return value ? "ON" : "OFF";
}

function describeCollision(collides: boolean | undefined): string {
  if (collides === undefined) return "";
  return collides ? " · blocked" : " · walkable";
}

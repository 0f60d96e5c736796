import type { CommandOfType, EventCommand, EventCommandType } from "../../model/commands";
import { checkAssetReference } from "../assets/asset-reference";
import { error, type Issues } from "../issue";
import type { ValidationIssue } from "../validate-project";
import type { CommandPlace, MaybeIssue } from "./command-place";
import { checkConditionOnMap } from "./condition-checks";
import {
  cellOutsideMap,
  checkMoveRoute,
  checkTileChange,
  checkTransfer,
  regionNotPainted,
  unknownEvent,
  unknownMoveTarget,
} from "./map-command-checks";
import {
  unknownActor,
  unknownCommonEvent,
  unknownEnemy,
  unknownItem,
  unknownNewMember,
  unknownQuest,
  unknownShopItem,
  unknownSkill,
  unknownStatus,
  unknownSwitch,
  unknownTarget,
  unknownVariable,
} from "./named-records";
import { checkActorGraphic, checkEquipment, checkRemoval, checkUseItem } from "./party-command-checks";
import {
  checkMusic,
  checkParallax,
  checkPictureAsset,
  checkSound,
  pictureNotShown,
} from "./presentation-command-checks";

type CommandChecks = {
  [Type in EventCommandType]?: (command: CommandOfType<Type>, at: CommandPlace) => MaybeIssue | Issues;
};

const NONE: readonly ValidationIssue[] = [];

/** Checks for commands that can reference missing records. Most of them report only the command's first problem. */
const CHECKS: CommandChecks = {
  transferPlayer: checkTransfer,
  showText: (command, at) =>
    checkAssetReference(at.project.records.assets, command.portraitAssetId, at.location, "Dialogue portrait"),
  conditional: (command, at) => checkConditionOnMap(command.condition, at),
  whileLoop: (command, at) => checkConditionOnMap(command.condition, at),
  startBattle: (command, at) => command.enemyIds.flatMap((id) => unknownEnemy(id, at) ?? []),
  giveItem: (command, at) => unknownItem(command.itemId, at),
  removeItem: (command, at) => unknownItem(command.itemId, at),
  useItem: (command, at) => unknownItem(command.itemId, at) ?? checkUseItem(command, at),
  openShop: (command, at) => command.itemIds.flatMap((id) => unknownShopItem(id, at) ?? []),

  setSwitch: ({ switchId }, at) => unknownSwitch(switchId, at),
  setVariable: ({ variableId }, at) => unknownVariable(variableId, at),
  numberInput: ({ variableId }, at) => unknownVariable(variableId, at),
  startQuest: ({ questId }, at) => unknownQuest(questId, at),
  completeQuest: ({ questId }, at) => unknownQuest(questId, at),
  jumpToLabel: unknownLabel,

  setMoveRoute: (command, at) => unknownMoveTarget(command.target, at) ?? checkMoveRoute(command, at),
  setEventLocation: (command, at) => unknownMoveTarget(command.target, at) ?? cellOutsideMap(command, at),
  jumpToPosition: (command, at) => unknownMoveTarget(command.target, at) ?? cellOutsideMap(command, at),
  lockCameraToRegion: regionNotPainted,
  setCameraTarget: (command, at) => unknownMoveTarget(command.target, at),
  changeTransparency: (command, at) => unknownMoveTarget(command.target, at),
  eraseEvent: (command, at) => unknownEvent(command.eventId, at),
  setSelfSwitch: (command, at) => unknownEvent(command.eventId, at),
  callCommonEvent: ({ commonEventId }, at) => unknownCommonEvent(commonEventId, at),

  addActor: (command, at) => unknownNewMember(command.actorId, at),
  removeActor: (command, at) => unknownActor(command.actorId, at) ?? checkRemoval(command.actorId, at),
  changeName: (command, at) => unknownActor(command.actorId, at),
  nameInput: (command, at) => unknownActor(command.actorId, at),
  changeActorGraphic: (command, at) => unknownActor(command.actorId, at) ?? checkActorGraphic(command, at),
  changeEquipment: (command, at) => unknownActor(command.actorId, at) ?? checkEquipment(command, at),
  changeSkills: (command, at) => unknownSkill(command.skillId, at) ?? unknownTarget(command.target, at),
  forceAction: (command, at) => unknownSkill(command.skillId, at) ?? unknownTarget(command.target, at),
  changeStatusEffect: (command, at) =>
    unknownStatus(command.statusEffectId, at) ?? unknownTarget(command.target, at),
  changeHp: (command, at) => unknownTarget(command.target, at),
  changeMp: (command, at) => unknownTarget(command.target, at),
  changeStats: (command, at) => unknownTarget(command.target, at),
  fullRecover: (command, at) => unknownTarget(command.target, at),
  changeLevel: (command, at) => unknownTarget(command.target, at),
  changeExperience: (command, at) => unknownTarget(command.target, at),

  playSound: checkSound,
  playBgm: (command, at) => checkMusic(command.assetId, at),
  playBgs: (command, at) => checkMusic(command.assetId, at),
  playMe: (command, at) => checkMusic(command.assetId, at),
  showPicture: checkPictureAsset,
  movePicture: (command, at) => pictureNotShown(command.pictureId, at),
  erasePicture: (command, at) => pictureNotShown(command.pictureId, at),
  changeParallax: checkParallax,
  changeMapTile: checkTileChange,
};

export function checkCommand(command: EventCommand, at: CommandPlace): Issues {
  // TypeScript can't express that each command type matches its own check, so the check is cast.
  const check = CHECKS[command.type] as
    | ((command: EventCommand, at: CommandPlace) => MaybeIssue | Issues)
    | undefined;
  const found = check?.(command, at);
  if (!found) return NONE;
  return "severity" in found ? [found] : found;
}

function unknownLabel({ name }: CommandOfType<"jumpToLabel">, at: CommandPlace): MaybeIssue {
  if (at.labels.has(name)) return undefined;
  return error(
    `event-label:${at.scope}:${name}`,
    at.location,
    `No label on this page is named "${name}", so the event stops there with an error.`,
    "Add the label to the same command list, or correct the name.",
  );
}

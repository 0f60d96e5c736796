import type { CommandOfType, EventCommand, EventCommandType } from "../model/commands";
import type { ActorTarget, MoveTarget } from "../model/event-values";
import type { GameMap } from "../model/maps";
import { itemFitsSlot } from "../rules/equipment";
import { checkAssetReference } from "./asset-reference";
import type { CheckedProject } from "./checked-project";
import { checkCondition } from "./condition-checks";
import { error, type Issues, warning } from "./issue";
import { tileIdsOf } from "./tile-ids";
import type { ValidationIssue } from "./validate-project";

/** Where a command stands: what it names is judged from there. */
interface CommandPlace {
  project: CheckedProject;
  map: GameMap;
  location: string;
  /** Map and event id, as issue ids carry them. */
  scope: string;
  /** The pictures that any command of the same page shows. */
  shownPictureIds: ReadonlySet<string>;
  /** The labels that stand anywhere on the page. */
  labels: ReadonlySet<string>;
}

type Finding = ValidationIssue | undefined;

type CommandChecks = {
  [Type in EventCommandType]?: (command: CommandOfType<Type>, at: CommandPlace) => Finding | Issues;
};

const NONE: readonly ValidationIssue[] = [];

/** The commands that can name something missing. Of several faults of one command, the first is reported. */
const CHECKS: CommandChecks = {
  transferPlayer: checkTransfer,
  showText: (command, at) =>
    checkAssetReference(at.project.records.assets, command.portraitAssetId, at.location, "Dialogue portrait"),
  conditional: (command, at) => checkCondition(command.condition, at.project, at.location, at.scope),
  whileLoop: (command, at) => checkCondition(command.condition, at.project, at.location, at.scope),
  startBattle: (command, at) => command.enemyIds.flatMap((id) => unknownEnemy(id, at) ?? []),
  giveItem: (command, at) => unknownItem(command.itemId, at),
  removeItem: (command, at) => unknownItem(command.itemId, at),
  useItem: (command, at) => unknownItem(command.itemId, at) ?? checkUseItem(command, at),
  openShop: (command, at) => command.itemIds.flatMap((id) => unknownShopItem(id, at) ?? []),

  setSwitch: ({ switchId }, at) => unknownRecord("switches", "Switch", switchId, at),
  setVariable: ({ variableId }, at) => unknownRecord("variables", "Variable", variableId, at),
  numberInput: ({ variableId }, at) => unknownRecord("variables", "Variable", variableId, at),
  startQuest: ({ questId }, at) => unknownRecord("quests", "Quest", questId, at),
  completeQuest: ({ questId }, at) => unknownRecord("quests", "Quest", questId, at),
  jumpToLabel: unknownLabel,

  setMoveRoute: (command, at) => unknownMoveTarget(command.target, at) ?? checkMoveRoute(command, at),
  setEventLocation: (command, at) => unknownMoveTarget(command.target, at) ?? placeOutsideMap(command, at),
  jumpToPosition: (command, at) => unknownMoveTarget(command.target, at) ?? placeOutsideMap(command, at),
  setCameraTarget: (command, at) => unknownMoveTarget(command.target, at),
  changeTransparency: (command, at) => unknownMoveTarget(command.target, at),
  eraseEvent: (command, at) => unknownEvent(command.eventId, at),
  setSelfSwitch: (command, at) => unknownEvent(command.eventId, at),
  callCommonEvent: checkCommonEventCall,

  addActor: (command, at) => unknownAddedActor(command.actorId, at),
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
  // The table pairs each type with its own check, which an index by a union cannot express.
  const check = CHECKS[command.type] as
    | ((command: EventCommand, at: CommandPlace) => Finding | Issues)
    | undefined;
  const found = check?.(command, at);
  if (!found) return NONE;
  return "severity" in found ? [found] : found;
}

function checkTransfer({ mapId, x, y }: CommandOfType<"transferPlayer">, at: CommandPlace): Finding {
  const target = at.project.records.maps.get(mapId);
  if (!target) {
    return error(
      `event-transfer:${at.scope}:${mapId}`,
      at.location,
      `Transfer target map "${mapId}" does not exist.`,
      "Choose an existing destination map.",
    );
  }
  if (x < target.width && y < target.height) return undefined;
  return error(
    `event-transfer-bounds:${at.scope}:${mapId}`,
    at.location,
    `Transfer destination (${x}, ${y}) is outside "${target.name}" (${target.width}x${target.height}).`,
    "Move the destination inside the target map bounds.",
  );
}

function unknownEnemy(enemyId: string, at: CommandPlace): Finding {
  if (at.project.records.enemies.has(enemyId)) return undefined;
  return error(
    `event-enemy:${at.scope}:${enemyId}`,
    at.location,
    `Battle enemy "${enemyId}" does not exist.`,
    "Choose an existing enemy or remove this command.",
  );
}

function unknownItem(itemId: string, at: CommandPlace): Finding {
  if (at.project.records.items.has(itemId)) return undefined;
  return error(
    `event-item:${at.scope}:${itemId}`,
    at.location,
    `Item "${itemId}" does not exist.`,
    "Choose an existing item or remove this command.",
  );
}

function checkUseItem({ itemId, actorId }: CommandOfType<"useItem">, at: CommandPlace): Finding {
  const { items, actors } = at.project.records;
  if (!items.get(itemId)?.consumable) {
    return warning(
      `event-use-item:${at.scope}:${itemId}`,
      at.location,
      `"${itemId}" is not consumable, so Use Item does nothing.`,
      "Mark the item consumable, or use a different command.",
    );
  }
  if (!actorId || actors.has(actorId)) return undefined;
  return error(
    `event-use-item-actor:${at.scope}:${actorId}`,
    at.location,
    `Use Item targets actor "${actorId}", which does not exist.`,
    "Choose an existing actor or target the party leader.",
  );
}

function unknownRecord(
  list: "switches" | "variables" | "quests",
  kind: string,
  id: string,
  at: CommandPlace,
): Finding {
  if (at.project.records[list].has(id)) return undefined;
  return error(
    `event-${kind.toLowerCase()}:${at.scope}:${id}`,
    at.location,
    `${kind} "${id}" does not exist.`,
    `Choose an existing ${kind.toLowerCase()} or remove this command.`,
  );
}

function unknownLabel({ name }: CommandOfType<"jumpToLabel">, at: CommandPlace): Finding {
  if (at.labels.has(name)) return undefined;
  return error(
    `event-label:${at.scope}:${name}`,
    at.location,
    `No label on this page is named "${name}", so the event stops there with an error.`,
    "Add the label to the same command list, or correct the name.",
  );
}

function placeOutsideMap({ x, y }: { x: number; y: number }, at: CommandPlace): Finding {
  const { map } = at;
  if (x < map.width && y < map.height) return undefined;
  return error(
    `event-place-bounds:${at.scope}`,
    at.location,
    `Tile (${x}, ${y}) is outside "${map.name}" (${map.width}x${map.height}).`,
    "Choose a tile inside the map bounds.",
  );
}

function unknownShopItem(itemId: string, at: CommandPlace): Finding {
  if (at.project.records.items.has(itemId)) return undefined;
  return error(
    `event-shop-item:${at.scope}:${itemId}`,
    at.location,
    `Shop item "${itemId}" does not exist.`,
    "Choose an existing item.",
  );
}

function unknownMoveTarget(target: MoveTarget, at: CommandPlace): Finding {
  if (target.kind !== "event" || at.project.eventIds.has(target.eventId)) return undefined;
  return error(
    `event-move-target:${at.scope}:${target.eventId}`,
    at.location,
    `Event "${target.eventId}" does not exist.`,
    "Choose an existing event or target this one.",
  );
}

function unknownEvent(eventId: string | undefined, at: CommandPlace): Finding {
  if (!eventId || at.project.eventIds.has(eventId)) return undefined;
  return error(
    `event-target:${at.scope}:${eventId}`,
    at.location,
    `Event "${eventId}" does not exist.`,
    "Choose an existing event or leave it as this one.",
  );
}

function checkMoveRoute(command: CommandOfType<"setMoveRoute">, at: CommandPlace): Finding {
  if (command.repeat && command.waitForCompletion) {
    return warning(
      `event-move-route-wait:${at.scope}`,
      at.location,
      'A repeating move route never finishes, so "wait for completion" is ignored.',
      "Turn off repeat, or turn off waiting.",
    );
  }
  const { assets } = at.project.records;
  if (command.steps.every((step) => step.type !== "graphic" || assets.has(step.assetId))) return undefined;
  return error(
    `event-move-route-graphic:${at.scope}`,
    at.location,
    "A move route sets a graphic to an asset that does not exist.",
    "Choose an existing sprite asset.",
  );
}

function checkCommonEventCall(
  { commonEventId }: CommandOfType<"callCommonEvent">,
  at: CommandPlace,
): Finding {
  if (at.project.records.commonEvents.has(commonEventId)) return undefined;
  return error(
    `event-common:${at.scope}:${commonEventId}`,
    at.location,
    `Common event "${commonEventId}" does not exist.`,
    "Choose an existing common event.",
  );
}

function unknownAddedActor(actorId: string, at: CommandPlace): Finding {
  if (at.project.records.actors.has(actorId)) return undefined;
  return error(
    `event-actor:${at.scope}:${actorId}`,
    at.location,
    `Actor "${actorId}" does not exist.`,
    "Choose an existing actor.",
  );
}

function unknownActor(actorId: string, at: CommandPlace, suggestion = "Choose an existing actor."): Finding {
  if (at.project.records.actors.has(actorId)) return undefined;
  return error(
    `event-actor-target:${at.scope}:${actorId}`,
    at.location,
    `Actor "${actorId}" does not exist.`,
    suggestion,
  );
}

function unknownTarget(target: ActorTarget, at: CommandPlace): Finding {
  if (target.kind !== "actor") return undefined;
  return unknownActor(target.actorId, at, "Choose an existing actor, the leader, or the party.");
}

function checkRemoval(actorId: string, at: CommandPlace): Finding {
  if (actorId !== at.project.manifest.settings.startingActorId) return undefined;
  return warning(
    `event-remove-starting-actor:${at.scope}`,
    at.location,
    "This removes the starting actor, which the runtime refuses when they are the last party member.",
    "Add another party member first, or remove a different actor.",
  );
}

function checkActorGraphic(command: CommandOfType<"changeActorGraphic">, at: CommandPlace): Finding {
  const { assets } = at.project.records;
  const graphics = [command.spriteAssetId, command.portraitAssetId];
  if (graphics.every((assetId) => !assetId || assets.has(assetId))) return undefined;
  return error(
    `event-actor-graphic:${at.scope}:${command.actorId}`,
    at.location,
    "This command sets an actor graphic to an asset that does not exist.",
    "Choose an existing sprite or portrait asset.",
  );
}

function checkEquipment({ slotId, itemId }: CommandOfType<"changeEquipment">, at: CommandPlace): Finding {
  const slot = at.project.records.equipSlots.get(slotId);
  if (!slot) {
    return error(
      `event-equip-slot:${at.scope}:${slotId}`,
      at.location,
      `Equipment slot "${slotId}" does not exist.`,
      "Choose a slot the project defines.",
    );
  }
  if (!itemId) return undefined;
  const item = at.project.records.items.get(itemId);
  if (!item) {
    return error(
      `event-equip-item:${at.scope}:${itemId}`,
      at.location,
      `Item "${itemId}" does not exist.`,
      "Choose an existing item, or leave it empty to unequip.",
    );
  }
  if (itemFitsSlot(item, slot)) return undefined;
  return error(
    `event-equip-fit:${at.scope}:${itemId}`,
    at.location,
    `"${itemId}" cannot go in the "${slotId}" slot.`,
    "Choose an item that fits the slot, or change the slot.",
  );
}

function unknownSkill(skillId: string, at: CommandPlace): Finding {
  if (at.project.records.skills.has(skillId)) return undefined;
  return error(
    `event-skill:${at.scope}:${skillId}`,
    at.location,
    `Skill "${skillId}" does not exist.`,
    "Choose an existing skill.",
  );
}

function unknownStatus(statusEffectId: string, at: CommandPlace): Finding {
  if (at.project.records.statusEffects.has(statusEffectId)) return undefined;
  return error(
    `event-status:${at.scope}:${statusEffectId}`,
    at.location,
    `Status effect "${statusEffectId}" does not exist.`,
    "Choose an existing status effect.",
  );
}

function checkSound({ assetId }: CommandOfType<"playSound">, at: CommandPlace): Finding {
  if (at.project.records.assets.has(assetId)) return undefined;
  return warning(
    `event-audio:${at.scope}:${assetId}`,
    at.location,
    `Sound asset "${assetId}" is missing.`,
    "Import the sound or select another asset.",
  );
}

function checkMusic(assetId: string, at: CommandPlace): Finding {
  const asset = at.project.records.assets.get(assetId);
  if (!asset) {
    return error(
      `event-music-asset:${at.scope}:${assetId}`,
      at.location,
      `Audio asset "${assetId}" does not exist.`,
      "Import the audio file or choose another asset.",
    );
  }
  if (asset.type === "audio") return undefined;
  return error(
    `event-music-type:${at.scope}:${assetId}`,
    at.location,
    `"${assetId}" is not an audio asset.`,
    "Choose a sound or music asset.",
  );
}

function checkPictureAsset({ pictureId, assetId }: CommandOfType<"showPicture">, at: CommandPlace): Finding {
  if (at.project.records.assets.has(assetId)) return undefined;
  return error(
    `event-picture-asset:${at.scope}:${pictureId}`,
    at.location,
    `Picture "${pictureId}" uses asset "${assetId}", which does not exist.`,
    "Import the image or choose another asset.",
  );
}

function pictureNotShown(pictureId: string, at: CommandPlace): Finding {
  if (at.shownPictureIds.has(pictureId)) return undefined;
  return warning(
    `event-picture-missing:${at.scope}:${pictureId}`,
    at.location,
    `No command on this page shows picture "${pictureId}".`,
    "Show the picture first, or correct the name. A picture shown on another page is not visible to this one.",
  );
}

function checkParallax({ assetId }: CommandOfType<"changeParallax">, at: CommandPlace): Finding {
  if (!assetId || at.project.records.assets.has(assetId)) return undefined;
  return error(
    `event-parallax-asset:${at.scope}:${assetId}`,
    at.location,
    `Parallax asset "${assetId}" does not exist.`,
    "Import the image, or clear the parallax instead.",
  );
}

/** Tiles can only be changed on the map that the event stands on. */
function checkTileChange(command: CommandOfType<"changeMapTile">, at: CommandPlace): Finding {
  const { layerId, x, y, tileId } = command;
  const { map, project } = at;
  if (!map.layers.some((layer) => layer.id === layerId)) {
    return error(
      `event-tile-layer:${at.scope}:${layerId}`,
      at.location,
      `Layer "${layerId}" is not on this map.`,
      "Choose a layer of the map the event lives on. Tiles can only be changed on the current map.",
    );
  }
  if (x >= map.width || y >= map.height) {
    return error(
      `event-tile-bounds:${at.scope}`,
      at.location,
      `Tile (${x}, ${y}) is outside "${map.name}" (${map.width}x${map.height}).`,
      "Move the target cell inside the map bounds.",
    );
  }
  const tileset = project.records.tilesets.get(map.tilesetId);
  if (tileId < 0 || (tileset && project.memory.recall(tileIdsOf, tileset.tiles).has(tileId)))
    return undefined;
  return error(
    `event-tile-id:${at.scope}:${tileId}`,
    at.location,
    `Tile ${tileId} is not in tileset "${map.tilesetId}".`,
    "Choose a tile from the tileset this map uses, or -1 to clear the cell.",
  );
}

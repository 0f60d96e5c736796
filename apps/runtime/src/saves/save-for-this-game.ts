import { createInitialEventState } from "@halvane/shared/events/state";
import { mapIndex } from "@halvane/shared/maps/cells";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapTileChange } from "@halvane/shared/model/event-values";
import type { Point } from "@halvane/shared/model/identifiers";
import type { SaveData, SavedActor } from "@halvane/shared/rules/save-data";
import { type ProjectRecords, recordsOf } from "../core/project-records";
import { checkedCommands } from "./checked-commands";
import { visitOf } from "./earlier-visits";
import { followMovedMaps } from "./follow-moved-maps";
import { followNewHero } from "./follow-new-hero";
import { mapValues, withKnownKeys, withKnownValues } from "./id-tables";
import { placeToContinue } from "./place-to-continue";

/**
 * Adapts a save to this version of the game, so that players keep their saves after an update. References to deleted
 * records are removed, everything else stays. New switches and variables get their default values.
 */
export function saveForThisGame(bundle: ProjectBundle, saved: SaveData): SaveData {
  const records = recordsOf(bundle);
  const { actors, items, maps, quests, skills, assets } = records;
  const { settings } = bundle.manifest;
  const save = followNewHero(records, settings.startingActorId, followMovedMaps(maps, saved));
  const map = maps.get(save.currentMapId);
  const begun = createInitialEventState(bundle);
  const partyActorIds = save.partyActorIds.filter((actorId) => actors.has(actorId));
  const knownSkills = (skillIds: readonly string[]) => skillIds.filter((skillId) => skills.has(skillId));
  return {
    ...save,
    ...(map
      ? {
          ...tracksOf(records, save),
          ...withSaveAndMenu(bundle, visitOf(map, save, bundle.commonEvents)),
        }
      : elsewhere(bundle, save)),
    partyActorIds,
    controlledActorId: actors.has(save.controlledActorId) ? save.controlledActorId : partyActorIds[0]!,
    actorState: mapValues(withKnownKeys(actors, save.actorState), (actor) => actorOf(records, actor)),
    switches: { ...begun.switches, ...save.switches },
    variables: { ...begun.variables, ...save.variables },
    inventory: withKnownKeys(items, save.inventory),
    hotbarItemIds: save.hotbarItemIds.map((itemId) => (itemId && items.has(itemId) ? itemId : null)),
    quests: withKnownKeys(quests, save.quests),
    mapTileChanges: mapValues(withKnownKeys(maps, save.mapTileChanges), (changes, mapId) =>
      changes
        .filter((change) => !change.collides || isStillChanged(bundle, change))
        .map((change) => tileChangeOf(records, mapId, change)),
    ),
    actorLearnedSkillIds: mapValues(save.actorLearnedSkillIds, knownSkills),
    actorForgottenSkillIds: mapValues(save.actorForgottenSkillIds, knownSkills),
    actorSpriteAssetIds: withKnownValues(assets, save.actorSpriteAssetIds),
    actorPortraitAssetIds: withKnownValues(assets, save.actorPortraitAssetIds),
    pictures: picturesOf(bundle, save),
  };
}

function elsewhere(bundle: ProjectBundle, save: SaveData) {
  const { mapId, x, y } = placeToContinue(bundle, save);
  const weather = recordsOf(bundle).maps.get(mapId)?.weather ?? save.weather;
  return { ...ELSEWHERE, currentMapId: mapId, playerPosition: { x, y }, weather };
}

/** For saves on a deleted map: resets the tint, the sounds and all other changes that events made there. */
const ELSEWHERE = {
  screenTint: { color: "#000000", opacity: 0 },
  saveEnabled: true,
  menuEnabled: true,
  mapTrack: undefined,
  ambienceTrack: null,
  rememberedTrack: null,
  movedEvents: {},
  erasedEventIds: [],
  visit: undefined,
} as const satisfies Partial<SaveData>;

/**
 * Enables saving and the menu if this version has no event anymore that disables them, because it may have none that
 * enables them either.
 */
function withSaveAndMenu<Save extends Pick<SaveData, "saveEnabled" | "menuEnabled">>(
  bundle: ProjectBundle,
  save: Save,
): Save {
  const isDisabledBySome = (type: "enableSave" | "enableMenu") =>
    checkedCommands(bundle).some((command) => command.type === type && !command.enabled);
  return {
    ...save,
    saveEnabled: save.saveEnabled || !isDisabledBySome("enableSave"),
    menuEnabled: save.menuEnabled || !isDisabledBySome("enableMenu"),
  };
}

/**
 * Whether an event of this version can still change the cell. If none can, a cell that an event had blocked would trap
 * the player for good. Checks the events of all maps, because they continue after they have transferred the player.
 */
function isStillChanged(bundle: ProjectBundle, { x, y }: Point): boolean {
  return checkedCommands(bundle).some(
    (command) => command.type === "changeMapTile" && command.x === x && command.y === y,
  );
}

/**
 * Drops pictures that no event shows anymore, because no event would erase them. If an event now shows another asset
 * under the same id, the picture changes to it.
 */
function picturesOf(bundle: ProjectBundle, { pictures }: SaveData): SaveData["pictures"] {
  if (pictures.length === 0) return pictures;
  const { assets } = recordsOf(bundle);
  const shown = checkedCommands(bundle)
    .filter((command) => command.type === "showPicture")
    .filter(({ assetId }) => assets.has(assetId));
  return pictures.flatMap((picture) => {
    const same = shown.filter(({ pictureId }) => pictureId === picture.pictureId);
    const { assetId } = same.find((command) => command.assetId === picture.assetId) ?? same[0] ?? {};
    return assetId ? [{ ...picture, assetId }] : [];
  });
}

/** If an update has deleted the song that was playing, the map plays its own music. */
function tracksOf({ assets }: ProjectRecords, { mapTrack, ambienceTrack, rememberedTrack }: SaveData) {
  return {
    rememberedTrack: rememberedTrack && assets.has(rememberedTrack.assetId) ? rememberedTrack : null,
    mapTrack: mapTrack && !assets.has(mapTrack.assetId) ? undefined : mapTrack,
    ambienceTrack: ambienceTrack && assets.has(ambienceTrack.assetId) ? ambienceTrack : null,
  };
}

function actorOf({ skills, items, statusEffects }: ProjectRecords, actor: SavedActor): SavedActor {
  return {
    ...actor,
    equipmentIds: actor.equipmentIds.filter((itemId) => items.has(itemId)),
    statusEffectIds: actor.statusEffectIds.filter((statusId) => statusEffects.has(statusId)),
    actionSkillIds: withKnownValues(skills, actor.actionSkillIds),
  };
}

/**
 * If an event has changed the cell to a tile that no longer exists, the cell shows the map's own tile. Its changed
 * collision stays.
 */
function tileChangeOf(
  { maps, tilesets }: ProjectRecords,
  mapId: string,
  change: MapTileChange,
): MapTileChange {
  const map = maps.get(mapId)!;
  const tiles = tilesets.get(map.tilesetId)?.tiles ?? [];
  if (change.tileId < 0 || tiles.some(({ id }) => id === change.tileId)) return change;
  const layer = map.layers.find(({ id }) => id === change.layerId);
  return { ...change, tileId: layer?.data[mapIndex(map, change.x, change.y)] ?? -1 };
}

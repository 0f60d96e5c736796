/*
 * Fills a new project with the shipped pictures, sounds, tilesets and clips, and makes its first
 * records use them. installStarterVisualLibrary copies the project, replaces its record lists,
 * lays out the first map again, and then dresses the events and database. The map keeps its id,
 * size and events, so the manifest's starting map and position still fit. Renaming comes last and
 * brings the texts in line with the enemy's new name.
 */
import { isAtEdge } from "../../maps/cells";
import { newLayer } from "../../maps/layers";
import type { ProjectBundle } from "../../model/bundle";
import type { MapEvent } from "../../model/map-events";
import type { GameMap } from "../../model/maps";
import type { TileDefinition, Tileset } from "../../model/tilesets";
import type { VisualTheme } from "../../model/visual-theme";
import { STARTER_AUDIO_ASSETS, STARTER_AUDIO_ENTRIES } from "../starter/audio/starter-audio";
import { createStarterAnimationClips } from "../starter/figures/starter-clips";
import {
  createProductionPackAssets,
  createProductionPackClips,
  STARTER_VISUAL_ASSETS,
} from "../starter/pictures/renaissance-art";
import { STARTER_VISUAL_THEME } from "../starter/pictures/visual-theme";
import { createStarterMapStamps } from "../starter/tilesets/starter-stamps";
import { createStarterTilesets } from "../starter/tilesets/starter-tilesets";

const FIELD_TILESET = "tileset-outdoor";
const THEMED = "themed-solidarity";

/**
 * Taking the two ids out by destructuring leaves no such keys in the theme. installRecords skips
 * the pictures tagged "title", so a title background named here would have no asset.
 */
function libraryTheme(): VisualTheme {
  const { titleBackgroundAssetId: _title, logoAssetId: _logo, ...theme } = STARTER_VISUAL_THEME;
  return theme;
}

function installRecords(bundle: ProjectBundle, themed: boolean): void {
  // Lets through records without the themed tag, or everything when themed objects are wanted. It
  // serves both pictures and stamps, as it looks only at the tags.
  const wanted = ({ tags }: { tags: readonly string[] }) => themed || !tags.includes(THEMED);
  const pictures = STARTER_VISUAL_ASSETS.filter((asset) => !asset.tags.includes("title") && wanted(asset));
  // Replaces the lists instead of adding to them, so whatever assets the project had before are
  // gone. The shared constants are cloned, so that later changes to the project don't reach them.
  bundle.assets = [
    ...structuredClone([...pictures, ...STARTER_AUDIO_ASSETS]),
    ...createProductionPackAssets(),
  ];
  bundle.audio = structuredClone([...STARTER_AUDIO_ENTRIES]);
  const installed = new Set(bundle.assets.map(({ id }) => id));
  // Drops clips whose sheet was filtered out above, because they would point to a missing asset.
  // The ids are therefore collected after the assets are set.
  bundle.animations = [...createStarterAnimationClips(), ...createProductionPackClips()].filter(
    ({ assetId }) => installed.has(assetId),
  );
  bundle.mapStamps = createStarterMapStamps().filter(wanted);
  bundle.visualTheme = libraryTheme();
}

/** The tiles for painting the first map. The numbers are fallbacks for tilesets without the named tiles. */
function fieldTiles({ tiles }: Tileset) {
  // Uses `??` because 0 is a valid tile id: `||` would take it for a missing tile and return the
  // fallback.
  const find = (wanted: (tile: TileDefinition) => boolean, otherwise: number) =>
    tiles.find(wanted)?.id ?? otherwise;
  return {
    grass: find(({ name }) => name === "Grass 1", 0),
    path: find((tile) => tile.autotileGroup === "grass-dirt" && tile.autotileMask === 15, 8),
    tree: find(({ name }) => name === "Tree Trunk", 52),
    flowers: find(({ name }) => name === "Flower Patch", 44),
  };
}

/**
 * Repaints the map from nothing but its size. Layers, collision and regions are all made new,
 * since the old ones hold tile numbers and blocked cells that belong to the previous tileset.
 */
function layOutField(map: GameMap, tileset: Tileset): void {
  const tiles = fieldTiles(tileset);
  const ground = newLayer(map, { id: "layer-ground", name: "Ground", role: "ground" }, tiles.grass);
  const details = newLayer(map, { id: "layer-details", name: "Details", role: "details" });
  map.name = "Starter Field";
  map.tileWidth = tileset.tileWidth;
  map.tileHeight = tileset.tileHeight;
  // Needed because the project's old tilesets are replaced, so the map's previous tileset id would
  // no longer be found.
  map.tilesetId = tileset.id;
  map.battleBackgroundAssetId = "asset-background-outdoor";
  map.musicAssetId = "asset-music-field";
  map.battleMusicAssetId = "asset-music-battle";
  const foreground = newLayer(map, { id: "layer-foreground", name: "Foreground", role: "foreground" });
  map.layers = [ground, details, foreground];
  // Clears the water border's blocked cells; the loop then blocks the tree cells. The length must
  // be width times height, because cells are addressed by y * width + x.
  map.collision = new Array<boolean>(map.width * map.height).fill(false);
  map.regions = new Array<number>(map.width * map.height).fill(0);
  for (let y = 0; y < map.height; y++) {
    for (let x = 0; x < map.width; x++) {
      const index = y * map.width + x;
      // Each cell takes one case at most, with the border first. The road thus runs from x = 1 to
      // 28 on a map 30 wide, and flowers grow neither under trees nor on the road: (5, 3) gives 65
      // + 21 = 86 = 2 * 43.
      if (isAtEdge(map, { x, y })) {
        details.data[index] = tiles.tree;
        map.collision[index] = true;
      } else if (y >= 9 && y <= 11) ground.data[index] = tiles.path;
      else if ((13 * x + 7 * y) % 43 === 0) details.data[index] = tiles.flowers;
    }
  }
}

function dressEvents(map: GameMap): void {
  const dress = (id: string, look: Partial<MapEvent>) => {
    const event = map.events.find((candidate) => candidate.id === id);
    // Events are found by id, and a missing one is skipped. Only the fields in `look` and the
    // scale change, so position and pages stay.
    if (event) Object.assign(event, look, { spriteScale: 1 });
  };
  dress("event-guide", { spriteAssetId: "asset-sprite-villager-1", animationAction: "idle" });
  dress("event-encounter", {
    spriteAssetId: "asset-sprite-shambler-idle",
    animationSetId: "shambler",
    animationAction: "walk",
  });
}

/**
 * Builds a new event on each call, so projects don't share it. It blocks its cell but stands at y
 * = 8, just above the road, and leaves the way free.
 */
const noticeBoard = (): MapEvent => ({
  id: "event-solidarity-board",
  name: "Community Notice Board",
  x: 12,
  y: 8,
  facing: "down",
  movement: "stationary",
  interactionRange: 1.5,
  spriteAssetId: "asset-prop-community-notice-board",
  animationAction: "idle",
  spriteScale: 1,
  pages: [
    {
      id: "page-solidarity-board",
      name: "Default",
      conditions: [],
      trigger: "interaction",
      priority: "same",
      collision: true,
      commands: [
        {
          type: "showText",
          speaker: "",
          text: "Free soup at noon. Bring a bowl.",
        },
      ],
    },
  ],
});

/** Sets the pictures of the project's first actor, enemy, skill and item. */
function dressDatabase({ database }: ProjectBundle): void {
  // Taking the first entry of an empty list gives undefined, which the checks below skip.
  const [actor] = database.actors;
  const [enemy] = database.enemies;
  const [skill] = database.skills;
  const [item] = database.items;
  if (actor) {
    Object.assign(actor, {
      name: "Starter Hero",
      description: "A swordsman who is quick at close range.",
      spriteAssetId: "asset-sprite-tobble-idle",
      animationSetId: "tobble",
      portraitAssetId: "asset-portrait-tobble",
      shadowAssetId: "asset-shadow-character",
      spriteScale: 1,
    });
  }
  if (enemy) {
    // The name must equal the one that renameFirstEnemy writes into the texts, or quests would
    // speak of an enemy that has another name.
    Object.assign(enemy, {
      name: "Training Shambler",
      description: "A slow zombie that attacks anyone who comes close.",
      spriteAssetId: "asset-sprite-shambler-idle",
      animationSetId: "shambler",
      shadowAssetId: "asset-shadow-character",
      spriteScale: 1,
    });
  }
  if (skill) {
    Object.assign(skill, {
      name: "Sword Slash",
      iconAssetId: "asset-icon-skill-sword-slash",
      animationAction: "sword-attack1",
      effectAssetId: "asset-effect-sword-slash",
    });
  }
  if (item) item.iconAssetId = "asset-icon-item-healing-potion";
}

/** Renames the first enemy in all texts to match its picture. */
function renameFirstEnemy({ maps, database }: ProjectBundle): void {
  // The full name has to be replaced first: "Moss Crawler Encounter" becomes "Training Shambler
  // Encounter", but with the calls swapped it would become "Moss Shambler Encounter". Ids such as
  // "enemy-crawler" aren't passed through here.
  const renamed = (text: string) =>
    text.replaceAll("Moss Crawler", "Training Shambler").replaceAll("Crawler", "Shambler");
  for (const quest of database.quests) {
    quest.description = renamed(quest.description);
    for (const objective of quest.objectives) objective.description = renamed(objective.description);
  }
  for (const variable of database.variables) {
    variable.name = renamed(variable.name);
    variable.description = renamed(variable.description);
  }
  for (const event of maps.flatMap(({ events }) => events)) event.name = renamed(event.name);
}

/**
 * Adds the shipped pictures and sounds to a new project and uses them for its first records. This only adds records;
 * the host copies the files.
 */
export function installStarterVisualLibrary(
  original: ProjectBundle,
  includeThemedAssets = false,
): ProjectBundle {
  // All later steps change this copy in place, so the caller's project stays as it was and only
  // the returned bundle has the library.
  const bundle = structuredClone(original);
  const tilesets = createStarterTilesets().filter(
    ({ id }) => includeThemedAssets || id !== "tileset-solidarity-props",
  );
  const fieldTileset = tilesets.find(({ id }) => id === FIELD_TILESET);
  // Checked before anything is installed: without the field tileset, the result is a plain copy of
  // the project and not a half-dressed one.
  if (!fieldTileset) return bundle;

  installRecords(bundle, includeThemedAssets);
  bundle.tilesets = tilesets;
  const [map] = bundle.maps;
  // A project without maps still gets the records and the dressed database.
  if (map) {
    layOutField(map, fieldTileset);
    dressEvents(map);
    if (includeThemedAssets) map.events.push(noticeBoard());
  }
  dressDatabase(bundle);
  renameFirstEnemy(bundle);
  return bundle;
}

/*
 * Moves everything painted with the palette in a fixed order: starter tilesets are added, maps are
 * converted, then stamps and common events, and the palette is removed last. Stamps and common
 * events depend on where the maps went. If a map can't be moved, the palette stays and the later
 * steps are skipped.
 */
import { visitCommands } from "../../events/visit-commands";
import type { ProjectBundle } from "../../model/bundle";
import type { EventCommand } from "../../model/commands";
import type { MapEvent } from "../../model/map-events";
import type { GameMap } from "../../model/maps";
import type { Tileset } from "../../model/tilesets";
import { createStarterTilesets } from "../starter/tilesets/starter-tilesets";
import {
  convertLegacyTileId,
  isLegacyBasicTileset,
  takesLegacyTiles,
  targetTilesetId,
} from "./legacy-palette";
import { incompatiblePictures } from "./shipped-pictures";
import type { VisualMigrationChange } from "./visual-report";

/** Moves maps and stamps from the old palette of eight colored tiles to the starter tilesets, in place. */
export function migrateLegacyMaps(bundle: ProjectBundle, changes: VisualMigrationChange[]): void {
  const palette = bundle.tilesets.find(isLegacyBasicTileset);
  if (!palette) return;
  addStarterTilesets(bundle);

  const isPainted = ({ tilesetId }: { tilesetId: string }) => tilesetId === palette.id;
  // Built after the starter tilesets are added, so that they can be chosen. A tileset that lacks a
  // needed tile is left out, even if its id fits.
  const destinations = new Map(
    bundle.tilesets.filter(takesLegacyTiles).map((tileset) => [tileset.id, tileset] as const),
  );
  // This list is fixed before the loop, because a moved map no longer counts as painted.
  const paintedMaps = bundle.maps.filter(isPainted);
  const isOnlyTileset = paintedMaps.length === bundle.maps.length;
  for (const map of paintedMaps) {
    const destination = destinations.get(targetTilesetId(map));
    if (!destination) continue;
    moveMap(map, destination);
    changes.push({
      kind: "map",
      location: `Maps / ${map.name}`,
      from: palette.id,
      to: destination.id,
      message: "Converted the verified 16px placeholder palette to a 32px starter tileset.",
    });
  }
  if (bundle.maps.some(isPainted)) return;

  // Read after the moves, so this is the new tileset of the first converted map.
  const usualTilesetId = paintedMaps[0]?.tilesetId ?? "tileset-outdoor";
  const inUse = new Set(paintedMaps.map(({ tilesetId }) => tilesetId));
  for (const stamp of bundle.mapStamps.filter(isPainted)) {
    // No destination lists the "custom" template, so the stamp's name alone decides. A tileset
    // that no converted map uses gives way to the usual one.
    const fitting = targetTilesetId({ name: stamp.name, template: "custom" });
    stamp.tilesetId = inUse.has(fitting) ? fitting : usualTilesetId;
    for (const cell of stamp.cells) cell.tileId = convertLegacyTileId(cell.tileId, stamp.tilesetId);
    convertEvents(stamp.events, stamp.tilesetId);
  }
  // Common events run on any map, so their tile ids refer to the palette only if all maps used it.
  if (isOnlyTileset)
    for (const { commands } of bundle.commonEvents) convertCommands(commands, usualTilesetId);

  bundle.tilesets = bundle.tilesets.filter((tileset) => tileset !== palette);
  changes.push({
    kind: "tileset",
    location: "Tilesets / Basic Palette",
    from: palette.id,
    message: "Removed the verified legacy placeholder tileset.",
  });
}

function addStarterTilesets(bundle: ProjectBundle): void {
  const held = new Set(bundle.tilesets.map(({ id }) => id));
  const others = incompatiblePictures(bundle.assets);
  // Skips tilesets whose picture is among the project's incompatible ones, so maps meant for them
  // may find no destination.
  const added = createStarterTilesets().filter(({ id, assetId }) => !held.has(id) && !others.has(assetId!));
  bundle.tilesets.push(...added);
}

/**
 * Must run only once per map: outdoors, tile 1 becomes 23, and a second pass would turn 23 into 0.
 * The new tileset id prevents this, since the map is no longer selected.
 */
function moveMap(map: GameMap, { id, tileWidth, tileHeight }: Tileset): void {
  Object.assign(map, { tilesetId: id, tileWidth, tileHeight });
  for (const layer of map.layers) layer.data = layer.data.map((tileId) => convertLegacyTileId(tileId, id));
  convertEvents(map.events, id);
}

function convertEvents(events: readonly MapEvent[], tilesetId: string): void {
  for (const page of events.flatMap(({ pages }) => pages)) convertCommands(page.commands, tilesetId);
}

/**
 * Map tile changes hold tile ids too, and would otherwise place the wrong tile when the event
 * runs.
 */
function convertCommands(commands: readonly EventCommand[], tilesetId: string): void {
  visitCommands(commands, (command) => {
    if (command.type !== "changeMapTile") return;
    command.tileId = convertLegacyTileId(command.tileId, tilesetId);
  });
}

import type { OpenedProject } from "../../../bridge/operations";
import { type AssetImage, assetImage, keepImage, readImageAhead } from "../../images/asset-image";
import { decodeTiles } from "../../map/drawing/tile-sheet";
import { openingMap } from "../../store/workspace-tabs";
import { TOOLS } from "../workspace/tools";
import { lastMapOf, lastTilesPathOf, tilesPictureOf } from "./last-map";

const SIGNS = "▦＋";

/** Preloads the code and fonts that every project needs, before the first one is opened. */
export function loadWorkspace(): void {
  void TOOLS.map.Editor.load();
  // Otherwise, the first letters of the first new event's name would be lost.
  void TOOLS.events.Editor.load();
  for (const sign of SIGNS) void document.fonts.load('1em "Interface Signs"', sign);
}

export interface TilesAhead {
  path: string;
  picture: AssetImage;
}

/**
 * Preloads the tileset picture that the project last showed, before it is known whether the project still uses it.
 */
export async function readTilesAhead(projectPath: string): Promise<TilesAhead | undefined> {
  const path = lastTilesPathOf(projectPath);
  if (path === undefined) return undefined;
  try {
    const picture = await readImageAhead(projectPath, path);
    await decodeTiles(picture);
    return { path, picture };
  } catch {
    return undefined;
  }
}

/** Loads the tiles of the map that is shown first, so that the map appears complete. */
export async function loadFirstTiles(
  project: OpenedProject,
  ahead?: Promise<TilesAhead | undefined>,
): Promise<void> {
  const { bundle } = project;
  const asset = tilesPictureOf(bundle, lastMapOf(project) ?? openingMap(bundle)?.id);
  if (!asset) return;
  const read = await ahead;
  if (read?.path === asset.path) keepImage(asset, read.picture);
  // The map editor reports unreadable pictures.
  await assetImage(asset)
    .then(decodeTiles)
    .catch(() => {});
}

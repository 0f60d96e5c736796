import type { OpenedProject } from "../../../bridge/operations";
import { assetImage } from "../../images/asset-image";
import { decodeTiles } from "../../map/drawing/tile-sheet";
import { openingMap } from "../../store/workspace-tabs";
import { TOOLS } from "../workspace/tools";
import { lastMapOf } from "./last-map";

const SIGNS = "▦＋";

/** Loads what every project is shown with, before the first one is opened. */
export function loadWorkspace(): void {
  void TOOLS.map.Editor.load();
  for (const sign of SIGNS) void document.fonts.load('1em "Interface Signs"', sign);
}

/** Reads the tiles of the map that is shown first, so that it appears as a whole. */
export async function loadFirstTiles(project: OpenedProject): Promise<void> {
  const { maps, tilesets, assets } = project.bundle;
  const lastMap = lastMapOf(project);
  const map = maps.find(({ id }) => id === lastMap) ?? openingMap(project.bundle);
  const tileset = tilesets.find(({ id }) => id === map?.tilesetId);
  const asset = assets.find(({ id }) => id === tileset?.assetId);
  // The map editor tells of a picture that can't be read.
  if (asset) {
    await assetImage(asset)
      .then(decodeTiles)
      .catch(() => {});
  }
}

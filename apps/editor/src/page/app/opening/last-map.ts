import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { OpenedProject } from "../../../bridge/operations";
import { type MapPlace, useMapPlaces } from "../../map/view/map-places";
import { useEditorStore } from "../../store/editor-store";

const STORAGE_KEY = "halvane.last-maps";
const PROJECT_LIMIT = 20;
const PLACE_DELAY_MS = 300;

type LastMap = [rootPath: string, mapId: string, tilesPath?: string, place?: MapPlace];

/** Saves the last shown map of each project and its visible part. Returns a function that stops this. */
export function rememberMaps(): () => void {
  const stopMaps = useEditorStore.subscribe(({ openedProject, activeMapId }, before) => {
    // The path is compared too, because copies of a project have the same map ids.
    const isSameProject = openedProject?.rootPath === before.openedProject?.rootPath;
    if (activeMapId !== before.activeMapId || !isSameProject) saveLastMap();
  });
  let timer: ReturnType<typeof setTimeout> | undefined;
  // The delay also skips the last change of a project that closes: the reset of its view state.
  const stopPlaces = useMapPlaces.subscribe(() => {
    clearTimeout(timer);
    timer = setTimeout(saveLastMap, PLACE_DELAY_MS);
  });
  return () => {
    stopMaps();
    stopPlaces();
    clearTimeout(timer);
  };
}

function saveLastMap(): void {
  const { openedProject, activeMapId } = useEditorStore.getState();
  if (!openedProject || !activeMapId) return;
  const { rootPath, bundle } = openedProject;
  const others = readLastMaps().filter(([path]) => path !== rootPath);
  const tilesPath = tilesPictureOf(bundle, activeMapId)?.path;
  const shown: LastMap = [rootPath, activeMapId, tilesPath, useMapPlaces.getState()[activeMapId]];
  localStorage.setItem(STORAGE_KEY, JSON.stringify([shown, ...others].slice(0, PROJECT_LIMIT)));
}

/** The last shown map of the project, if it still exists. */
export function lastMapOf({ rootPath, bundle }: OpenedProject): string | undefined {
  const mapId = readLastMaps().find(([path]) => path === rootPath)?.[1];
  return bundle.maps.find((map) => map.id === mapId)?.id;
}

/** The part of the project's last shown map that was visible. */
export const lastPlaceOf = ({ rootPath }: OpenedProject): MapPlace | undefined =>
  readLastMaps().find(([path]) => path === rootPath)?.[3];

/**
 * The path of the tileset picture of the project's last shown map. Accepts the path of the project folder or its
 * index file.
 */
export function lastTilesPathOf(projectPath: string): string | undefined {
  const rootPath = projectPath.replace(/[\\/][^\\/]+\.halv$/i, "");
  return readLastMaps().find(([path]) => path === rootPath)?.[2] ?? undefined;
}

/** The picture that contains the tiles of a map. */
export function tilesPictureOf(bundle: ProjectBundle, mapId: string | undefined): Asset | undefined {
  const map = bundle.maps.find(({ id }) => id === mapId);
  const tileset = bundle.tilesets.find(({ id }) => id === map?.tilesetId);
  return bundle.assets.find(({ id }) => id === tileset?.assetId);
}

function readLastMaps(): LastMap[] {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? "[]");
    return Array.isArray(stored) ? (stored.filter(Array.isArray) as LastMap[]) : [];
  } catch {
    return [];
  }
}

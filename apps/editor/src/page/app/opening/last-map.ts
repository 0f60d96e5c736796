import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { OpenedProject } from "../../../bridge/operations";
import { useEditorStore } from "../../store/editor-store";

const STORAGE_KEY = "halvane.last-maps";
const PROJECT_LIMIT = 20;

type LastMap = [rootPath: string, mapId: string, tilesPath?: string];

/** Saves the last shown map of each project. Returns a function that stops this. */
export function rememberMaps(): () => void {
  return useEditorStore.subscribe(({ openedProject, activeMapId }, before) => {
    if (!openedProject || !activeMapId) return;
    const { rootPath } = openedProject;
    // The path is compared too, because copies of a project have the same map ids.
    if (activeMapId === before.activeMapId && rootPath === before.openedProject?.rootPath) return;
    const others = readLastMaps().filter(([path]) => path !== rootPath);
    const tilesPath = tilesPictureOf(openedProject.bundle, activeMapId)?.path;
    const lastMaps = [[rootPath, activeMapId, tilesPath], ...others].slice(0, PROJECT_LIMIT);
    localStorage.setItem(STORAGE_KEY, JSON.stringify(lastMaps));
  });
}

/** The last shown map of the project, if it still exists. */
export function lastMapOf({ rootPath, bundle }: OpenedProject): string | undefined {
  const mapId = readLastMaps().find(([path]) => path === rootPath)?.[1];
  return bundle.maps.find((map) => map.id === mapId)?.id;
}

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

import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { OpenedProject } from "../../../bridge/operations";
import { useEditorStore } from "../../store/editor-store";

const STORAGE_KEY = "halvane.last-maps";
const PROJECT_LIMIT = 20;

type LastMap = [rootPath: string, mapId: string, tilesPath?: string];

/** Notes which map each project shows, until the answered function is called. */
export function rememberMaps(): () => void {
  return useEditorStore.subscribe(({ openedProject, activeMapId }, before) => {
    if (!openedProject || !activeMapId) return;
    const { rootPath } = openedProject;
    // Copies of a project have maps of the same names.
    if (activeMapId === before.activeMapId && rootPath === before.openedProject?.rootPath) return;
    const others = readLastMaps().filter(([path]) => path !== rootPath);
    const tilesPath = tilesPictureOf(openedProject.bundle, activeMapId)?.path;
    const lastMaps = [[rootPath, activeMapId, tilesPath], ...others].slice(0, PROJECT_LIMIT);
    localStorage.setItem(STORAGE_KEY, JSON.stringify(lastMaps));
  });
}

/** The map on which the author left the project, if it is still there. */
export function lastMapOf({ rootPath, bundle }: OpenedProject): string | undefined {
  const mapId = readLastMaps().find(([path]) => path === rootPath)?.[1];
  return bundle.maps.find((map) => map.id === mapId)?.id;
}

/** The path of the picture that had the tiles of that map. Takes the project's folder or index file. */
export function lastTilesPathOf(projectPath: string): string | undefined {
  const rootPath = projectPath.replace(/[\\/][^\\/]+\.halv$/i, "");
  return readLastMaps().find(([path]) => path === rootPath)?.[2] ?? undefined;
}

/** The picture that the tiles of a map are cut from. */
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

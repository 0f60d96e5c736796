import type { OpenedProject } from "../../../bridge/operations";
import { useEditorStore } from "../../store/editor-store";

const STORAGE_KEY = "halvane.last-maps";
const PROJECT_LIMIT = 20;

type LastMap = [rootPath: string, mapId: string];

/** Notes which map each project shows, until the answered function is called. */
export function rememberMaps(): () => void {
  return useEditorStore.subscribe(({ openedProject, activeMapId }, before) => {
    if (!openedProject || !activeMapId || activeMapId === before.activeMapId) return;
    const { rootPath } = openedProject;
    const others = readLastMaps().filter(([path]) => path !== rootPath);
    const lastMaps = [[rootPath, activeMapId], ...others].slice(0, PROJECT_LIMIT);
    localStorage.setItem(STORAGE_KEY, JSON.stringify(lastMaps));
  });
}

/** The map on which the author left the project, if it is still there. */
export function lastMapOf({ rootPath, bundle }: OpenedProject): string | undefined {
  const mapId = readLastMaps().find(([path]) => path === rootPath)?.[1];
  return bundle.maps.find((map) => map.id === mapId)?.id;
}

function readLastMaps(): LastMap[] {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? "[]");
    return Array.isArray(stored) ? (stored.filter(Array.isArray) as LastMap[]) : [];
  } catch {
    return [];
  }
}

import type { AssetCategory } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";

/** The tools and the titles of their tabs. */
export const TOOL_TITLES = {
  tileset: "Tileset Editor",
  events: "Event Editor",
  "common-events": "Common Events",
  database: "Database",
  assets: "Asset Manager",
  animation: "Sprite & Animation Studio",
  character: "Character Studio",
  audio: "Audio Manager",
  gui: "GUI Editor",
  plugins: "Plugins",
  translations: "Translations",
  settings: "Project Settings",
  validation: "Validation",
  guide: "Project guide",
} as const;

export type ToolKind = keyof typeof TOOL_TITLES;
export type TabKind = "map" | ToolKind;

export interface WorkspaceTab {
  /** "map:" and the map id for a map; the kind for every other tab. */
  id: string;
  kind: TabKind;
  title: string;
  /** The map of a map tab, or the record that a tool opened with. */
  resourceId?: string;
}

/** The map that a freshly opened project shows. */
export function openingMap(project: ProjectBundle): GameMap | undefined {
  const { startingMapId } = project.manifest.settings;
  return project.maps.find((map) => map.id === startingMapId) ?? project.maps[0];
}

export function mapTab(map: GameMap): WorkspaceTab {
  return { id: `map:${map.id}`, kind: "map", title: map.name, resourceId: map.id };
}

/** The one tab of a tool; its kind is its id. */
export function toolTab(kind: ToolKind): WorkspaceTab {
  return { id: kind, kind, title: TOOL_TITLES[kind] };
}

/** The Asset Manager, showing one category. */
export function assetTab(category: AssetCategory): WorkspaceTab {
  return { ...toolTab("assets"), resourceId: category };
}

export function defaultTabs(project: ProjectBundle): WorkspaceTab[] {
  const map = openingMap(project);
  return map ? [mapTab(map)] : [];
}

interface OpenTabs {
  openTabs: readonly WorkspaceTab[];
  activeTabId: string | null;
}

export const tabOnShow = ({ openTabs, activeTabId }: OpenTabs): WorkspaceTab | undefined =>
  openTabs.find(({ id }) => id === activeTabId);

export type ClosedTabs = Readonly<Record<string, WorkspaceTab>>;

/** An open tab keeps its place, a closed one comes back at the end. Both take the fields that the given one has. */
export function withTab(tabs: WorkspaceTab[], tab: WorkspaceTab, closed: ClosedTabs): WorkspaceTab[] {
  if (!tabs.some((open) => open.id === tab.id)) return [...tabs, { ...closed[tab.id], ...tab }];
  return tabs.map((open) => (open.id === tab.id ? { ...open, ...tab } : open));
}

/** The tab that becomes active when the active one closes: its left neighbour, else the new first. */
export function neighbourOf(tabs: WorkspaceTab[], closedId: string): WorkspaceTab | undefined {
  const position = tabs.findIndex((tab) => tab.id === closedId);
  const remaining = tabs.filter((tab) => tab.id !== closedId);
  return remaining[Math.max(0, position - 1)];
}

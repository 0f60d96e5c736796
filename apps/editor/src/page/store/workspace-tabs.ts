import type { AssetCategory } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";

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
  /** "map:" and the map id for map tabs; the kind for all other tabs. */
  id: string;
  kind: TabKind;
  title: string;
  /** The map of a map tab, or the record, category or section that the tool was opened on. */
  resourceId?: string;
}

/** The map to show when a project is opened. */
export function openingMap(project: ProjectBundle): GameMap | undefined {
  const { startingMapId } = project.manifest.settings;
  return project.maps.find((map) => map.id === startingMapId) ?? project.maps[0];
}

export function mapTab(map: GameMap): WorkspaceTab {
  return { id: `map:${map.id}`, kind: "map", title: map.name, resourceId: map.id };
}

/** A tool has only one tab; its id is the kind. */
export function toolTab(kind: ToolKind): WorkspaceTab {
  return { id: kind, kind, title: TOOL_TITLES[kind] };
}

/** The Asset Manager's tab with this category selected. */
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

/**
 * Opens a tab, or updates it in place if it is already open. A reopened tab is added at the end with its previous
 * fields, unless `tab` overrides them.
 */
export function withTab(tabs: WorkspaceTab[], tab: WorkspaceTab, closed: ClosedTabs): WorkspaceTab[] {
  if (!tabs.some((open) => open.id === tab.id)) return [...tabs, { ...closed[tab.id], ...tab }];
  return tabs.map((open) => (open.id === tab.id ? { ...open, ...tab } : open));
}

/** The tab to activate when the active one closes: the tab to its left, or the new first tab. */
export function neighborOf(tabs: WorkspaceTab[], closedId: string): WorkspaceTab | undefined {
  const position = tabs.findIndex((tab) => tab.id === closedId);
  const remaining = tabs.filter((tab) => tab.id !== closedId);
  return remaining[Math.max(0, position - 1)];
}

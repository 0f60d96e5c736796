import { type TabKind, toolTab, type WorkspaceTab } from "../store/workspace-tabs";

const tool = (kind: Exclude<TabKind, "map">, title: string): WorkspaceTab => toolTab(kind, title);

export const ASSET_ENTRIES: { label: string; tab: WorkspaceTab }[] = [
  { label: "Tile Sets", tab: tool("assets", "Asset Manager") },
  { label: "Sprites", tab: tool("animation", "Sprite & Animation Studio") },
  { label: "Animations", tab: tool("animation", "Sprite & Animation Studio") },
  { label: "Portraits", tab: tool("assets", "Asset Manager") },
  { label: "Audio", tab: tool("audio", "Audio Manager") },
];

export const DATABASE_ENTRIES = [
  { label: "Actors", category: "actors" },
  { label: "Enemies", category: "enemies" },
  { label: "Skills", category: "skills" },
  { label: "Items & Equipment", category: "items" },
  { label: "Status Effects", category: "statusEffects" },
  { label: "Quests", category: "quests" },
  { label: "Switches", category: "switches" },
  { label: "Variables", category: "variables" },
];

/** An entry without a tab is not built yet. */
export const TOOL_ENTRIES: { glyph: string; label: string; tab?: WorkspaceTab }[] = [
  { glyph: "☷", label: "Events", tab: tool("events", "Event Editor") },
  { glyph: "▣", label: "GUI Layouts", tab: tool("gui", "GUI Editor") },
  { glyph: "⌘", label: "Scripts" },
  { glyph: "⬡", label: "Plugins", tab: tool("plugins", "Plugins") },
];

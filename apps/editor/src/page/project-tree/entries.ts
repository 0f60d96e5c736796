import { assetTab, toolTab, type WorkspaceTab } from "../store/workspace-tabs";

export const ASSET_ENTRIES: { label: string; tab: WorkspaceTab }[] = [
  { label: "Tile Sets", tab: assetTab("tilesets") },
  { label: "Sprites", tab: toolTab("animation") },
  { label: "Animations", tab: toolTab("animation") },
  { label: "Portraits", tab: assetTab("portraits") },
  { label: "Audio", tab: toolTab("audio") },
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

/** Entries without a tab are planned tools. They are disabled. */
export const TOOL_ENTRIES: { glyph: string; label: string; tab?: WorkspaceTab }[] = [
  { glyph: "☷", label: "Events", tab: toolTab("events") },
  { glyph: "▣", label: "GUI Layouts", tab: toolTab("gui") },
  { glyph: "⌘", label: "Scripts" },
  { glyph: "⬡", label: "Plugins", tab: toolTab("plugins") },
];

import { type ComponentType, type LazyExoticComponent, lazy } from "react";
import type { TabKind } from "../../store/workspace-tabs";

interface Tool {
  /** The character on the tool's tab. */
  glyph: string;
  /** Mounted without arguments while the tool's tab is active; it reads the store by itself. */
  Editor?: LazyExoticComponent<ComponentType>;
  /** Shown until the editor exists: what will be here. */
  upcoming: string;
}

/** A tool's code is loaded when its tab is first shown. */
function editor(load: () => Promise<ComponentType>) {
  return lazy(async () => ({ default: await load() }));
}

/**
 * The editors of the work area. A tool joins with one line:
 * `Editor: editor(async () => (await import("../../map/map-editor")).MapEditor),`
 */
export const TOOLS: Record<TabKind, Tool> = {
  map: {
    glyph: "▦",
    upcoming: "Paint the map here: tiles, layers, regions and events.",
    Editor: editor(async () => (await import("../../map/map-editor")).MapEditor),
  },
  events: {
    glyph: "☷",
    upcoming: "Write the pages and commands of map events here.",
    Editor: editor(async () => (await import("../../events/event-editor")).EventEditor),
  },
  "common-events": {
    glyph: "⎇",
    upcoming: "Write the events that the whole game shares here.",
    Editor: editor(async () => (await import("../../events/common/common-event-editor")).CommonEventEditor),
  },
  tileset: {
    glyph: "▩",
    upcoming: "Set up the tiles, their collision and their autotiles here.",
    Editor: editor(async () => (await import("../../tilesets/tileset-editor")).TilesetEditor),
  },
  database: {
    glyph: "◆",
    upcoming: "Edit actors, enemies, skills, items and quests here.",
    Editor: editor(async () => (await import("../../database/database-editor")).DatabaseEditor),
  },
  assets: {
    glyph: "◇",
    upcoming: "Import and manage pictures, sheets and fonts here.",
    Editor: editor(async () => (await import("../../assets/asset-manager")).AssetManager),
  },
  animation: {
    glyph: "▤",
    upcoming: "Cut sprite sheets into clips and set their hit boxes here.",
    Editor: editor(
      async () => (await import("../../animation/sprite-animation-editor")).SpriteAnimationEditor,
    ),
  },
  character: {
    glyph: "☺",
    upcoming: "Give actors their looks here.",
    Editor: editor(async () => (await import("../../characters/character-generator")).CharacterGenerator),
  },
  gui: {
    glyph: "▣",
    upcoming: "Arrange the game's HUD and menus here.",
    Editor: editor(async () => (await import("../../gui/gui-editor")).GuiEditor),
  },
  audio: {
    glyph: "♫",
    upcoming: "Manage music, ambience and sounds here.",
    Editor: editor(async () => (await import("../../audio/audio-manager")).AudioManager),
  },
  translations: {
    glyph: "⌘",
    upcoming: "Translate the game's texts here.",
    Editor: editor(
      async () => (await import("../../project/translations/translations-panel")).TranslationsPanel,
    ),
  },
  plugins: {
    glyph: "⬡",
    upcoming: "Install and set up plugins here.",
    Editor: editor(async () => (await import("../../project/plugins/plugin-manager")).PluginManager),
  },
  settings: {
    glyph: "⚙",
    upcoming: "Change the project's settings here.",
    Editor: editor(async () => (await import("../../project/settings/project-settings")).ProjectSettings),
  },
  validation: {
    glyph: "✓",
    upcoming: "Review everything that the project check found here.",
    Editor: editor(async () => (await import("../../project/validation/validation-panel")).ValidationPanel),
  },
  guide: {
    glyph: "◫",
    upcoming: "Follow the steps from an empty project to a finished game here.",
    Editor: editor(async () => (await import("../../project/guide/project-guide")).ProjectGuide),
  },
};

import { type ComponentType, type LazyExoticComponent, lazy } from "react";
import type { TabKind } from "../../store/workspace-tabs";

interface Tool {
  /** The character on the tool's tab. */
  glyph: string;
  /** Mounted without arguments while the tool's tab is active; it reads the store by itself. */
  Editor: LazyExoticComponent<ComponentType>;
}

/** A tool's code is loaded when its tab is first shown. */
function editor(load: () => Promise<ComponentType>) {
  return lazy(async () => ({ default: await load() }));
}

/** The editors of the work area. */
export const TOOLS: Record<TabKind, Tool> = {
  map: {
    glyph: "▦",
    Editor: editor(async () => (await import("../../map/map-editor")).MapEditor),
  },
  events: {
    glyph: "☷",
    Editor: editor(async () => (await import("../../events/event-editor")).EventEditor),
  },
  "common-events": {
    glyph: "⎇",
    Editor: editor(async () => (await import("../../events/common/common-event-editor")).CommonEventEditor),
  },
  tileset: {
    glyph: "▩",
    Editor: editor(async () => (await import("../../tilesets/tileset-editor")).TilesetEditor),
  },
  database: {
    glyph: "◆",
    Editor: editor(async () => (await import("../../database/database-editor")).DatabaseEditor),
  },
  assets: {
    glyph: "◇",
    Editor: editor(async () => (await import("../../assets/asset-manager")).AssetManager),
  },
  animation: {
    glyph: "▤",
    Editor: editor(
      async () => (await import("../../animation/sprite-animation-editor")).SpriteAnimationEditor,
    ),
  },
  character: {
    glyph: "☺",
    Editor: editor(async () => (await import("../../characters/character-generator")).CharacterGenerator),
  },
  gui: {
    glyph: "▣",
    Editor: editor(async () => (await import("../../gui/gui-editor")).GuiEditor),
  },
  audio: {
    glyph: "♫",
    Editor: editor(async () => (await import("../../audio/audio-manager")).AudioManager),
  },
  translations: {
    glyph: "⌘",
    Editor: editor(
      async () => (await import("../../project/translations/translations-panel")).TranslationsPanel,
    ),
  },
  plugins: {
    glyph: "⬡",
    Editor: editor(async () => (await import("../../project/plugins/plugin-manager")).PluginManager),
  },
  settings: {
    glyph: "⚙",
    Editor: editor(async () => (await import("../../project/settings/project-settings")).ProjectSettings),
  },
  validation: {
    glyph: "✓",
    Editor: editor(async () => (await import("../../project/validation/validation-panel")).ValidationPanel),
  },
  guide: {
    glyph: "◫",
    Editor: editor(async () => (await import("../../project/guide/project-guide")).ProjectGuide),
  },
};

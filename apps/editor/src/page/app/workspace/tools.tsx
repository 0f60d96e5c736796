import { type ComponentType, lazy, useState } from "react";
import type { TabKind } from "../../store/workspace-tabs";

interface Tool {
  /** The character on the tool's tab. */
  glyph: string;
  /** Mounted without arguments while the tool's tab is active; it reads the store by itself. */
  Editor: LoadedLater;
}

interface LoadedLater {
  (): React.ReactNode;
  /** Loads the tool's code before its tab is first shown; it then appears at once. */
  load(): Promise<void>;
}

/** A tool's code is loaded when its tab is first shown. */
function editor(load: () => Promise<ComponentType>): LoadedLater {
  let loaded: ComponentType | undefined;
  const later = lazy(async () => ({ default: await load() }));
  function Editor() {
    // React shows for a third of a second that it waits for `later`, also when nothing is left to wait for.
    const [Shown] = useState(() => loaded ?? later);
    return <Shown />;
  }
  Editor.load = async () => {
    loaded = await load();
  };
  return Editor;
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

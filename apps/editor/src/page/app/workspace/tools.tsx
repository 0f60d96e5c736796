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
function tool(glyph: string, load: () => Promise<ComponentType>): Tool {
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
  return { glyph, Editor };
}

/** The editors of the work area. */
export const TOOLS: Record<TabKind, Tool> = {
  map: tool("▦", async () => (await import("../../map/map-editor")).MapEditor),
  events: tool("☷", async () => (await import("../../events/event-editor")).EventEditor),
  "common-events": tool(
    "⎇",
    async () => (await import("../../events/common/common-event-editor")).CommonEventEditor,
  ),
  tileset: tool("▩", async () => (await import("../../tilesets/tileset-editor")).TilesetEditor),
  database: tool("◆", async () => (await import("../../database/database-editor")).DatabaseEditor),
  assets: tool("◇", async () => (await import("../../assets/asset-manager")).AssetManager),
  animation: tool(
    "▤",
    async () => (await import("../../animation/sprite-animation-editor")).SpriteAnimationEditor,
  ),
  character: tool("☺", async () => (await import("../../characters/character-generator")).CharacterGenerator),
  gui: tool("▣", async () => (await import("../../gui/gui-editor")).GuiEditor),
  audio: tool("♫", async () => (await import("../../audio/audio-manager")).AudioManager),
  translations: tool(
    "⌘",
    async () => (await import("../../project/translations/translations-panel")).TranslationsPanel,
  ),
  plugins: tool("⬡", async () => (await import("../../project/plugins/plugin-manager")).PluginManager),
  settings: tool("⚙", async () => (await import("../../project/settings/project-settings")).ProjectSettings),
  validation: tool(
    "✓",
    async () => (await import("../../project/validation/validation-panel")).ValidationPanel,
  ),
  guide: tool("◫", async () => (await import("../../project/guide/project-guide")).ProjectGuide),
};

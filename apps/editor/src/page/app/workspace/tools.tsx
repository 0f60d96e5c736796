import { type ComponentType, lazy, useState } from "react";
import type { TabKind } from "../../store/workspace-tabs";

interface Tool {
  /** The symbol on the tool's tab. */
  glyph: string;
  /** Rendered without props while the tool's tab is active. It reads the store itself. */
  Editor: LoadedLater;
}

interface LoadedLater {
  (): React.ReactNode;
  /** Preloads the tool's code, so that its tab opens at once. */
  load(): Promise<void>;
}

/** Loads a tool lazily, when its tab is first shown. */
function tool(glyph: string, load: () => Promise<ComponentType>): Tool {
  let loaded: ComponentType | undefined;
  const later = lazy(async () => ({ default: await load() }));
  function Editor() {
    // React shows the `Suspense` fallback for a third of a second, even if `later` is already loaded.
    const [Shown] = useState(() => loaded ?? later);
    return <Shown />;
  }
  Editor.load = async () => {
    loaded = await load();
  };
  return { glyph, Editor };
}

/** The editor component of each kind of tab. */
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

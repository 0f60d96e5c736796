import type { ActionId } from "../actions";

export interface Menu {
  label: string;
  items: (ActionId | typeof SEPARATOR)[];
}

export const SEPARATOR = "separator";

export const MENUS: Menu[] = [
  {
    label: "File",
    items: [
      "newProject",
      "openProject",
      "save",
      "saveAll",
      SEPARATOR,
      "backup",
      "build",
      SEPARATOR,
      "closeProject",
    ],
  },
  { label: "Edit", items: ["undo", "redo", SEPARATOR, "cut", "copy", "paste", "deleteEvent"] },
  { label: "View", items: ["resetPanels", "toggleInspector", "toggleOutput", "find"] },
  { label: "Project", items: ["settings", "validation", "switches", "translations", "importPack"] },
  { label: "Database", items: ["actors", "enemies", "skills", "items", "quests"] },
  { label: "Map", items: ["createMap", "duplicateMap", "tilesets", "mapProperties"] },
  { label: "Event", items: ["events", "commonEvents", "eventDebugger"] },
  { label: "Game", items: ["playtest", "playtestMap"] },
  {
    label: "Tools",
    items: ["assets", "audio", "gui", "animation", "character", "migrateVisuals", "plugins"],
  },
  { label: "Window", items: ["resetLayout"] },
  { label: "Help", items: ["shortcuts", "documentation", "updates", "about"] },
];

import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { DatabaseList } from "@halvane/shared/rules/new-database-records";
import { collectFromCommands, type GameTextEntry } from "@halvane/shared/text/game-text";
import { NOT_FOUND, nearness } from "../../form/nearness";
import { plainLetters } from "../../form/plain-letters";
import { SETTINGS_SECTIONS } from "../../project/settings/settings-sections";
import { DATABASE_CATEGORIES } from "../../store/database-categories";
import { useEditorStore } from "../../store/editor-store";
import { openEvent } from "../../store/open-event";
import type { RecordKind } from "../../store/selection";
import { TOOL_TITLES, type ToolKind, toolTab } from "../../store/workspace-tabs";
import { ACTIONS } from "../actions";
import { mapCommands } from "./map-commands";
import { PALETTE_WORDS } from "./palette-words";

export interface PaletteCommand {
  id: string;
  label: string;
  detail: string;
  /** Brings an editor forward, in which the author goes on. */
  opensEditor?: boolean;
  /** What is written there: what players read, or the names of settings. */
  words?: () => string;
  run: () => void;
}

const RESULT_LIMIT = 40;
/** Fewer letters are in everybody's words. */
const FEWEST_LETTERS = 3;
/** Whose words hold what is searched for comes after all that is called so. */
const SAID_THERE = 6;

interface PaletteTool extends Pick<PaletteCommand, "detail" | "words"> {
  kind: ToolKind;
}

const MAIN_TOOLS: PaletteTool[] = [
  { kind: "guide", detail: "Start here · authoring checklist" },
  { kind: "animation", detail: "Art · frames · hitboxes · pixel painting" },
  { kind: "assets", detail: "Import · images · sprites · licensing" },
  { kind: "events", detail: "Story · dialogue · triggers" },
  { kind: "gui", detail: "Interface · HUD · menus" },
  { kind: "audio", detail: "Music · sounds · loops" },
  { kind: "tileset", detail: "World · terrain · autotiles" },
  { kind: "character", detail: "Characters · appearance" },
  { kind: "validation", detail: "Check project references" },
  { kind: "settings", detail: "Controls · combat mode · game settings", words: namesOfSettings },
  { kind: "translations", detail: "Languages · text" },
];

const OTHER_TOOLS: PaletteTool[] = [
  { kind: "common-events", detail: "Story · commands that several events share" },
  { kind: "plugins", detail: "Install · order · settings" },
];

interface PaletteCategory {
  category: DatabaseList;
  label: string;
  detail: string;
  kind: RecordKind;
}

const MAIN_CATEGORIES: PaletteCategory[] = [
  {
    category: "skills",
    label: "Combat & skills",
    detail: "Sword · bow · projectiles · timing",
    kind: "skill",
  },
  { category: "actors", label: "Actors & party", detail: "Heroes · stats · equipment", kind: "actor" },
  { category: "enemies", label: "Enemies", detail: "Behavior · attacks · bosses", kind: "enemy" },
  { category: "items", label: "Items & equipment", detail: "Inventory · loot · weapons", kind: "item" },
  { category: "quests", label: "Quests", detail: "Objectives · rewards", kind: "quest" },
];

const OTHER_CATEGORIES: PaletteCategory[] = DATABASE_CATEGORIES.filter(({ id }) =>
  MAIN_CATEGORIES.every(({ category }) => category !== id),
).map(({ id, label, selection }) => ({ category: id, label, detail: "Database", kind: selection }));

/** Everything the palette can open, in the order in which it lists it: the first of them show without a search. */
export function paletteCommands(bundle: ProjectBundle): PaletteCommand[] {
  return [
    { id: "play", label: "Playtest game", detail: "Run your game · F6", run: ACTIONS.playtest.run },
    { id: "build", label: "Build Game", detail: "Export · Web · Desktop", run: ACTIONS.build.run },
    {
      id: "new-map",
      label: "Create Map",
      detail: "Add a world to your project",
      run: ACTIONS.createMap.run,
    },
    ...MAIN_TOOLS.map(toolCommand),
    ...MAIN_CATEGORIES.map(categoryCommand),
    ...bundle.maps.map(({ id, name, width, height }) => ({
      id,
      label: name,
      detail: `Map · ${width} × ${height}`,
      opensEditor: true,
      run: () => store().setMap(id),
    })),
    ...MAIN_CATEGORIES.flatMap((category) => recordCommands(bundle, category)),
    ...OTHER_TOOLS.map(toolCommand),
    ...OTHER_CATEGORIES.map(categoryCommand),
    { id: "save", label: "Save project", detail: "Write your work to disk · Ctrl+S", run: ACTIONS.save.run },
    { id: "undo", label: "Undo", detail: "Take the last change back · Ctrl+Z", run: ACTIONS.undo.run },
    { id: "redo", label: "Redo", detail: "Bring it back again · Ctrl+Y", run: ACTIONS.redo.run },
    ...mapCommands(),
    ...OTHER_CATEGORIES.flatMap((category) => recordCommands(bundle, category)),
    ...bundle.maps.flatMap((map) =>
      map.events.map((event) => ({
        id: event.id,
        label: event.name,
        detail: `Event · ${map.name}`,
        opensEditor: true,
        words: () => wordsOf(event),
        run: () => openEvent(map.id, event.id),
      })),
    ),
  ];
}

const store = useEditorStore.getState;

function toolCommand({ kind, ...told }: PaletteTool): PaletteCommand {
  return {
    ...told,
    id: kind,
    label: TOOL_TITLES[kind],
    opensEditor: true,
    run: () => store().openTab(toolTab(kind)),
  };
}

function categoryCommand({ category, label, detail }: PaletteCategory): PaletteCommand {
  return {
    id: category,
    label,
    detail,
    opensEditor: true,
    run: () => store().setDatabaseCategory(category),
  };
}

function recordCommands(
  { database }: ProjectBundle,
  { category, label, kind }: PaletteCategory,
): PaletteCommand[] {
  return database[category].map(({ id, name }) => ({
    id,
    label: name,
    detail: label,
    opensEditor: true,
    run: () => {
      store().setDatabaseCategory(category);
      store().setInspectorSelection({ type: kind, id });
    },
  }));
}

function namesOfSettings(): string {
  const fields = Object.values(SETTINGS_SECTIONS).flat(2);
  return plainLetters(fields.map(({ label }) => label).join("\n"));
}

/** Records are never changed in place. */
const knownWords = new WeakMap<MapEvent, string>();

function wordsOf(event: MapEvent): string {
  const known = knownWords.get(event);
  if (known !== undefined) return known;
  const texts: GameTextEntry[] = [];
  const taken = new Set<string>();
  for (const { commands } of event.pages) collectFromCommands(commands, "", texts, taken);
  const words = plainLetters(texts.map(({ source }) => source).join("\n"));
  knownWords.set(event, words);
  return words;
}

/** The nearest first; what is equally near stays in its order. */
export function findCommands(commands: PaletteCommand[], query: string): PaletteCommand[] {
  const distance = nearness(query, PALETTE_WORDS);
  const wanted = plainLetters(query.trim());
  const isSaidIn = ({ words }: PaletteCommand) =>
    wanted.length >= FEWEST_LETTERS && words?.().includes(wanted) === true;
  return commands
    .map((command) => {
      const away = distance(command.label, command.detail);
      return { command, away: away === NOT_FOUND && isSaidIn(command) ? SAID_THERE : away };
    })
    .filter(({ away }) => away < NOT_FOUND)
    .sort((a, b) => a.away - b.away)
    .slice(0, RESULT_LIMIT)
    .map(({ command }) => command);
}

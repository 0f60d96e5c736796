import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { produce, setAutoFreeze } from "immer";
import { create } from "zustand";
import type { OpenedProject } from "../../bridge/operations";
import { groundTile } from "../map/lay-ground";
import { resetViewState } from "../view-state/create-view-state";
import { checkProject } from "./check-project";
import { composedWord } from "./composed-word";
import { heldInput } from "./held-input";
import { EMPTY_HISTORY, type History, recordEdit, stepBack, stepForward } from "./history";
import { queueMapValidation, resetMapValidation } from "./map-validation-client";
import { type InspectorSelection, selectionForDatabase, selectionForEventEditor } from "./selection";
import {
  type ClosedTabs,
  defaultTabs,
  mapTab,
  neighborOf,
  openingMap,
  toolTab,
  type WorkspaceTab,
  withTab,
} from "./workspace-tabs";

// Immer doesn't freeze new state, because that would visit every cell of every new map.
setAutoFreeze(false);

const OUTPUT_LIMIT_LINES = 500;

export interface OutputEntry {
  /** The time in UTC, in ISO 8601 format. */
  timestamp: string;
  level: "success" | "info" | "error";
  message: string;
}

interface EditorState extends History {
  openedProject: OpenedProject | null;
  activeMapId: string | null;
  activeLayerId: string | null;
  selectedTileId: number;
  /** The chosen tile of each tileset, by tileset id: tile ids are only unique within a tileset. */
  chosenTileIds: Readonly<Record<string, number>>;
  activeDatabaseCategory: string;
  openTabs: WorkspaceTab[];
  activeTabId: string | null;
  /** Closed tabs by their id, with the record that each one showed. */
  closedTabs: ClosedTabs;
  inspectorSelection: InspectorSelection | null;
  /** The id of the last selected record of each type. */
  lastRecords: Readonly<Partial<Record<InspectorSelection["type"], string>>>;
  /** The target language in Translations, as a language tag. */
  chosenLocale: string;
  dirty: boolean;
  /** True while the project is being saved or migrated. */
  saving: boolean;
  validationIssues: ValidationIssue[];
  output: OutputEntry[];
}

interface EditorOperations {
  loadProject(project: OpenedProject): void;
  closeProject(): void;
  /**
   * Edits one map, fast enough for every step of a brush stroke. `edit` returns a new map that shares all unchanged
   * parts. The issues are only updated when the edits pause.
   */
  mutateMap(label: string, mapId: string, edit: (map: GameMap) => GameMap, groupKey?: string): void;
  /**
   * Makes any other edit. The recipe mutates an Immer draft of the bundle. Unchanged records are shared with the
   * previous bundle. Consecutive edits with the same group key become one undo step. Replace long lists of cells as a
   * whole (see `replaceMap`), never cell by cell.
   */
  mutateBundle(label: string, recipe: (bundle: ProjectBundle) => void, groupKey?: string): void;
  replaceBundle(bundle: ProjectBundle, label: string): void;
  /** Dry run: returns the project as it would be after these edits, without changing it. */
  dryRun(edits: () => void): ProjectBundle | undefined;
  undo(): void;
  redo(): void;
  /**
   * Reverts to an earlier state as if nothing had been edited since: this adds no undo step, and redo works as
   * before.
   */
  dropEditsSince(before: EditorState): void;
  setSaved(): void;
  setSaving(saving: boolean): void;
  /** Opens the map's tab, makes the map active and selects it in the inspector. */
  setMap(mapId: string): void;
  setLayer(layerId: string): void;
  setSelectedTile(tileId: number): void;
  /** Selects the category and opens the database. */
  setDatabaseCategory(category: string): void;
  openTab(tab: WorkspaceTab): void;
  closeTab(tabId: string): void;
  setActiveTab(tabId: string): void;
  setInspectorSelection(selection: InspectorSelection | null): void;
  runValidation(): ValidationIssue[];
  /** Adds a line to the output. Removes `replaced`, an earlier line that is now redundant. */
  addOutput(level: OutputEntry["level"], message: string, replaced?: OutputEntry): void;
  clearOutput(): void;
}

export type EditorStore = EditorState & EditorOperations;

const NO_PROJECT = {
  openedProject: null,
  activeMapId: null,
  activeLayerId: null,
  openTabs: [],
  activeTabId: null,
  closedTabs: {},
  inspectorSelection: null,
  chosenTileIds: {},
  lastRecords: {},
  chosenLocale: "",
  dirty: false,
  ...EMPTY_HISTORY,
  validationIssues: [],
  output: [],
} satisfies Partial<EditorState>;

export const useEditorStore = create<EditorStore>()((set, get) => {
  let dryRunBundle: ProjectBundle | undefined;

  function commit(bundle: ProjectBundle, history: History) {
    const { openedProject, activeMapId, chosenTileIds, activeLayerId } = get();
    if (!openedProject) return;
    set({
      openedProject: { ...openedProject, bundle },
      ...mapOnShow(bundle, activeMapId, chosenTileIds, activeLayerId),
      dirty: true,
      ...history,
      validationIssues: checkProject(bundle),
    });
  }

  function take(step: typeof stepBack) {
    const state = get();
    const reached = state.openedProject && step(state, state.openedProject.bundle);
    if (reached) commit(reached.bundle, reached.history);
  }

  return {
    ...NO_PROJECT,
    selectedTileId: 0,
    activeDatabaseCategory: "actors",
    saving: false,

    loadProject(project) {
      resetMapValidation();
      if (project.rootPath !== get().openedProject?.rootPath) resetViewState();
      const { bundle } = project;
      const map = openingMap(bundle);
      const openTabs = defaultTabs(bundle);
      set({
        ...NO_PROJECT,
        openedProject: project,
        ...mapOnShow(bundle, map?.id ?? null, {}),
        openTabs,
        activeTabId: openTabs[0]?.id ?? null,
        inspectorSelection: map ? { type: "map", id: map.id } : null,
        saving: false,
        validationIssues: checkProject(bundle),
        output: [outputLine("success", `Opened ${bundle.manifest.projectName}`)],
      });
    },

    closeProject() {
      resetMapValidation();
      resetViewState();
      set(NO_PROJECT);
    },

    mutateMap(label, mapId, edit, groupKey) {
      const state = get();
      const { openedProject } = state;
      const map = openedProject?.bundle.maps.find((candidate) => candidate.id === mapId);
      if (!openedProject || !map) return;
      const before = openedProject.bundle;
      const edited = edit(map);
      const bundle = {
        ...before,
        maps: before.maps.map((candidate) => (candidate === map ? edited : candidate)),
      };
      set({
        openedProject: { ...openedProject, bundle },
        dirty: true,
        ...recordEdit(state, before, label, groupKey),
      });
      queueMapValidation(bundle, (validationIssues) => {
        if (get().openedProject?.bundle === bundle) set({ validationIssues });
      });
    },

    mutateBundle(label, recipe, groupKey) {
      const state = get();
      if (!state.openedProject) return;
      const before = dryRunBundle ?? state.openedProject.bundle;
      const bundle = produce(before, (draft) => {
        recipe(draft as ProjectBundle);
      });
      if (dryRunBundle) dryRunBundle = bundle;
      else commit(bundle, recordEdit(state, before, label, groupKey ?? composedWord() ?? heldInput()));
    },

    dryRun(edits) {
      dryRunBundle = get().openedProject?.bundle;
      try {
        edits();
        return dryRunBundle;
      } finally {
        dryRunBundle = undefined;
      }
    },

    replaceBundle(bundle, label) {
      const state = get();
      if (!state.openedProject) return;
      commit(bundle, recordEdit(state, state.openedProject.bundle, label));
    },

    undo: () => take(stepBack),
    redo: () => take(stepForward),

    dropEditsSince({ openedProject, dirty, historyPast, historyFuture, lastHistoryGroupKey }) {
      const now = get();
      const isSameProject = now.openedProject?.rootPath === openedProject?.rootPath;
      if (!openedProject || !isSameProject || now.openedProject?.bundle === openedProject.bundle) return;
      commit(openedProject.bundle, { historyPast, historyFuture, lastHistoryGroupKey });
      // If the project was saved in between, the file has the dropped edits, so the project is dirty.
      set({ dirty: dirty || now.saving || !now.dirty });
    },

    setSaved: () => set({ dirty: false, lastHistoryGroupKey: null }),
    setSaving: (saving) => set({ saving }),

    setMap(mapId) {
      const map = get().openedProject?.bundle.maps.find((candidate) => candidate.id === mapId);
      if (!map) return;
      get().openTab(mapTab(map));
      set({ ...mapOfTab(get(), mapTab(map)), inspectorSelection: { type: "map", id: mapId } });
    },

    setLayer: (activeLayerId) => set({ activeLayerId }),

    setSelectedTile(selectedTileId) {
      const { openedProject, activeMapId, chosenTileIds } = get();
      const tileset = tilesetOf(openedProject?.bundle, activeMapId);
      set({
        selectedTileId,
        ...(tileset && { chosenTileIds: { ...chosenTileIds, [tileset.id]: selectedTileId } }),
      });
    },

    setDatabaseCategory(activeDatabaseCategory) {
      set({ activeDatabaseCategory });
      get().openTab(toolTab("database"));
    },

    openTab: (tab) =>
      set((state) => ({
        openTabs: withTab(state.openTabs, tab, state.closedTabs),
        activeTabId: tab.id,
        ...selectionForTool(state, tab),
      })),

    closeTab(tabId) {
      const { openTabs, activeTabId, closedTabs } = get();
      const closed = openTabs.find((tab) => tab.id === tabId);
      if (!closed) return;
      const tabs = {
        openTabs: openTabs.filter((tab) => tab !== closed),
        closedTabs: { ...closedTabs, [tabId]: closed },
      };
      if (tabId !== activeTabId) return set(tabs);
      const next = neighborOf(openTabs, tabId);
      set({ ...tabs, activeTabId: next?.id ?? null, ...stateForTab(get(), next) });
    },

    setActiveTab(tabId) {
      const tab = get().openTabs.find((candidate) => candidate.id === tabId);
      set({ activeTabId: tabId, ...stateForTab(get(), tab) });
    },

    setInspectorSelection: (selection) =>
      set(({ lastRecords }) => ({
        inspectorSelection: selection,
        ...(selection &&
          "id" in selection && { lastRecords: { ...lastRecords, [selection.type]: selection.id } }),
      })),

    runValidation() {
      const { openedProject } = get();
      const validationIssues = openedProject ? checkProject(openedProject.bundle) : [];
      set({ validationIssues });
      return validationIssues;
    },

    addOutput: (level, message, replaced) =>
      set(({ output }) => ({
        output: [...output.filter((line) => line !== replaced), outputLine(level, message)].slice(
          -OUTPUT_LIMIT_LINES,
        ),
      })),

    clearOutput: () => set({ output: [] }),
  };
});

function outputLine(level: OutputEntry["level"], message: string): OutputEntry {
  return { timestamp: new Date().toISOString(), level, message };
}

function findMap(bundle: ProjectBundle, mapId: string | null): GameMap | undefined {
  return bundle.maps.find((map) => map.id === mapId);
}

/**
 * The state for showing a map. If the active layer no longer exists, the map's first layer becomes active. If the
 * chosen tile no longer exists, the tileset's ground tile is selected.
 */
function mapOnShow(
  bundle: ProjectBundle,
  mapId: string | null,
  chosenTileIds: EditorState["chosenTileIds"],
  layerId: string | null = null,
) {
  const tileset = tilesetOf(bundle, mapId);
  const layers = findMap(bundle, mapId)?.layers ?? [];
  return {
    activeMapId: mapId,
    activeLayerId: (layers.find(({ id }) => id === layerId) ?? layers[0])?.id ?? null,
    ...(tileset && { selectedTileId: tileToPaintWith(bundle, tileset, chosenTileIds[tileset.id]) }),
  };
}

/** The tile last chosen from the tileset, or its ground tile. */
function tileToPaintWith({ assets }: ProjectBundle, tileset: Tileset, chosenId = EMPTY_TILE): number {
  if (tileset.tiles.some(({ id }) => id === chosenId)) return chosenId;
  const sheet = assets.find(({ id }) => id === tileset.assetId);
  return groundTile(tileset, sheet);
}

function tilesetOf(bundle: ProjectBundle | undefined, mapId: string | null) {
  const map = bundle && findMap(bundle, mapId);
  return bundle?.tilesets.find(({ id }) => id === map?.tilesetId);
}

/** Restores the selection that the author last worked on in this tool. */
function selectionForTool(state: EditorState, { kind }: WorkspaceTab) {
  if (kind === "events") return { inspectorSelection: selectionForEventEditor(state) };
  return kind === "database" ? { inspectorSelection: selectionForDatabase(state) } : {};
}

/** All other state that changes when the tab becomes active. */
function stateForTab(state: EditorState, tab: WorkspaceTab | undefined) {
  return tab ? { ...mapOfTab(state, tab), ...selectionForTool(state, tab) } : {};
}

/** Tool tabs don't change the active map. */
function mapOfTab(state: EditorState, tab: WorkspaceTab) {
  if (!state.openedProject || tab.kind !== "map" || !tab.resourceId) return {};
  return mapOnShow(state.openedProject.bundle, tab.resourceId, state.chosenTileIds);
}

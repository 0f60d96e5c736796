import { create } from "zustand";
import { readPanelSize, writePanelSize } from "./panel-sizes";

export type DialogName =
  | "recovery"
  | "migration"
  | "new-map"
  | "import-pack"
  | "playtest"
  | "playtest-map"
  | "build"
  | "about"
  | "updates"
  | "shortcuts";

/** Pixels; the bounds hold while a border is dragged. */
const PANELS = {
  leftPanelWidth: { initial: 210, min: 180, max: 420 },
  rightPanelWidth: { initial: 285, min: 220, max: 460 },
  bottomPanelHeight: { initial: 180, min: 100, max: 360 },
  /** The map editor's own panel of tiles, rooms and regions. */
  mapPanelWidth: { initial: 264, min: 200, max: 640 },
} as const;

export type PanelName = keyof typeof PANELS;
type PanelSizes = Record<PanelName, number>;

const PANEL_NAMES = Object.keys(PANELS) as PanelName[];

interface WorkbenchState {
  /** The one dialog of the main editor; the palette stands apart from it. */
  dialog: DialogName | null;
  showCommands: boolean;
  /** What the author wants: the inspector itself shows beside maps and events only. */
  showInspector: boolean;
  showOutput: boolean;
  panelSizes: PanelSizes;
  /** The keyboard is to go to the open editor, as soon as that is there. */
  keysGoToWork: boolean;
}

interface WorkbenchOperations {
  /** A fresh frame for a project that comes from the welcome screen. */
  startWorkbench(): void;
  /** The recovery question keeps its place until it is answered, and a migration until it is done. */
  openDialog(name: DialogName): void;
  closeDialog(): void;
  /** Puts the recovery question up, or takes that of the project before away. */
  offerRecovery(available: boolean): void;
  setShowCommands(shown: boolean): void;
  setShowInspector(wanted: boolean): void;
  setShowOutput(expanded: boolean): void;
  resizePanel(name: PanelName, increment: number): void;
  resetLayout(): void;
  /** Gives the keyboard to the editor that was just opened. */
  goToWork(): void;
  /** It has the keyboard. */
  arriveAtWork(): void;
}

const HOLDS_ITS_PLACE: readonly (DialogName | null)[] = ["recovery", "migration"];

export const useWorkbench = create<WorkbenchState & WorkbenchOperations>()((set, get) => ({
  dialog: null,
  showCommands: false,
  showInspector: false,
  showOutput: false,
  panelSizes: sizesBy((name) => PANELS[name].initial),
  keysGoToWork: false,

  startWorkbench: () =>
    set({
      dialog: null,
      showCommands: false,
      showInspector: false,
      showOutput: false,
      // What had the focus has gone with the welcome screen.
      keysGoToWork: true,
      panelSizes: sizesBy((name) => readPanelSize(name, PANELS[name].initial)),
    }),
  openDialog: (dialog) => !HOLDS_ITS_PLACE.includes(get().dialog) && set({ dialog }),
  closeDialog: () => set({ dialog: null }),
  offerRecovery: (available) =>
    set(({ dialog }) => ({ dialog: available ? "recovery" : dialog === "recovery" ? null : dialog })),
  setShowCommands: (showCommands) => set({ showCommands }),
  setShowInspector: (showInspector) => set({ showInspector }),
  setShowOutput: (showOutput) => set({ showOutput }),

  resizePanel(name, increment) {
    const { min, max } = PANELS[name];
    const size = Math.min(max, Math.max(min, get().panelSizes[name] + increment));
    writePanelSize(name, size);
    set({ panelSizes: { ...get().panelSizes, [name]: size } });
  },

  goToWork: () => set({ keysGoToWork: true }),
  arriveAtWork: () => set({ keysGoToWork: false }),

  resetLayout() {
    const panelSizes = sizesBy((name) => PANELS[name].initial);
    for (const name of PANEL_NAMES) writePanelSize(name, panelSizes[name]);
    set({ panelSizes, showInspector: false, showOutput: false });
  },
}));

function sizesBy(size: (name: PanelName) => number): PanelSizes {
  return Object.fromEntries(PANEL_NAMES.map((name) => [name, size(name)])) as PanelSizes;
}

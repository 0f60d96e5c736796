/*
 * Measures edits directly in the editor's store, without a window. Every benchmark loads a fresh
 * large project into the one shared store and closes it at the end, so they must run one after
 * another.
 */
import { createLargeProject } from "@halvane/shared/fixtures/large-project";
import { useEditorStore } from "../apps/editor/src/page/store/editor-store";
import type { Bench } from "./bench";

const LETTER_LIMIT_MS = 16;

/**
 * Called anew for each use, so that it returns the current state and not an old one.
 */
const store = useEditorStore.getState;

function openLargeProject() {
  store().loadProject({ rootPath: "/bench", bundle: createLargeProject(), recoveryAvailable: false });
}

/** Each round makes one edit in the open large project, like typing a letter in a field. */
function letter(name: string, type: (round: number) => void): Bench {
  return {
    name: `type a letter: ${name}`,
    limitMs: LETTER_LIMIT_MS,
    rounds: 30,
    prepare() {
      openLargeProject();
      let round = 0;
      // The number goes up with every run, so each edit changes the name. With the warm-up run, 30
      // rounds write the numbers 0 to 30.
      return { run: () => type(round++), close: () => store().closeProject() };
    },
  };
}

export const benches: Bench[] = [
  letter("name of a map", (round) =>
    store().mutateBundle("Rename map", (bundle) => {
      bundle.maps[0]!.name = `Map ${round}`;
    }),
  ),
  letter("name of an actor", (round) =>
    store().mutateBundle("Rename actor", (bundle) => {
      bundle.database.actors[0]!.name = `Actor ${round}`;
    }),
  ),
  letter("name of a tile", (round) =>
    store().mutateBundle("Rename tile", (bundle) => {
      bundle.tilesets.at(-1)!.tiles.at(-1)!.name = `Tile ${round}`;
    }),
  ),
  letter("name of the project", (round) =>
    store().mutateBundle("Rename project", (bundle) => {
      bundle.manifest.projectName = `Project ${round}`;
    }),
  ),
  {
    name: "undo and redo in a large project",
    limitMs: 2 * LETTER_LIMIT_MS,
    prepare() {
      openLargeProject();
      // Gives `undo` an edit to take back. Each round then redoes it, so all rounds start from the
      // same state.
      store().mutateBundle("Rename map", (bundle) => {
        bundle.maps[0]!.name = "Renamed";
      });
      return {
        run() {
          store().undo();
          store().redo();
        },
        close: () => store().closeProject(),
      };
    },
  },
];

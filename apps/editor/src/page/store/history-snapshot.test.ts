import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { setMapTile } from "@halvane/shared/maps/cell-edits";
import { createMap } from "@halvane/shared/maps/create-map";
import { removeMapLayer, reorderMapLayer } from "@halvane/shared/maps/layers";
import { resizeMapAnchored } from "@halvane/shared/maps/resize-map";
import type { GameMap } from "@halvane/shared/model/maps";
import { runSync } from "@halvane/shared/model/sliced-work";
import { expect, it } from "vitest";
import { useEditorStore } from "./editor-store";
import { packSnapshot } from "./history-snapshot";

const store = useEditorStore.getState;
const SIDE = 512;

it("undoes and redoes edits of a large map, and stores only the changed cells", () => {
  const project = createSmallProject();
  project.maps.push(createMap("Plain", SIDE, SIDE, "tileset-basic", "map-plain"));
  store().loadProject({ rootPath: "/plain", bundle: project, recoveryAvailable: false });
  const plain = () => store().openedProject!.bundle.maps.at(-1)!;
  const paint = (x: number, tileId: number, groupKey?: string) =>
    store().mutateMap("Paint", "map-plain", (map) => setMapTile(map, "layer-ground", x, 9, tileId), groupKey);
  const change = (edit: (map: GameMap) => GameMap) => store().mutateMap("Change", "map-plain", edit);

  const states = [plain()];
  const steps = [
    () => paint(1, 5),
    () => {
      paint(2, 6, "stroke");
      paint(3, 7, "stroke");
    },
    () =>
      store().mutateBundle("Rename", (bundle) => {
        bundle.manifest.gameTitle = "Renamed";
      }),
    () => change((map) => reorderMapLayer(map, "layer-ground", 1)),
    () => change((map) => removeMapLayer(map, "layer-details")),
    () => change((map) => resizeMapAnchored(map, SIDE + 1, SIDE, "center")),
    () => paint(4, 8),
  ];
  for (const step of steps) {
    step();
    states.push(plain());
  }

  const kept = JSON.stringify(store().historyPast[0]!.snapshot).length;
  expect(kept).toBeLessThan(JSON.stringify(project.maps.at(-1)).length / 10);
  // In the editor, this happens while the author is idle.
  for (const step of store().historyPast) runSync(packSnapshot(step.snapshot));
  for (const direction of ["undo", "redo", "undo"] as const) {
    const expected = direction === "undo" ? states.toReversed() : states;
    for (const state of expected.slice(1)) {
      store()[direction]();
      // Compared as strings: a deep comparison of millions of cells takes seconds.
      expect(JSON.stringify(plain()) === JSON.stringify(state)).toBe(true);
    }
  }
  expect(store().historyPast).toHaveLength(0);
});

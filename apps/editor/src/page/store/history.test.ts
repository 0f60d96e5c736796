import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { expect, it } from "vitest";
import { EMPTY_HISTORY, recordEdit, stepBack, stepForward } from "./history";

const SIDE = 2048;
/** An odd number, so that the last fill is water. */
const FILLS = 35;

it("undoes changes to a whole huge map, and drops the oldest steps before memory runs out", () => {
  const project = createSmallProject();
  const continent = createMap("Continent", SIDE, SIDE, "tileset-basic", "map-continent");
  const [grass, water] = [1, 2].map((tileId): ProjectBundle => {
    const data = Array(SIDE * SIDE).fill(tileId);
    return {
      ...project,
      maps: [{ ...continent, layers: continent.layers.map((layer) => ({ ...layer, data })) }],
    };
  }) as [ProjectBundle, ProjectBundle];
  const firstTile = ({ maps }: ProjectBundle) => maps[0]!.layers[0]!.data[0];

  let history = EMPTY_HISTORY;
  for (let fill = 0; fill < FILLS; fill += 1) {
    const isFlood = fill % 2 === 0;
    history = recordEdit(history, isFlood ? grass : water, "Fill");
  }
  const steps = history.historyPast.length;
  expect(steps).toBeGreaterThan(FILLS / 2);
  expect(steps).toBeLessThan(FILLS);

  // Undo restores a deleted map with its cells, and redo deletes it again.
  history = recordEdit(history, water, "Delete map");
  const undone = stepBack(history, project)!;
  expect(firstTile(undone.bundle)).toBe(2);
  expect(firstTile(stepBack(undone.history, undone.bundle)!.bundle)).toBe(1);
  expect(stepForward(undone.history, undone.bundle)!.bundle.maps).toEqual(project.maps);
});

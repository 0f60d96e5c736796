/*
 * Checks when undo and redo write an output line: for changes that the open tab doesn't show, and
 * for visible ones if the last line would otherwise say the opposite. The active map and the open
 * tab decide what is visible, so the tests set them before stepping.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { beforeEach, expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { toolTab } from "../store/workspace-tabs";
import { redo, undo } from "./undo-out-of-sight";

const store = useEditorStore.getState;
const messages = () =>
  store()
    .output.slice(1)
    .map((line) => line.message);

beforeEach(() => {
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
});

it("names the map that an undo or a redo changes while another one is on show", () => {
  const [shown, other] = store().openedProject!.bundle.maps;
  store().mutateMap("Paint tile", shown!.id, (map) => ({ ...map, layers: [...map.layers] }));
  store().mutateMap("Fill map", other!.id, (map) => ({ ...map, layers: [...map.layers] }));
  store().setMap(shown!.id);
  undo();
  redo();
  expect(messages()).toEqual([`Undone: Fill map (${other!.name})`, `Redone: Fill map (${other!.name})`]);
  // This undo changes the hidden map and adds the third line. The next one changes the map on show
  // and adds none.
  undo();
  undo();
  expect(messages()).toHaveLength(3);
});

it("tells of other records from a map, and of maps from other tools", () => {
  const { maps } = store().openedProject!.bundle;
  store().setMap(maps[0]!.id);
  store().mutateMap("Paint tile", maps[0]!.id, (map) => ({ ...map, layers: [...map.layers] }));
  store().mutateBundle("Rename actor", (draft) => {
    draft.database.actors[0]!.name = "Ivo";
  });
  undo();
  // The database tab shows the actor, yet the redo is reported, because the last line still says
  // "Undone: Rename actor". The undo after it is reported for the same reason, and the last undo
  // because it changes a map that this tab doesn't show.
  store().openTab(toolTab("database"));
  redo();
  undo();
  undo();
  // A line that is on show is taken back, although its step is seen.
  expect(messages()).toEqual([
    "Undone: Rename actor",
    "Redone: Rename actor",
    "Undone: Rename actor",
    `Undone: Paint tile (${maps[0]!.name})`,
  ]);
});

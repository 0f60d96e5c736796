/*
 * Checks the output lines that undo and redo write: what they name, and when a step rewrites the
 * last line instead of adding one. Each test loads a new project, edits it through the editor
 * store, steps through the history and compares the messages.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { beforeEach, expect, it } from "vitest";
import { editRecord } from "../store/edit-record";
import { useEditorStore } from "../store/editor-store";
import { markHistory } from "../store/mark-history";
import { redo, undo } from "./undo-and-redo";

const store = useEditorStore.getState;
const bundle = () => store().openedProject!.bundle;
/**
 * Leaves out the first line, which is already there before a test takes its first step.
 */
const messages = () =>
  store()
    .output.slice(1)
    .map((line) => line.message);
/**
 * Changes no tile: a new layers array is enough for the map to count as changed.
 */
const paint = (mapId: string) =>
  store().mutateMap("Paint tile", mapId, (map) => ({ ...map, layers: [...map.layers] }));
const rename = (id: string, name: string) =>
  editRecord("actors", id, "Rename database entry", (actor) => void Object.assign(actor, { name }));

beforeEach(() => {
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
});

it("names each step and the place that it changed, even if that place isn't visible", () => {
  const [village, cave] = bundle().maps;
  const [hero] = bundle().database.actors;
  paint(village!.id);
  paint(cave!.id);
  rename(hero!.id, "Ivo");
  store().mutateBundle(
    "Change game title",
    ({ manifest }) => void Object.assign(manifest, { gameTitle: "" }),
  );
  store().mutateBundle("Delete map", ({ maps }) => void maps.pop());
  for (const _ of store().historyPast) undo();
  expect(messages()).toEqual([
    `Undone: Delete map (${cave!.name})`,
    "Undone: Change game title",
    `Undone: Rename database entry (${hero!.name})`,
    `Undone: Paint tile (${cave!.name})`,
    `Undone: Paint tile (${village!.name})`,
  ]);
  // Reverses the single step that the last line describes, so that line is replaced and there are
  // still five.
  redo();
  expect(messages().slice(5)).toEqual([]);
  expect(messages().at(-1)).toBe(`Redone: Paint tile (${village!.name})`);
});

it("merges equal steps into one line, and keeps the order of other lines", () => {
  const { id, name } = bundle().database.actors[0]!;
  const typed = ["I", "Iv", "Ivo"];
  for (const text of typed) rename(id, text);
  for (const _ of typed) undo();
  expect(messages()).toEqual([`Undone 3 steps: Rename database entry (${name})`]);
  // The last line stands for three steps, so a step in the other direction can't replace it and
  // starts a new line. The second redo joins that line, which then gives the name after the latest
  // step, "Iv".
  redo();
  redo();
  expect(messages().slice(1)).toEqual(["Redone 2 steps: Rename database entry (Iv)"]);
  // Merging needs the undo or redo line to be the last one in the output, so this line ends it.
  store().addOutput("success", "Project saved.");
  redo();
  expect(messages().slice(2)).toEqual(["Project saved.", "Redone: Rename database entry (Ivo)"]);
});

it("doesn't merge steps with an edit between them", () => {
  const { id } = bundle().maps[0]!;
  paint(id);
  undo();
  // Label and place are the same as before, but the project is no longer the one that the last
  // undo left, so the second undo gets its own line.
  paint(id);
  undo();
  expect(messages()).toHaveLength(2);
  expect(messages()[1]).toBe(messages()[0]);
});

it("shows the number of maps if more than three have changed", () => {
  const [map] = bundle().maps;
  store().mutateBundle("Import Fantasy", ({ maps }) => {
    // Four maps are one more than the output lists by name.
    for (const name of ["A", "B", "C", "D"]) maps.push({ ...map!, id: name, name });
  });
  undo();
  expect(messages()).toEqual(["Undone: Import Fantasy (4 maps)"]);
});

it("names only what the step changed, even if later steps were removed from the history", () => {
  const [map] = bundle().maps;
  const { id, name } = bundle().database.actors[0]!;
  paint(map!.id);
  const mark = markHistory();
  rename(id, "Ivo");
  rename(id, name);
  // Drops both rename steps, after which the actor has its old name again. The undo then takes
  // back the painting and must not mention the actor.
  mark.forgetSteps();
  undo();
  expect(messages()).toEqual([`Undone: Paint tile (${map!.name})`]);
});

it("names no map if the step also changed other records", () => {
  // The clone replaces each record with an equal but new object, so the step touches more than
  // maps.
  store().replaceBundle(structuredClone(bundle()), "Restore crash recovery");
  undo();
  expect(messages()).toEqual(["Undone: Restore crash recovery"]);
});

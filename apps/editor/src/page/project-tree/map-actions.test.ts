import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { duplicateCurrentMap } from "./editing-actions";
import { deleteMap, duplicateMap } from "./map-actions";

const store = useEditorStore.getState;
const maps = () => store().openedProject!.bundle.maps;

beforeEach(() => {
  vi.stubGlobal("window", { confirm: () => true, halvane: { renewFocus() {} } });
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
});
afterEach(() => vi.unstubAllGlobals());

it("gives the events and pages of a duplicated map new ids, and opens the copy", () => {
  const source = maps()[0]!;
  duplicateMap(source.id);
  const copy = maps().at(-1)!;
  const ids = (map: typeof source) =>
    map.events.flatMap((event) => [event.id, ...event.pages.map((page) => page.id)]);
  expect(copy.name).toBe(`${source.name} Copy`);
  expect(new Set([...ids(source), ...ids(copy)]).size).toBe(2 * ids(source).length);
  expect(copy.events.map(({ name, x, y }) => ({ name, x, y }))).toEqual(
    source.events.map(({ name, x, y }) => ({ name, x, y })),
  );
  expect(store().activeMapId).toBe(copy.id);
});

it("names the switches that a duplicated map shares with the original, once", () => {
  const [source] = maps();
  const { switches } = store().openedProject!.bundle.database;
  const [opened] = switches;
  store().mutateBundle("Add chests", ({ maps }) => {
    const { pages } = maps[0]!.events[0]!;
    pages[0]!.commands.push({ type: "setSwitch", switchId: opened!.id, value: true });
    pages[1]!.conditions = [{ type: "switch", switchId: opened!.id, value: true }];
  });
  const before = store().output.length;
  duplicateMap(source!.id);
  expect(
    store()
      .output.slice(before)
      .map(({ message }) => message),
  ).toEqual([
    `"${source!.name} Copy" changes together with the original. Replace the switch "${opened!.name}" in the copy's commands and conditions.`,
  ]);

  store().setMap(source!.id);
  duplicateCurrentMap();
  expect(store().output.at(-1)!.message).toMatch(/ is still open\. Their events change together\./);
});

it("updates commands of a duplicated map that refer to its own events, at any depth, but not those that refer to other maps", () => {
  const source = maps()[0]!;
  const [elder] = source.events;
  const guard = { ...elder!, id: "guard" };
  const onElder = { kind: "event" as const, eventId: elder!.id };
  const isOpen = { type: "self-switch" as const, key: "A" as const, value: true, eventId: guard.id };
  const commandsOf = (eventId: string): EventCommand[] =>
    [
      { type: "loop", maximumIterations: 2, commands: [{ type: "eraseEvent", eventId }] },
      { type: "conditional", condition: { ...isOpen, eventId }, thenCommands: [], elseCommands: [] },
      {
        type: "setMoveRoute",
        target: { ...onElder, eventId },
        steps: [],
        repeat: false,
        skipIfBlocked: true,
      },
      { type: "setSelfSwitch", key: "A", value: true, eventId: "elsewhere" },
      { type: "transferPlayer", mapId: source.id, x: 1, y: 1 },
    ] as EventCommand[];
  store().mutateBundle("Add guard", ({ maps }) => {
    maps[0]!.events = [
      { ...elder!, pages: [{ ...elder!.pages[0]!, conditions: [isOpen], commands: commandsOf(guard.id) }] },
      { ...guard, pages: [{ ...guard.pages[0]!, commands: commandsOf(elder!.id) }] },
    ];
  });
  const before = maps()[0]!;
  duplicateMap(source.id);
  const [newElder, newGuard] = maps().at(-1)!.events;
  expect(newElder!.pages[0]).toMatchObject({
    conditions: [{ eventId: newGuard!.id }],
    commands: commandsOf(newGuard!.id),
  });
  expect(newGuard!.pages[0]!.commands).toEqual(commandsOf(newElder!.id));
  expect(maps()[0]).toBe(before);
  expect(before.events[1]!.pages[0]!.commands).toEqual(commandsOf(elder!.id));
});

it("keeps the event ids and the open map when the menu duplicates the current map", () => {
  const source = maps()[0]!;
  duplicateCurrentMap();
  expect(maps().at(-1)).toEqual({
    ...source,
    id: expect.not.stringMatching(source.id),
    name: `${source.name} Copy`,
  });
  expect(store().activeMapId).toBe(source.id);
});

it("deletes a map and its tab, but never the last map, and keeps the open map open", () => {
  const [first, second] = maps();
  duplicateMap(first!.id);
  const copy = store().activeMapId!;
  store().setMap(second!.id);
  deleteMap(copy);
  expect(store().activeMapId).toBe(second!.id);
  store().setMap(first!.id);
  store().closeTab(`map:${second!.id}`);
  deleteMap(first!.id);
  expect(store()).toMatchObject({ activeMapId: second!.id, openTabs: [{ resourceId: second!.id }] });
  deleteMap(second!.id);
  expect(maps()).toHaveLength(1);
  store().undo();
  expect(maps().map((map) => map.id)).toEqual([first!.id, second!.id]);
});

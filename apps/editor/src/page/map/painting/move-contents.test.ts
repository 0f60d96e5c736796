import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { resizeMapAnchored, shiftMapContents } from "@halvane/shared/maps/resize-map";
import { type EventCommand, EventCommandSchema } from "@halvane/shared/model/commands";
import { beforeEach, expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
import { moveContents } from "./move-contents";

const store = useEditorStore.getState;
const bundle = () => store().openedProject!.bundle;

const VILLAGE = "map-village";
const places: EventCommand[] = [
  { type: "jumpToPosition", target: { kind: "player" }, x: 0, y: 4 },
  { type: "transferPlayer", mapId: VILLAGE, x: 5, y: 7 },
  { type: "transferPlayer", mapId: "map-cave", x: 2, y: 2 },
];

/** The places that commands refer to, in an event on each map and in a common event. */
function named() {
  const { maps, commonEvents } = bundle();
  const lists = [...maps.slice(0, 2).map(({ events }) => events[0]!.pages[0]!), commonEvents[0]!];
  return lists.map(({ commands }) =>
    (commands[0] as Extract<EventCommand, { type: "loop" }>).commands.map(
      (place) => "x" in place && [place.x, place.y],
    ),
  );
}

beforeEach(() => {
  const project = createSmallProject();
  const nested = (): EventCommand[] => [
    { type: "loop", commands: structuredClone(places), maximumIterations: 1 },
  ];
  for (const { events } of project.maps) events[0]!.pages[0]!.commands = nested();
  project.commonEvents[0]!.commands = nested();
  store().loadProject({ rootPath: "/willow", bundle: project, recoveryAvailable: false });
  store().setMap(VILLAGE);
});

it("moves references to a map's cells with its contents, in one undo step", () => {
  const before = { places: named(), start: bundle().manifest.settings.startingPosition };
  expect(before.places).toEqual(
    Array(3).fill([
      [0, 4],
      [5, 7],
      [2, 2],
    ]),
  );

  moveContents("Shift map contents", (map) => shiftMapContents(map, 1, 2), { x: 1, y: 2 });
  expect(named()).toEqual([
    [
      [1, 6],
      [6, 9],
      [2, 2],
    ],
    [
      [0, 4],
      [6, 9],
      [2, 2],
    ],
    [
      [0, 4],
      [6, 9],
      [2, 2],
    ],
  ]);
  expect(bundle().manifest.settings).toMatchObject({
    startingMapId: VILLAGE,
    startingPosition: { x: before.start.x + 1, y: before.start.y + 2 },
  });

  store().undo();
  expect(store().historyPast).toEqual([]);
  expect({ places: named(), start: bundle().manifest.settings.startingPosition }).toEqual(before);
});

it("moves the cells of a common event with the map that calls it, and cells after a transfer with its destination", () => {
  const jump: EventCommand = { type: "jumpToPosition", target: { kind: "player" }, x: 1, y: 1 };
  const call = (commonEventId: string): EventCommand => ({ type: "callCommonEvent", commonEventId });
  const toVillage: EventCommand = { type: "transferPlayer", mapId: VILLAGE, x: 1, y: 1 };
  const toCave: EventCommand = { ...toVillage, mapId: "map-cave" };
  /** The x of each jump after the village has moved by 1. */
  function jumpsAfterMove(village: EventCommand[], cave: EventCommand[]) {
    store().mutateBundle("Commands", (draft) => {
      const [model] = draft.commonEvents;
      draft.commonEvents = [
        { ...model!, id: "outer", commands: [call("inner"), jump] },
        { ...model!, id: "inner", commands: [jump, call("outer")] },
        { ...model!, id: "to cave", commands: [toCave] },
      ];
      for (const map of draft.maps)
        for (const { pages } of map.events) for (const page of pages) page.commands = [];
      const page = (mapId: string) => draft.maps.find(({ id }) => id === mapId)!.events[0]!.pages[0]!;
      page(VILLAGE).commands = village;
      page("map-cave").commands = cave;
    });
    moveContents("Shift map contents", (map) => shiftMapContents(map, 1, 0), { x: 1, y: 0 });
    const { maps, commonEvents } = bundle();
    const lists = [VILLAGE, "map-cave"].map(
      (mapId) => maps.find(({ id }) => id === mapId)!.events[0]!.pages[0]!.commands,
    );
    return [...lists, ...commonEvents.slice(0, 2).map(({ commands }) => commands)].map((commands) =>
      commands.flatMap((command) => (command.type === "jumpToPosition" ? command.x : [])),
    );
  }

  expect(jumpsAfterMove([call("outer")], [])).toEqual([[], [], [2], [2]]);
  expect(jumpsAfterMove([call("outer")], [call("inner")])).toEqual([[], [], [1], [1]]);
  for (const transfer of [toCave, call("to cave")]) {
    expect(jumpsAfterMove([jump, transfer, jump, call("outer")], [toVillage, jump])).toEqual([
      [2, 1],
      [2],
      [1],
      [1],
    ]);
  }
  // Commands after Exit Event only run if the event has jumped to a label, and so has skipped the transfer.
  expect(jumpsAfterMove([toCave, { type: "exitEvent" }, jump], [])).toEqual([[2], [], [1], [1]]);
});

it("moves tile changes on a layer that only the moved map has, wherever the common event is called", () => {
  const change = (layerId: string): EventCommand => ({
    type: "changeMapTile",
    layerId,
    x: 1,
    y: 1,
    tileId: 0,
  });
  store().mutateBundle("Commands", ({ maps, commonEvents }) => {
    const { layers } = maps.find(({ id }) => id === VILLAGE)!;
    const [ground] = layers;
    layers.push({ ...ground!, id: "layer-roofs" });
    const commands = [change("layer-roofs"), change(ground!.id)];
    commonEvents.push({ ...commonEvents[0]!, id: "not-called", commands });
  });
  moveContents("Shift map contents", (map) => shiftMapContents(map, 1, 0), { x: 1, y: 0 });
  expect(bundle().commonEvents.at(-1)!.commands).toMatchObject([{ x: 2 }, { x: 1 }]);
});

it("lets Validation report what leads to a part that was cropped or pushed out, until it returns", () => {
  const { width, height } = bundle().maps.find(({ id }) => id === VILLAGE)!;
  const references = () => [bundle().commonEvents, bundle().manifest.settings.startingPosition];
  const before = references();
  const reported = () => {
    const messages = store()
      .runValidation()
      .map(({ message }) => message);
    return ["Transfer destination", "The hero starts"].map(
      (start) =>
        messages.filter((message) => message.startsWith(start) && message.includes("outside")).length,
    );
  };
  const shift = (x: number, y: number) =>
    moveContents("Shift map contents", (map) => shiftMapContents(map, x, y), { x, y });
  const resize = (newWidth: number, x: number) =>
    moveContents("Resize map", (map) => resizeMapAnchored(map, newWidth, height, "top-right"), { x, y: 0 });

  resize(width - 6, -6);
  expect(reported()).toEqual([2, 1]);
  shift(0, 1);
  expect(reported()).toEqual([2, 1]);
  shift(0, -1);
  resize(width, 6);
  expect(reported()).toEqual([0, 0]);
  for (const [x, y] of [
    [-width, 0],
    [width, 0],
    [0, -height],
    [0, height],
  ]) {
    shift(x!, y!);
    expect(reported()).toEqual([2, 1]);
    shift(-x!, -y!);
  }
  expect(references()).toEqual(before);
});

it("moves the cells that a move route jumps to", () => {
  const jumps = (): EventCommand =>
    EventCommandSchema.parse({
      type: "setMoveRoute",
      target: { kind: "this-event" },
      steps: [{ type: "jump", x: 3, y: 4 }],
    });
  store().mutateBundle("Route", ({ maps }) => {
    for (const { events } of maps) events[0]!.pages[0]!.commands = [jumps()];
  });
  moveContents("Shift map contents", (map) => shiftMapContents(map, 1, 2), { x: 1, y: 2 });
  const cells = bundle().maps.map(({ events }) => events[0]!.pages[0]!.commands[0]);
  expect(cells.slice(0, 2)).toMatchObject([{ steps: [{ x: 4, y: 6 }] }, { steps: [{ x: 3, y: 4 }] }]);
});

it("says how many events are deleted with their cells", () => {
  const { height, events } = bundle().maps.find(({ id }) => id === VILLAGE)!;
  moveContents("Shift map contents", (map) => shiftMapContents(map, 0, height), { x: 0, y: height });
  expect(store().output.at(-1)?.message).toMatch(`${events.length} events were deleted with part`);
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { resizeMapAnchored, shiftMapContents } from "@halvane/shared/maps/resize-map";
import { type EventCommand, EventCommandSchema } from "@halvane/shared/model/commands";
import type { GameMap } from "@halvane/shared/model/maps";
import { beforeEach, expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
import { moveContents } from "./move-contents";

const store = useEditorStore.getState;
const bundle = () => store().openedProject!.bundle;

const VILLAGE = "map-village";
const places: EventCommand[] = [
  { type: "transferPlayer", mapId: VILLAGE, x: 5, y: 7 },
  { type: "transferPlayer", mapId: "map-cave", x: 2, y: 2 },
  { type: "jumpToPosition", target: { kind: "player" }, x: 0, y: 4 },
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
      [5, 7],
      [2, 2],
      [0, 4],
    ]),
  );

  moveContents("Shift map contents", (map) => shiftMapContents(map, -1, 2), { x: -1, y: 2 });
  expect(named()).toEqual([
    [
      [4, 9],
      [2, 2],
      [0, 6],
    ],
    [
      [4, 9],
      [2, 2],
      [0, 4],
    ],
    [
      [4, 9],
      [2, 2],
      [0, 4],
    ],
  ]);
  expect(bundle().manifest.settings).toMatchObject({
    startingMapId: VILLAGE,
    startingPosition: { x: before.start.x - 1, y: before.start.y + 2 },
  });

  store().undo();
  expect(store().historyPast).toEqual([]);
  expect({ places: named(), start: bundle().manifest.settings.startingPosition }).toEqual(before);
});

it("keeps references inside the map", () => {
  const { width, height } = bundle().maps.find(({ id }) => id === VILLAGE)!;
  const distance = { x: width - 2, y: height - 2 };
  moveContents("Shift map contents", (map) => shiftMapContents(map, distance.x, distance.y), distance);
  const [loop] = bundle().commonEvents[0]!.commands;
  expect(loop).toMatchObject({
    commands: [
      { x: width - 1, y: height - 1 },
      { x: 2, y: 2 },
      { x: 0, y: 4 },
    ],
  });
  const { x, y } = bundle().manifest.settings.startingPosition;
  expect(x < width && y < height).toBe(true);
});

it("lets Validation report what leads to a part of the map that was cropped", () => {
  const { width, height } = bundle().maps.find(({ id }) => id === VILLAGE)!;
  const crop = (map: GameMap) => resizeMapAnchored(map, width - 6, height, "top-right");
  moveContents("Resize map", crop, { x: -6, y: 0 });
  const reported = store()
    .runValidation()
    .map(({ message }) => message);
  expect(reported.filter((message) => message.startsWith("Transfer destination"))).toHaveLength(2);
  expect(reported.filter((message) => message.startsWith("The hero starts"))).toHaveLength(1);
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

import type { EventCommand } from "@halvane/shared/model/commands";
import type { CommonEvent } from "@halvane/shared/model/common-events";
import { createNewSave, type SaveData } from "@halvane/shared/rules/save-data";
import { expect, it } from "vitest";
import { starter } from "../fixtures/event-field";
import { markOf, visitOf } from "./earlier-visits";

const gives: EventCommand = { type: "giveItem", itemId: "item-herb", amount: 1 };
const leads: EventCommand = {
  type: "setEventLocation",
  target: { kind: "event", eventId: "event-guard" },
  x: 1,
  y: 1,
};
const starts: EventCommand = { type: "startTimer", seconds: 60 };
/** An earlier build's mark for the command `gives`. */
const GIVEN = "event-first 1yi67pa";

const [map] = starter.maps;
const ENDS: CommonEvent = {
  id: "common-end",
  name: "End",
  trigger: "manual",
  commands: [
    { type: "stopTimer" },
    { type: "fadeIn", durationMs: 0 },
    { type: "enableMenu", enabled: true },
    { type: "enableSave", enabled: true },
  ],
};

/** Loads a save of an earlier build on a map with one arrival page. */
function load(commands: EventCommand[], marks: string[] | undefined, moved: string[]) {
  const [event] = map!.events;
  const page = { ...event!.pages[0]!, id: "page-first", trigger: "map-enter" as const, commands };
  const save: SaveData = createNewSave("project", "1.0.0", map!.id, { x: 0, y: 0 }, "actor-hero");
  const place = { x: 1, y: 1, direction: "south", opacity: 1 } as const;
  save.movedEvents = Object.fromEntries(moved.map((id) => [id, place]));
  const { visit } = visitOf(map!, save, []);
  if (marks) save.visit = { ...visit, begun: undefined, arranged: marks };
  return visitOf({ ...map!, events: [{ ...event!, id: "event-first", pages: [page] }] }, save, [ENDS]);
}

it.each<
  [what: string, commands: EventCommand[], marks: string[] | undefined, moved: string[], hasBegun: boolean]
>([
  ["whose first command had run is marked as started", [gives, leads], [GIVEN], [], true],
  ["whose first command had not run isn't marked as started", [leads, gives], [GIVEN], [], false],
  ["that had moved a character is marked as started", [gives, leads], ["event-guard"], [], true],
  ["that had started a timer is marked as started", [gives, starts], [GIVEN], [], true],
  [
    "of an early save that had moved a character is marked as started",
    [gives, leads],
    undefined,
    ["event-guard"],
    true,
  ],
  ["of an early save that had moved no character isn't marked as started", [gives], undefined, [], false],
])("a page %s", (_what, commands, marks, moved, hasBegun) => {
  const { visit } = load(commands, marks, moved);
  expect(visit.begun).toEqual(hasBegun ? [`${map!.id} event-first page-first`] : []);
});

it.each([
  ["are restored", false, 60],
  ["aren't restored if the page had reset them", true, undefined],
])("an arrival page's timer, fade and menu state in an older save %s", (_what, isOver, secondsLeft) => {
  const sets: EventCommand[] = [
    starts,
    { type: "fadeOut", durationMs: 0 },
    { type: "enableMenu", enabled: false },
    { type: "enableSave", enabled: false },
  ];
  const ran = isOver ? [...sets, ...ENDS.commands] : sets;
  const marks = ran.map((command) => markOf("event-first", command));
  const { visit, ...enabled } = load(
    [...sets, { type: "callCommonEvent", commonEventId: ENDS.id }],
    marks,
    [],
  );
  expect(enabled).toEqual({ menuEnabled: isOver, saveEnabled: isOver });
  expect([visit.isDark, visit.timerSeconds]).toEqual([!isOver, secondsLeft]);
});

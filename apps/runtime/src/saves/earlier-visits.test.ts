import type { EventCommand } from "@halvane/shared/model/commands";
import { createNewSave, type SaveData } from "@halvane/shared/rules/save-data";
import { expect, it } from "vitest";
import { starter } from "../fixtures/event-field";
import { visitOf } from "./earlier-visits";

const gives: EventCommand = { type: "giveItem", itemId: "item-herb", amount: 1 };
const leads: EventCommand = {
  type: "setEventLocation",
  target: { kind: "event", eventId: "event-guard" },
  x: 1,
  y: 1,
};
const starts: EventCommand = { type: "startTimer", seconds: 60 };
/** As an earlier build marked what gives. */
const GIVEN = "event-first 1yi67pa";

it.each<
  [what: string, commands: EventCommand[], marks: string[] | undefined, moved: string[], hasBegun: boolean]
>([
  ["whose first command had run", [gives, leads], [GIVEN], [], true],
  ["whose first command had not run", [leads, gives], [GIVEN], [], false],
  ["that had led somebody", [gives, leads], ["event-guard"], [], true],
  ["that had begun to count down, which was not saved", [gives, starts], [GIVEN], [], false],
  ["of an early save, that had led somebody", [gives, leads], undefined, ["event-guard"], true],
  ["of an early save", [gives], undefined, [], false],
])("a page %s", (_what, commands, marks, moved, hasBegun) => {
  const [map] = starter.maps;
  const [event] = map!.events;
  const page = { ...event!.pages[0]!, id: "page-first", trigger: "map-enter" as const, commands };
  const save: SaveData = createNewSave("project", "1.0.0", map!.id, { x: 0, y: 0 }, "actor-hero");
  const place = { x: 1, y: 1, direction: "south", opacity: 1 } as const;
  save.movedEvents = Object.fromEntries(moved.map((id) => [id, place]));
  const full = visitOf(map!, save);
  if (marks) save.visit = { ...full, begun: undefined, arranged: marks };
  const visit = visitOf({ ...map!, events: [{ ...event!, id: "event-first", pages: [page] }] }, save);
  expect(visit.begun).toEqual(hasBegun ? [`${map!.id} event-first page-first`] : []);
});

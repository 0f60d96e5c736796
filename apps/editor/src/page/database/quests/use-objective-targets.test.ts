import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventTrigger } from "@halvane/shared/model/map-events";
import type { QuestObjective } from "@halvane/shared/model/quests";
import { newObjective } from "@halvane/shared/rules/new-database-records";
import { expect, it } from "vitest";
import { eventTargets, isAboutMuteEvent } from "./use-objective-targets";

it("names each event that the game can tell apart once, and so that the author can too", () => {
  const [map] = createSmallProject().maps;
  const door = { ...map!.events[0]!, id: "stamp-door", name: "Door", x: 1, y: 2 };
  const maps = [
    { ...map!, name: "High Street", events: [door, { ...door, id: "stamp-door-2", x: 5 }] },
    { ...map!, name: "Lantern Row", events: [door] },
  ];
  expect(eventTargets(maps)).toEqual([
    { id: "stamp-door", name: "Door · High Street, x 1, y 2 or Door · Lantern Row" },
    { id: "stamp-door-2", name: "Door · High Street, x 5, y 2" },
  ]);
});

it("knows the events that nobody can speak to, wherever they stand", () => {
  const [map] = createSmallProject().maps;
  const [event] = map!.events;
  const [page] = event!.pages;
  const objective = newObjective("Meet her");
  const asked = (type: QuestObjective["type"], ...triggers: EventTrigger[]) =>
    isAboutMuteEvent(
      { ...objective, type, targetId: event!.id },
      triggers.map((trigger) => ({ ...map!, events: [{ ...event!, pages: [{ ...page!, trigger }] }] })),
    );
  expect(asked("speak", "player-touch")).toBe(true);
  expect(asked("speak", "player-touch", "interaction")).toBe(false);
  expect(asked("switch", "player-touch")).toBe(false);
  expect(asked("speak")).toBe(false);
});

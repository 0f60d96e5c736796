import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { eventTargets } from "./use-objective-targets";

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

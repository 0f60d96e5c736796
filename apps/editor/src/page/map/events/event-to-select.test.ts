import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { eventToSelect } from "./event-to-select";

const [elder] = createSmallProject().maps[0]!.events;
const person = (id: string, x: number, y: number) => ({ ...elder!, id, x, y });

it("selects the event on the cell, otherwise the frontmost character drawn there", () => {
  const events = [
    person("front", 5, 7),
    person("behind", 5, 6),
    person("giant", 5, 12),
    person("far", 30, 9),
  ];
  const meant = (x: number, y: number, ...seen: string[]) =>
    eventToSelect({ events }, { x, y }, ({ id }) => seen.includes(id))?.id;
  expect(meant(5, 6, "front", "behind")).toBe("behind");
  expect(meant(5, 5, "behind", "front")).toBe("front");
  expect(meant(5, 5, "behind", "giant", "front")).toBe("giant");
  expect(meant(5, 5)).toBeUndefined();
});

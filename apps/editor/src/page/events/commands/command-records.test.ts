import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { commandLists } from "./command-records";

it("lets the author tell the beds of one room apart", () => {
  const project = createSmallProject();
  const [map] = project.maps;
  const bed = { ...map!.events[0]!, id: "bed", name: "Bed", x: 1, y: 2 };
  const events = [bed, { ...bed, id: "bed-2", x: 4 }, { ...bed, id: "stove", name: "Stove" }];
  const { events: choices } = commandLists({ ...project, maps: [{ ...map!, name: "Attic", events }] });
  expect(choices.map(({ name }) => name)).toEqual([
    "Bed (Attic, x 1, y 2)",
    "Bed (Attic, x 4, y 2)",
    "Stove (Attic)",
  ]);
});

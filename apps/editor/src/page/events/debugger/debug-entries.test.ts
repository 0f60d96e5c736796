import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { debugEntries, debugSteps, touchedBy } from "./debug-entries";

const set = (switchId: string): EventCommand => ({ type: "setSwitch", switchId, value: true });

it("visits every branch, and lists each switch and variable once", () => {
  const steps = debugSteps([
    {
      type: "conditional",
      condition: { type: "timer", running: true },
      thenCommands: [set("b")],
      elseCommands: [set("a"), set("b")],
    },
    { type: "numberInput", variableId: "v", digits: 1 },
  ]);
  expect(steps).toHaveLength(5);
  expect(touchedBy(steps.slice(0, 2))).toEqual({ switches: ["b"], variables: [] });
  expect(touchedBy(steps)).toEqual({ switches: ["b", "a"], variables: ["v"] });
});

it("lists the pages of all maps, then the common events", () => {
  const project = createSmallProject();
  const entries = debugEntries(project);
  const [map] = project.maps;
  const [event] = map!.events;
  expect(entries[1]).toMatchObject({
    key: `${map!.id}:${event!.id}:1`,
    label: `${map!.name} · ${event!.name} · page 2`,
  });
  expect(entries.at(-1)?.key).toBe(`common:${project.commonEvents.at(-1)!.id}`);
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCondition } from "@halvane/shared/model/conditions";
import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import { PageConditions } from "./page-conditions";

const isOpen: EventCondition = { type: "self-switch", key: "A", value: true };

it.each<[pages: EventCondition[][], pageIndex: number, isWarned: boolean]>([
  [[[isOpen], [isOpen]], 0, true],
  [[[isOpen]], 0, true],
  [[[isOpen], []], 0, false],
  [[[isOpen], [isOpen]], 1, false],
])("warns if the event disappears when no page applies: %j, page %i", (pages, pageIndex, isWarned) => {
  const bundle = createSmallProject();
  const [map] = bundle.maps;
  const [door] = map!.events;
  const event = { ...door!, pages: pages.map((conditions) => ({ ...door!.pages[0]!, conditions })) };
  const place = { mapId: map!.id, eventId: event.id, pageIndex };
  const shown = renderToStaticMarkup(
    <PageConditions {...{ bundle, event, place }} page={event.pages[pageIndex]!} />,
  );
  expect(shown.includes("the event isn&#x27;t there")).toBe(isWarned);
});

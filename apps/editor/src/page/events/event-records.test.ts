import type { AnimationClip } from "@halvane/shared/model/animations";
import { MapEventSchema } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import { newCommonEvent } from "./common/new-common-event";
import { copyOfEvent, newEvent, nextPage } from "./event-records";
import { setGraphic } from "./page-graphic";

it("copies an event with a name that can be saved, and keeps it on the map", () => {
  const event = { ...newEvent(), name: "n".repeat(120), x: 9 };
  const copy = copyOfEvent(event, { width: 10 });
  expect(MapEventSchema.parse(copy)).toEqual(copy);
  expect(copy).toMatchObject({ name: expect.stringMatching(/n Copy$/), x: 9 });
  expect(copyOfEvent(event, { width: 20 }).x).toBe(10);
});

it("gives a new page the look of the one on show, but not its action", () => {
  const event = newEvent();
  const look = { spriteAssetId: "asset-door", shadowAssetId: "asset-shadow" };
  const page = nextPage(event, { ...event.pages[0]!, ...look, animationAction: "open" });
  expect(page).toEqual({ ...event.pages[0], ...look, id: page.id, name: "Page 2" });
});

it("shows the graphic that was chosen last, whatever animation set was there before", () => {
  const clips = [
    { assetId: "asset-elder" },
    { assetId: "asset-tobble-idle", ownerId: "tobble" },
  ] as AnimationClip[];
  const page = { ...newEvent().pages[0]!, animationSetId: "shambler", animationAction: "walk" };
  setGraphic(page, "asset-tobble-idle", clips);
  expect(page).toMatchObject({ spriteAssetId: "asset-tobble-idle", animationSetId: "tobble" });
  setGraphic(page, "asset-elder", clips);
  expect(page).toMatchObject({ animationSetId: "asset-elder", animationAction: "walk" });
  setGraphic(page, "", clips);
  expect(Object.keys(page)).toEqual(Object.keys(newEvent().pages[0]!));
});

it("numbers common events, and skips numbers that are taken", () => {
  expect(newCommonEvent([])).toMatchObject({ id: "common-event-1", name: "Common Event 1" });
  const taken = [{ id: "common-event-1" }, { id: "common-event-3" }];
  expect(newCommonEvent(taken)).toMatchObject({ id: "common-event-4", name: "Common Event 4" });
});

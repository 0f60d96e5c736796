import type { AnimationClip } from "@halvane/shared/model/animations";
import { MapEventSchema } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import { newCommonEvent } from "./common/new-common-event";
import { copyOfEvent, newEvent, nextPage } from "./event-records";
import { nameOfNoGraphic, setGraphic } from "./page-graphic";

it("copies an event with a name that can be saved, and keeps it on the map", () => {
  const event = { ...newEvent(), name: "n".repeat(120), x: 9 };
  const copy = copyOfEvent(event, { width: 10 });
  expect(MapEventSchema.parse(copy)).toEqual(copy);
  expect(copy).toMatchObject({ name: expect.stringMatching(/n Copy$/), x: 9 });
  expect(copyOfEvent(event, { width: 20 }).x).toBe(10);
});

/** A sheet with clips for these actions. */
const clipsOf = (assetId: string, ...actions: string[]) =>
  actions.map((action, frame) => ({ assetId, action, frames: [{ frame }] })) as AnimationClip[];

it.each<[what: string, actions: string[], shown: string | undefined, next: string | undefined]>([
  ["somebody who stands still", ["idle", "walk", "wave"], "wave", undefined],
  ["a door that is open", ["closed", "opening"], "closed", "opening"],
  ["a chest that stays open", ["closed", "opening"], "opening", "opening"],
  ["the same piece of furniture", ["armchair", "bench"], "bench", "bench"],
])("gives a new page the look of the one on show: %s", (_what, actions, shown, next) => {
  const event = newEvent();
  const look = { spriteAssetId: "asset-own", shadowAssetId: "asset-shadow" };
  const before = { ...event.pages[0]!, ...look, ...(shown && { animationAction: shown }) };
  const page = nextPage(event, before, clipsOf("asset-own", ...actions));
  expect(page).toEqual({
    ...event.pages[0],
    ...look,
    ...(next && { animationAction: next }),
    id: page.id,
    name: "Page 2",
  });
});

it("shows the graphic that was chosen last, whatever animation set was there before, in a pose that it has", () => {
  const clips = [
    ...clipsOf("asset-elder", "idle", "walk"),
    ...clipsOf("asset-tobble-idle", "idle", "walk").map((clip) => ({ ...clip, ownerId: "tobble" })),
    ...clipsOf("asset-door", "closed", "opening"),
    ...clipsOf("asset-torch", "unlit", "lit"),
  ];
  const page = { ...newEvent().pages[0]!, animationSetId: "shambler", animationAction: "walk" };
  setGraphic(page, "asset-tobble-idle", clips);
  expect(page).toMatchObject({ spriteAssetId: "asset-tobble-idle", animationSetId: "tobble" });
  setGraphic(page, "asset-elder", clips);
  expect(page).toMatchObject({ animationSetId: "asset-elder", animationAction: "walk" });
  setGraphic(page, "asset-door", clips);
  expect(page).toMatchObject({ animationSetId: "asset-door", animationAction: "closed" });
  setGraphic(page, "asset-torch", clips);
  expect(page.animationAction).toBe("unlit");
  setGraphic(page, "asset-elder", clips);
  expect(page.animationAction).toBeUndefined();
  setGraphic(page, "", clips);
  expect(Object.keys(page)).toEqual(Object.keys(newEvent().pages[0]!));
});

it("numbers common events, and skips numbers that are taken", () => {
  expect(newCommonEvent([])).toMatchObject({ id: "common-event-1", name: "Common Event 1" });
  const taken = [{ id: "common-event-1" }, { id: "common-event-3" }];
  expect(newCommonEvent(taken)).toMatchObject({ id: "common-event-4", name: "Common Event 4" });
});

it.each<[graphics: string, pageNumber: number, shown: string]>([
  ["- -", 1, "None"],
  ["- - sprouts", 1, "As on Page 3"],
  ["- sprouts", 2, "None"],
  ["mounds sprouts -", 3, "Unchanged"],
  ["mounds sprouts", 1, "As on Page 2"],
])("tells what a page without a graphic shows: %s, page %i", (graphics, pageNumber, shown) => {
  const event = newEvent();
  event.pages = graphics.split(" ").map((graphic, index) => ({
    ...event.pages[0]!,
    name: `Page ${index + 1}`,
    ...(graphic !== "-" && { spriteAssetId: graphic }),
  }));
  expect(nameOfNoGraphic(event, event.pages[pageNumber - 1]!, [])).toBe(shown);
});

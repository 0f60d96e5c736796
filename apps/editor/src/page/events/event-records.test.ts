import { eventSprite } from "@halvane/shared/events/event-sprite";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { type MapEvent, MapEventSchema } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import { newCommonEvent } from "./common/new-common-event";
import { copyOfEvent, newEvent, nextPage } from "./event-records";
import {
  chooseCollision,
  NO_GRAPHIC,
  nameOfUnchosenGraphic,
  setAction,
  setGraphic,
  setGraphicOfPage,
} from "./page-graphic";

const mapOf = (width: number, ...events: MapEvent[]) => ({ width, height: 2, events });

it("places a copied event on a free cell inside the map, with a free name of valid length", () => {
  const event = { ...newEvent({ x: 1, y: 0 }), name: "n".repeat(120) };
  const copy = copyOfEvent(event, mapOf(3, event));
  expect(MapEventSchema.parse(copy)).toEqual(copy);
  expect(copy).toMatchObject({ name: expect.stringMatching(/n Copy$/), x: 2, y: 0 });
  const second = copyOfEvent(event, mapOf(3, event, copy));
  expect(second).toMatchObject({ name: expect.stringMatching(/n Copy 2$/), x: 0, y: 0 });
  expect(copyOfEvent(copy, mapOf(3, event, copy, second))).toMatchObject({
    name: expect.stringMatching(/n Copy 3$/),
    x: 2,
    y: 1,
  });
});

it("retargets a copied event's references to itself, and keeps those to other events", () => {
  const event = newEvent();
  event.pages[0]!.commands = [event.id, "guard"].map((eventId) => ({ type: "eraseEvent", eventId }));
  const copy = copyOfEvent(event, mapOf(10, event));
  expect(copy.pages[0]!.commands).toMatchObject([{ eventId: copy.id }, { eventId: "guard" }]);
  expect(event.pages[0]!.commands).toMatchObject([{ eventId: event.id }, { eventId: "guard" }]);
});

/** Builds an event with a page for each graphic. "-" means no choice, "none" means no graphic. */
function eventWith(graphics: string) {
  const event = newEvent();
  const { showsNothing: _none, ...page } = event.pages[0]!;
  event.pages = graphics.split(" ").map((graphic, index) => ({
    ...page,
    name: `Page ${index + 1}`,
    ...(graphic === "none" ? { showsNothing: true } : graphic !== "-" && { spriteAssetId: graphic }),
  }));
  return event;
}

const graphicsOf = ({ pages }: MapEvent) =>
  pages.map(({ spriteAssetId, showsNothing }) => spriteAssetId ?? (showsNothing ? "none" : "-")).join(" ");

/** Builds clips of these actions for a sprite sheet. */
const clipsOf = (assetId: string, ...actions: string[]) =>
  actions.map((action, frame) => ({ assetId, action, frames: [{ frame }] })) as AnimationClip[];

it("copies the look and collision of the shown page to a new page, and makes only open doors passable", () => {
  const gate = { ...newEvent().pages[0]!, spriteAssetId: "asset-gate", animationAction: "closed" };
  const event = { ...newEvent(), pages: [gate] };
  const doors = [{ id: "asset-gate", tags: ["door"] }] as Asset[];
  const closed = nextPage(event, { ...gate, trigger: "player-touch", commands: [{ type: "exitEvent" }] });
  expect(closed).toEqual({ ...gate, id: closed.id, name: "Page 2" });
  setAction(closed, "opening", doors);
  expect(nextPage(event, closed)).toMatchObject({ animationAction: "opening", collision: false });
  setAction(closed, "closed", doors);
  expect(closed.collision).toBe(true);
  setAction(closed, "opening", []);
  expect(closed.collision).toBe(true);
});

it.each<[before: string, pageNumber: number, chosen: string, after: string]>([
  ["amara amara bren amara", 1, "niko", "niko niko bren niko"],
  ["amara amara amara", 2, "niko", "amara niko amara"],
  ["amara amara", 1, "", "- amara"],
  ["amara amara -", 2, NO_GRAPHIC, "amara none -"],
  ["- amara", 1, "niko", "niko amara"],
  ["none - none -", 1, "niko", "niko niko none -"],
])(
  "changes the same graphic on other pages along with the first page: %s, page %i, '%s'",
  (before, pageNumber, chosen, after) => {
    const event = eventWith(before);
    setGraphicOfPage(event, pageNumber - 1, chosen, []);
    expect(graphicsOf(event)).toBe(after);
  },
);

it.each([
  ["- - bren amara none -", "niko niko bren niko none -"],
  ["none - amara", "niko niko amara"],
])("also replaces the event's own graphic on all pages that show it: %s", (before, after) => {
  const event = { ...eventWith(before), spriteAssetId: "amara" };
  setGraphicOfPage(event, 0, "niko", []);
  expect(graphicsOf(event)).toBe(after);
});

it("makes pages with a graphic solid, unless the author has set the collision", () => {
  const event = eventWith("none none none");
  const solid = () => event.pages.map(({ collision }) => (collision ? "x" : "-")).join("");
  const choose = (pageNumber: number, graphic: string) => {
    setGraphicOfPage(event, pageNumber - 1, graphic, []);
    return solid();
  };
  expect(solid()).toBe("---");
  expect(choose(1, "amara")).toBe("x--");
  expect(choose(2, "")).toBe("xx-");
  expect(choose(3, "")).toBe("xxx");
  expect(choose(2, NO_GRAPHIC)).toBe("x--");
  chooseCollision(event.pages[1]!, true);
  chooseCollision(event.pages[0]!, false);
  expect(choose(2, "bren")).toBe("-xx");
  expect(choose(2, NO_GRAPHIC)).toBe("-x-");
  expect(choose(1, "niko")).toBe("-x-");
});

it("shows a character on all pages if the graphic is chosen last", () => {
  const event = newEvent();
  const addPage = () => event.pages.push(nextPage(event, event.pages.at(-1)!));
  const seen = () => event.pages.map((page) => eventSprite(event, page, () => true).spriteAssetId ?? "none");
  addPage();
  addPage();
  expect(seen()).toEqual(["none", "none", "none"]);
  setGraphicOfPage(event, 0, "niko", []);
  expect(seen()).toEqual(["niko", "niko", "niko"]);
  expect(event.pages.every(({ collision }) => collision)).toBe(true);
  // Pages after one on which the character is gone start without the character.
  setGraphicOfPage(event, 2, NO_GRAPHIC, []);
  addPage();
  expect(graphicsOf(event)).toBe("niko niko none none");
});

it("shows the newly chosen graphic in a valid pose, whatever the animation set was before", () => {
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
  setGraphic(page, NO_GRAPHIC, clips);
  expect(page).toEqual({ ...newEvent().pages[0]!, id: page.id });
});

it("numbers common events, and skips numbers that are in use", () => {
  expect(newCommonEvent([])).toMatchObject({ id: "common-event-1", name: "Common Event 1" });
  const taken = [{ id: "common-event-1" }, { id: "common-event-3" }];
  expect(newCommonEvent(taken)).toMatchObject({ id: "common-event-4", name: "Common Event 4" });
});

it.each<[graphics: string, pageNumber: number, shown: string | undefined]>([
  ["- -", 1, undefined],
  ["- - sprouts", 1, "As on Page 3"],
  ["- sprouts", 2, undefined],
  ["mounds sprouts -", 3, "Unchanged"],
  ["mounds none -", 3, "Unchanged"],
  // The author can also choose "None" for a page on which something will be gone, before it has a graphic.
  ["none -", 2, "Unchanged"],
  ["mounds none", 2, "Unchanged"],
  ["mounds sprouts", 1, "As on Page 2"],
])("names the graphic that a page inherits: %s, page %i", (graphics, pageNumber, shown) => {
  const event = eventWith(graphics);
  expect(nameOfUnchosenGraphic(event, event.pages[pageNumber - 1]!, [])).toBe(shown);
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { describe, expect, it } from "vitest";
import { resolveEventVisual } from "./event-visuals";

/** An event that looks like the small project's hero, whose sheet has idle, walk and attack clips. */
function heroEvent(change: { facing?: "up" | "left"; animationAction?: string; animationSetId?: string }) {
  const bundle = createSmallProject();
  const event = structuredClone(bundle.maps[0]!.events[0]!);
  event.pages = [{ ...event.pages[0]!, conditions: [] }];
  delete event.pages[0]!.spriteAssetId;
  delete event.pages[0]!.animationSetId;
  delete event.pages[0]!.animationAction;
  return { bundle, event: { ...event, spriteAssetId: "asset-hero", ...change } };
}

describe("an event on the map", () => {
  it.each([
    ["its idle clip in the direction it faces", { facing: "left" as const }, "clip-hero-idle-west"],
    [
      "the clip of its action",
      { facing: "up" as const, animationAction: "attack" },
      "clip-hero-attack-north",
    ],
    [
      "its idle clip if its action has no clip",
      { facing: "up" as const, animationAction: "fly" },
      "clip-hero-idle-north",
    ],
    ["its sprite when the animation set is unknown", { animationSetId: "set-gone" }, "clip-hero-idle-south"],
  ])("shows %s", (_, change, clipId) => {
    const { bundle, event } = heroEvent(change);
    expect(resolveEventVisual(event, bundle)).toMatchObject({ assetId: "asset-hero", clipId });
  });

  it.each([
    ["ends, if the clip holds it", { loop: false, holdFinalFrame: true }, 7],
    ["begins, if the clip returns to it", { loop: false, holdFinalFrame: false }, 5],
    ["begins, if the clip loops", { loop: true, holdFinalFrame: true }, 5],
  ])("shows the frame on which its clip %s", (_, change, shown) => {
    const { bundle, event } = heroEvent({ animationAction: "attack" });
    const animations = bundle.animations.map((clip) => ({
      ...clip,
      ...change,
      frames: [5, 7].map((frame) => ({ ...clip.frames[0]!, frame })),
    }));
    expect(resolveEventVisual(event, { ...bundle, animations })).toMatchObject({ frame: shown });
  });

  it("shows its walk clip if the sheet has no others", () => {
    const { bundle, event } = heroEvent({ facing: "left" });
    const animations = bundle.animations.filter(({ action }) => action === "walk");
    expect(resolveEventVisual(event, { ...bundle, animations })).toMatchObject({
      clipId: "clip-hero-walk-west",
    });
  });

  it("shows the first frame of a sheet without clips", () => {
    const { bundle, event } = heroEvent({});
    expect(resolveEventVisual(event, { ...bundle, animations: [] })).toEqual({
      assetId: "asset-hero",
      frame: 0,
    });
  });

  it("shows the picture of another page if the active page's picture is missing", () => {
    const { bundle, event } = heroEvent({});
    const { spriteAssetId, ...plain } = event;
    const gone = { ...event.pages[0]!, spriteAssetId: "asset-gone" };
    const animationSetId = "set-hero";
    const pages = [gone, { ...event.pages[0]!, spriteAssetId, animationSetId }, event.pages[0]!];
    const animations = bundle.animations.map((clip) => ({ ...clip, ownerId: animationSetId }));
    expect(resolveEventVisual({ ...plain, pages }, { ...bundle, animations })).toMatchObject({
      clipId: "clip-hero-idle-south",
    });
  });

  it("shows the picture of its first page, marked as absent, if no page applies at the start of a game", () => {
    const { bundle, event } = heroEvent({});
    expect(resolveEventVisual(event, bundle)).not.toHaveProperty("absent");
    event.pages[0]!.conditions = [{ type: "self-switch", key: "A", value: true }];
    expect(resolveEventVisual(event, bundle)).toMatchObject({ assetId: "asset-hero", absent: true });
    expect(resolveEventVisual({ ...event, spriteAssetId: "asset-gone" }, bundle)).toBeUndefined();
  });
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import type { EventSpritePreview } from "../events/event-sprites";
import { resolveEventVisual } from "../events/event-visuals";
import { drawMap } from "./draw-view";
import type { MapChunks } from "./map-chunks";

const PORT = { left: 0, top: 0, width: 320, height: 320, scale: 1 };
const CELLS = { grid: { frameWidth: 16, frameHeight: 16, columns: 1 }, origin: { x: 8, y: 16 } };

it("draws events above characters over roofs and tabletops, as the game does", () => {
  const bundle = createSmallProject();
  const [person, bottle] = bundle.maps[0]!.events.map((event) => ({ ...event, spriteAssetId: "asset-hero" }));
  bottle!.pages = [{ ...person!.pages[0]!, priority: "above" }];

  const drawn: string[] = [];
  const canvas = { drawImage: (image: string) => drawn.push(image) };
  const context = new Proxy(canvas as unknown as CanvasRenderingContext2D, {
    get: (target, key) => Reflect.get(target, key) ?? (() => undefined),
  });
  const chunks = { beginFrame() {}, endFrame: () => true, isEmpty: (plane: string) => drawn.push(plane) };
  const figureOf = (event: MapEvent) => ({
    visual: resolveEventVisual(event, bundle)!,
    preview: { ...CELLS, image: event === bottle ? "bottle" : "person" } as unknown as EventSpritePreview,
  });
  const map = { ...bundle.maps[0]!, events: [bottle!, person!] };
  const scene = { map, figureOf, showGrid: false, showCollision: false, showRegions: false };
  drawMap(context, chunks as unknown as MapChunks, scene, PORT);
  expect(drawn).toEqual(["below", "person", "above", "bottle"]);
});

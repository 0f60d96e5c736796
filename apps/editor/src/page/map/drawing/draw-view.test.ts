import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { mapIndex } from "@halvane/shared/maps/cells";
import { newLayer } from "@halvane/shared/maps/layers";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import type { EventSpritePreview } from "../events/event-sprites";
import { resolveEventVisual } from "../events/event-visuals";
import { drawMap } from "./draw-view";
import type { MapChunks } from "./map-chunks";

const MARKER = "#ffd166dd";
const PORT = { left: 0, top: 0, width: 320, height: 320, scale: 1 };
const CELLS = { grid: { frameWidth: 16, frameHeight: 16, columns: 1 }, origin: { x: 8, y: 16 } };

it("draws events above characters, markers on a bookcase and outlines of hidden characters over the foreground", () => {
  const bundle = createSmallProject();
  const [person, bottle] = bundle.maps[0]!.events.map((event) => ({ ...event, spriteAssetId: "asset-hero" }));
  bottle!.pages = [{ ...person!.pages[0]!, priority: "above" }];
  const sign: MapEvent = { ...person!, id: "event-sign", x: 0, y: 0 };
  const book: MapEvent = { ...person!, id: "event-book", x: 1, y: 0 };

  const drawn: string[] = [];
  const canvas = {
    fillStyle: "",
    drawImage: (image: string) => drawn.push(image),
    fillRect: () => drawn.push(canvas.fillStyle),
    strokeRect: () => drawn.push("outline"),
  };
  const context = new Proxy(canvas as unknown as CanvasRenderingContext2D, {
    get: (target, key) => Reflect.get(target, key) ?? (() => undefined),
  });
  const chunks = { beginFrame() {}, endFrame: () => true, isEmpty: (plane: string) => drawn.push(plane) };
  const figureOf = (event: MapEvent) =>
    event === sign || event === book
      ? undefined
      : {
          visual: resolveEventVisual(event, bundle)!,
          preview: {
            ...CELLS,
            image: event === bottle ? "bottle" : "person",
          } as unknown as EventSpritePreview,
        };
  const bare = { ...bundle.maps[0]!, backgroundColor: "background", events: [bottle!, person!, sign, book] };
  const foreground = newLayer(bare, { id: "layer-top", name: "Foreground", role: "foreground" });
  foreground.data[1] = 0;
  foreground.data[mapIndex(bare, person!.x, person!.y)] = 0;
  const map = { ...bare, layers: [...bare.layers, foreground] };
  const scene = { map, figureOf, showGrid: false, showCollision: false, showRegions: false };
  drawMap(context, chunks as unknown as MapChunks, scene, PORT);
  const below = ["background", "below", MARKER, "outline", "person", "outline"];
  expect(drawn).toEqual([...below, "above", MARKER, "outline", "bottle", "outline", "outline"]);
});

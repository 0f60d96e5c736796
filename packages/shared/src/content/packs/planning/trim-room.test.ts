/*
 * Checks that a trim is laid over a finished room without changing which cells block, and that an
 * unknown scenery piece is reported as a problem. Both tests share one small tileset plan and
 * differ only in the piece that the room's trim names.
 */
import { expect, test } from "vitest";
import { createMap } from "../../../maps/create-map";
import { addMapLayer } from "../../../maps/layers";
import { placeMapStamp } from "../../../maps/stamp-placement";
import { surface } from "../writing/materials";
import { sceneryPieces } from "../writing/scenery-pieces";
import { planGenreEnvironment } from "./environment/plan-environment";
import { planGenreStamp } from "./stamps";
import { trimRoom } from "./trim-room";

/**
 * Straw is a blocking foreground material, so it competes with the trim for the same layer. The 2
 * by 2 ridge supplies four numbered cells to pick from.
 */
const plan = planGenreEnvironment(
  {
    id: "tileset-test",
    name: "Test",
    materials: [
      surface("test-grass", "Grass", "#008000", "blades"),
      surface("test-straw", "Straw", "#808000", "shingles", { layer: "foreground", collision: true }),
    ],
  },
  [sceneryPieces("test")("ridge", "Ridge", "shelf", [2, 2])],
);
/**
 * In the trim "1.4" the digits count the piece's cells from 1, row by row, and the dot adds
 * nothing.
 */
const room = (piece: string) =>
  planGenreStamp(
    {
      id: "stamp-test",
      name: "Test",
      category: "Test",
      tilesetId: "tileset-test",
      layout: ["RRR"],
      legend: { R: { ground: "test-grass", over: "test-straw" } },
      trim: { piece, layout: ["1.4"] },
    },
    plan,
  );

test("a trim is drawn over the room's cells, which stay blocked", () => {
  const { stamp } = trimRoom(room("test-ridge"), plan);
  const bare = createMap("Test", 4, 4, "tileset-test");
  const map = addMapLayer(bare, { id: "above", name: "Above", role: "foreground" });
  const placed = placeMapStamp(map, stamp, 0, 0).map;
  // The first three entries are the top row, where the room was placed. The middle one still shows
  // straw because the trim has a dot there.
  const shown = placed.layers
    .at(-1)!
    .data.slice(0, 3)
    .map((id) => plan.tileset.tiles[id]?.name);
  expect(shown).toEqual(["Ridge 1,1", "Straw", "Ridge 2,2"]);
  // The fourth cell lies outside the three-cell room, so it shows that blocking stops at the
  // room's edge.
  expect(placed.collision.slice(0, 4)).toEqual([true, true, true, false]);
});

test("reports a trim whose scenery is missing from the tileset", () => {
  expect(trimRoom(room("test-gable"), plan).problems).toEqual(['No scenery is called "test-gable".']);
});

import { createContourTileset } from "@halvane/shared/fixtures/contour-tileset";
import { createMap } from "@halvane/shared/maps/create-map";
import { plainTile } from "@halvane/shared/maps/plain-tiles";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { copyPiece } from "./copied-piece";
import { pieceForTileset } from "./piece-for-tileset";

/** A tileset with a tile for each "terrain name". Tiles without a text are numbered. */
const tilesetOf = (id: string, ...texts: string[]): Tileset => ({
  ...createContourTileset(),
  id,
  tiles: texts.map((text, tileId) => {
    const [terrain, name] = text.split(" ");
    return { ...plainTile(tileId), ...(terrain && name && { terrain, name }) };
  }),
});

it.each([
  ["by name", ["oak Oak", "pine Pine"], ["pine Pine", "fir Fir", "oak Oak"], [2, 0]],
  [
    "by terrain if different objects have the same name",
    ["shop Door", "house Door"],
    ["house Door", "shop Door"],
    [1, 0],
  ],
  [
    "by id if several tiles have the same name and terrain",
    ["grass Grass", "grass Grass"],
    ["grass Grass", "grass Grass"],
    [0, 1],
  ],
  ["by id between the author's own tilesets", ["wall Wall", ""], ["", ""], [0, 1]],
])("finds tiles %s", (_, here, there, expected) => {
  const [from, to] = [tilesetOf("here", ...here), tilesetOf("there", ...there)];
  const map = createMap("Map", 2, 1, from.id, "map");
  map.layers[1]!.data = [0, 1];
  const piece = copyPiece(map, { mapId: map.id, x: 0, y: 0, width: 2, height: 1 })!;
  expect(pieceForTileset(piece, from, to, [])!.cells.layers["layer-details"]).toEqual(expected);
});

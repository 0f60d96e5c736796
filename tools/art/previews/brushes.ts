/*
 * For each selected tileset, builds a map, stamps the plot once per terrain brush with four plots
 * to a row, and writes a picture of it. The printed brush names follow the same order, left to
 * right and top to bottom.
 */
import { createStarterTilesets } from "@halvane/shared/content/starter/tilesets/starter-tilesets";
import { createMap } from "@halvane/shared/maps/create-map";
import { MapStroke } from "@halvane/shared/maps/map-stroke";
import { fillBlendGround } from "@halvane/shared/maps/terrain/materials";
import { paintAutotile } from "@halvane/shared/maps/terrain/paint-autotile";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import { writePreview } from "../drawing/shipped-picture";
import { mapPicture } from "../terrain/map-picture";

/**
 * `npx tsx tools/art/previews/brushes.ts` paints a new map for each tileset with all its terrain brushes: a road, a
 * square, a blob and a single cell. Pass words to show only tilesets whose id contains one of them.
 */
const PLOT = [
  "..........",
  ".####.....",
  ".####..#..",
  ".####.....",
  "....##....",
  ".....####.",
  "..#...##..",
  "..#.......",
  "..######..",
  "..........",
];
const PLOTS_PER_ROW = 4;
const words = process.argv.slice(2);

for (const tileset of createStarterTilesets()) {
  if (words.length > 0 && !words.some((word) => tileset.id.includes(word))) continue;
  // One tile stands for each group: the one with mask 255 if there is one, otherwise the first.
  const brushes = [...tilesetLookup(tileset).groups].map(
    ([, tiles]) => tiles.find((tile) => tile.autotileMask === 255) ?? tiles[0]!,
  );
  const rows = Math.ceil(brushes.length / PLOTS_PER_ROW);
  // The 10 here and in the offsets below is the side of PLOT, so a plot of another size needs all
  // of them changed.
  const empty = createMap("Brushes", PLOTS_PER_ROW * 10, rows * 10, tileset.id);
  const stroke = new MapStroke(fillBlendGround(empty, tileset), tileset);
  brushes.forEach((brush, index) => {
    const left = (index % PLOTS_PER_ROW) * 10;
    const top = Math.floor(index / PLOTS_PER_ROW) * 10;
    PLOT.forEach((row, y) => {
      [...row].forEach((mark, x) => {
        if (mark !== "#") return;
        // Each cell is handed stroke.map anew, so paintAutotile can take the cells painted before
        // it into account.
        stroke.paintTiles(
          "layer-ground",
          paintAutotile(stroke.map, "layer-ground", left + x, top + y, brush, tileset),
        );
      });
    });
  });
  console.log(brushes.map(({ name }) => name).join(", "));
  console.log(writePreview(`brushes/${tileset.id}`, mapPicture(stroke.map)));
}

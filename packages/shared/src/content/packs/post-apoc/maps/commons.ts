/*
 * Draws the settlement where play begins as text, one character for each cell, and joins it to the
 * pack's other three maps. The shared COMMONS legend supplies walls, ground and furniture, and the
 * map's own capitals add three doors, three people, a fire and a crate. A door names its target
 * map and the cell to arrive at, so the two directions of a passage are kept in different files.
 * Moving a row or column here means adjusting the doors in the other maps that lead back.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { COMMONS, cell } from "../legends";
import { crate, FIRE } from "../things";

/**
 * objectSheet supplies the doors' sprite ids, and person fills the E, T and C cells.
 */
const { objectSheet, person } = packThings("post-apoc");

/**
 * Cells count from 0, across then down. H is at (10, 2) and the Longhouse leads back to (10, 3); G
 * is at (35, 17) and Old Town leads back to (34, 17); D is at (1, 24) and the Underworks lead back
 * to (2, 24). Arrivals are therefore next to a door, not on it. The doors copy the "." cell to
 * keep dirt beneath them. The wall-run room is 10 by 3, so at (24, 1) it spans columns 24 to 33 of
 * rows 1 to 3, which are left open for it.
 */
export const COMMONS_MAP: GenreMapSpec = {
  id: "map-post-apoc-commons",
  name: "The Commons",
  template: "town",
  tilesetId: "tileset-post-apoc-commons",
  backgroundColor: "#1a150f",
  tags: ["post-apocalyptic", "settlement", "hub"],
  music: track("commons"),
  battleMusic: track("raid"),
  ambience: track("cookfire"),
  layout: drawing(`
    ####################################
    #........#L#.......................#
    #........#H#.......................#
    #.........===......................#
    #.....qqq.===.....qqqqqqqq.........#
    #.....qqq.===.....qqqqqqqq.........#
    #.....qqq.===.....qqqqqqqq.........#
    #.b...p...===...........b...p......#
    #.........===......................#
    #..t.t.t..===....E........t.t.t....#
    #.........===......................#
    #..s.s....===..........s.s.........#
    #==================================#
    #==================================#
    #..b......===..........b...........#
    #..N......===....T.............p...#
    #.........===......................#
    #..s.s....===..........s.s.........G
    #.........===......................#
    #..K......===....C.........t.t.....#
    #.....qqq.===......................#
    #.....qqq.===.....qqqqqqq..........#
    #.....qqq.===.....qqqqqqq..........#
    #..p...b..===..........p...b.......#
    #D........===......................#
    ####################################
    `),
  legend: {
    ...COMMONS,
    N: cell("packed-dirt", FIRE),
    K: cell(
      "packed-dirt",
      crate(
        "The road box. Take what the road will cost you, and put it back when you can. You take 24 tokens.",
      ),
    ),
    H: {
      ...COMMONS["."],
      door: {
        id: "commons-longhouse-door",
        name: "Longhouse Door",
        spriteAssetId: objectSheet("commons-gate"),
        to: { mapId: "map-post-apoc-longhouse", x: 10, y: 17 },
      },
    },
    G: {
      ...COMMONS["."],
      door: {
        id: "commons-oldtown-gate",
        name: "East Gate to Old Town",
        spriteAssetId: objectSheet("barricade-gate"),
        to: { mapId: "map-post-apoc-old-town", x: 2, y: 12 },
      },
    },
    D: {
      ...COMMONS["."],
      door: {
        id: "commons-deep-hatch",
        name: "Hatch to the Underworks",
        spriteAssetId: objectSheet("barricade-gate"),
        to: { mapId: "map-post-apoc-deep", x: 18, y: 24 },
      },
    },
    E: cell(
      "packed-dirt",
      person(
        "commons-elder",
        "Maud",
        "elder",
        "Three doors, none of them locked. North, the longhouse and a bed. East, Old Town. Southwest, the hatch to the " +
          "Underworks. I was born down there. Press F5 before you go anywhere: it saves. And learn Old Town first. Those " +
          "who do come back up.",
      ),
    ),
    T: cell(
      "packed-dirt",
      person(
        "commons-trader",
        "Pell",
        "trader",
        "I take scrap, steel, and batteries that still bite. Not today: the cart's empty until the road dries. " +
          "Hold on to any dressings you find. Down that hatch they're worth more than money.",
      ),
    ),
    C: cell(
      "packed-dirt",
      person(
        "commons-watcher",
        "Ines",
        "watcher",
        "The night of the frost, something came up through Old Town. It walked right round our wall, shutting every " +
          "gate we'd left open. I could hear its keys. Nobody should go looking for it tired. And when an arm goes back, hold F.",
      ),
    ),
  },
  rooms: [{ stampId: "stamp-post-apoc-wall-run", x: 24, y: 1 }],
};

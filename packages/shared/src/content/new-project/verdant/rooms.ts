/*
 * Lays out furnished rooms, the catacombs and the arena through a MapPainter. The layouts share
 * one order: walls are painted and blocked, walkable space is opened in them, and stamps come last
 * so that the collision of furniture is not cleared again. Interiors choose their furniture by map
 * id, while the other two layouts use mostly fixed coordinates.
 */
import type { MapPainter, Point } from "./map-painter";

type Furnishing = readonly [key: string, x: number, y: number];

const EVENT_PLACES: Readonly<Record<string, readonly Furnishing[]>> = {
  "map-shop": [
    ["event-shop-niko", 11, 7],
    ["prop-shop-coop-crates", 4, 9],
    ["prop-shop-rations", 13, 9],
  ],
  "map-healer": [
    ["prop-clinic-aid", 12, 9],
    ["prop-clinic-poster", 5, 2],
  ],
  "map-forge": [
    ["prop-forge-tools", 4, 8],
    ["prop-forge-armory", 13, 9],
  ],
  "map-meeting-hall": [
    ["prop-hall-banner", 9, 2],
    ["prop-hall-memorial", 14, 9],
  ],
};

/**
 * Positions based on width stay near the right wall: width - 5 is column 13 in a room 18 cells
 * wide. The order matters where pieces overlap, since stamp moves on to another layer when cells
 * are taken; the home's rug is therefore listed before its table. Unknown ids get the shop
 * furniture.
 */
function furnishings(mapId: string, width: number): readonly Furnishing[] {
  switch (mapId) {
    case "map-home":
      return [
        ["whole-round-rug", 8, 6],
        ["bed", 3, 3],
        ["fireplace", width - 5, 1],
        ["table", 11, 7],
        ["books", 2, 8],
        ["chest", 6, 4],
        ["lantern", 7, 2],
      ];
    case "map-forge":
      return [
        ["forge-hearth", width - 5, 2],
        ["tool-rack", 3, 2],
        ["barrel", 8, 8],
        ["crate-pile", 8, 2],
      ];
    case "map-meeting-hall":
      return [
        ["whole-red-rug", 8, 6],
        ["council-table", 8, 3],
        ["books", 2, 8],
        ["aid-crate", width - 6, 10],
      ];
    case "map-healer":
      return [
        ["whole-round-rug", 9, 7],
        ["clinic-bed", 3, 3],
        ["clinic-bed", 3, 8],
        ["medicine-cabinet", width - 4, 2],
        ["table", 10, 3],
      ];
    default:
      return [
        ["shop-counter", 10, 4],
        ["market-produce", 3, 3],
        ["barrel", 6, 8],
        ["whole-round-rug", 8, 8],
      ];
  }
}

/** A furnished room with its doorway in the south. */
export function paintInterior(painter: MapPainter): void {
  const { map, width, height } = painter;
  for (const [id, x, y] of EVENT_PLACES[map.id] ?? []) painter.moveEvent(id, x, y);
  painter.rect(0, 0, width, 3, "wall");
  painter.rect(0, 0, 1, height, "wall");
  painter.rect(width - 1, 0, 1, height, "wall");
  painter.blockRect(0, 0, width, 3);
  painter.rect(0, height - 2, width, 2, "wall");
  painter.blockRect(0, height - 2, width, 2);
  // Must follow the bottom wall, because it opens columns 8 to 10 of that wall again, along with
  // the row above it.
  painter.room(8, height - 3, 3, 3);
  // Repaints the area between the walls, for example rows 3 to 11 at a height of 14. It changes no
  // collision.
  if (map.id === "map-forge") painter.rect(1, 3, width - 2, height - 5, "floor");
  for (const [key, x, y] of furnishings(map.id, width)) painter.stamp(key, x, y);
}

/** Left, top, width and height: three halls with their side chambers, and the passage that joins them. */
const CATACOMB_ROOMS: readonly (readonly [number, number, number, number])[] = [
  [1, 9, 12, 10],
  [4, 19, 8, 7],
  [12, 13, 18, 3],
  [16, 9, 10, 10],
  [17, 19, 12, 7],
  [30, 8, 11, 11],
  [31, 19, 9, 7],
];
const CATACOMB_PILLARS: readonly Point[] = [
  [16, 8],
  [24, 8],
  [30, 7],
  [30, 15],
];
const CATACOMB_LANTERNS: readonly Point[] = [
  [3, 7],
  [10, 7],
  [19, 7],
  [22, 7],
  [34, 6],
  [39, 17],
];

/** Seven rooms that open into one another, with paved middles. */
export function paintCatacombs(painter: MapPainter): void {
  painter.moveEvent("prop-catacombs-brazier-west", 7, 10);
  painter.moveEvent("prop-catacomb-archive", 26, 24);
  painter.rect(0, 0, painter.width, painter.height, "wall");
  painter.blockRect(0, 0, painter.width, painter.height);
  // The rooms touch instead of overlapping: the first covers rows 9 to 18 and the second starts at
  // row 19, so the player can step from one into the other. Moving a room by one cell can close
  // such an opening.
  for (const room of CATACOMB_ROOMS) painter.room(...room);
  painter.rect(5, 12, 6, 4, "stone");
  painter.rect(18, 12, 6, 4, "stone");
  painter.rect(32, 12, 4, 5, "stone");
  painter.stamp("crypt", 1, 11);
  painter.stamp("stairs", 36, 10);
  painter.stampAll("pillar", CATACOMB_PILLARS);
  painter.stamp("broken-wall", 18, 24);
  painter.stamp("table", 5, 23);
  painter.stamp("shrine", 19, 9);
  painter.stamp("chest", 38, 24);
  painter.stampAll("lantern", CATACOMB_LANTERNS);
}

/** The oval hall of the last battle. */
export function paintArena(painter: MapPainter): void {
  const { width, height } = painter;
  painter.rect(0, 0, width, height, "wall");
  painter.blockRect(0, 0, width, height);
  for (let y = 2; y < height - 2; y++) {
    for (let x = 2; x < width - 2; x++) {
      // An ellipse around (14, 10) with radii 12 and 8: (14, 2) is exactly on the rim and opens,
      // while (13, 2) stays wall. Single-cell rooms are used because oval would paint the floor
      // but leave it blocked.
      if (((x - 14) / 12) ** 2 + ((y - 10) / 8) ** 2 <= 1) painter.room(x, y, 1, 1);
    }
  }
  painter.oval(14, 10, 5, 4, "stone");
  // The two strips widen the tips of the paved oval from one cell to three. Like the oval, they
  // change the ground and not the collision.
  painter.rect(9, 9, 11, 3, "stone");
  painter.rect(13, 6, 3, 9, "stone");
  painter.stamp("shrine", 13, 2);
  painter.stampAll("pillar", [
    [5, 4],
    [22, 4],
    [5, 13],
    [22, 13],
  ]);
  painter.stamp("stairs", 2, 8);
  painter.stampAll("lantern", [
    [11, 4],
    [17, 4],
  ]);
}

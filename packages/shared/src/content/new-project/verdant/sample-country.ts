/*
 * Paints the ground and scenery of four sample maps (village, farmland, forest, graveyard) onto
 * the painter that the caller passes in. Nothing is returned: the painter holds the result, and
 * the four painters don't depend on each other. Each starts with roads and areas of ground and
 * goes on to stamp objects by key. Positions are fixed cell coordinates, so a road, the house at
 * its end and the trees around it have to be moved together.
 */
import type { MapPainter, Point } from "./map-painter";

/** The village: a road across it, a paved square with the fountain, and lanes to the five doors. */
export function paintVillage(painter: MapPainter): void {
  painter.path(
    [
      [0, 15],
      [9, 14],
      [20, 14],
      [30, 15],
      [39, 14],
    ],
    1.6,
    "dirt",
  );
  // Each of the four house lanes ends two cells right of and five cells below the position of its
  // house's stamp. The cottage at (4, 6) has its lane end at (6, 11), the one at (30, 9) at (32,
  // 14). Move a house and its lane together.
  painter.path(
    [
      [6, 14],
      [6, 11],
    ],
    1,
    "dirt",
  );
  painter.path(
    [
      [32, 15],
      [32, 14],
    ],
    1,
    "dirt",
  );
  painter.path(
    [
      [12, 15],
      [10, 20],
      [9, 25],
    ],
    1.1,
    "dirt",
  );
  painter.path(
    [
      [27, 15],
      [28, 21],
      [30, 26],
    ],
    1.1,
    "dirt",
  );
  // Worn earth round the paving, so that its kerb meets one ground only.
  painter.oval(20, 14, 6.4, 5.9, "dirt");
  // Earth and paving are a pair: this covers columns 16 to 20, and the later stone covers columns
  // 17 to 19 of the same rows. One column of earth stays visible on each side, as long as the
  // stone comes second.
  painter.rect(16, 6, 5, 5, "dirt");
  painter.oval(20, 14, 5, 4.5, "stone");
  // Squares off the two ends of the paving where the road arrives: 20 - 5 = 15 and 20 + 5 = 25,
  // for rows 13 to 15.
  for (const x of [15, 25]) painter.rect(x, 13, 1, 3, "stone");
  painter.rect(17, 6, 3, 5, "stone");
  painter.stamp("pond-bean", 33, 2);
  painter.stamp("pond-cove", 0, 22);
  painter.stamp("cottage", 4, 6);
  painter.stamp("apothecary", 16, 3);
  painter.stamp("cottage", 30, 9);
  painter.stamp("forge", 7, 20);
  painter.stamp("apothecary", 28, 21);
  painter.stamp("fountain", 18, 10);
  painter.stampAll("oak", [
    [0, 0],
    [9, 0],
    [24, 0],
    [-2, 8],
    [36, 20],
    [19, 24],
    [14, 24],
    [36, 24],
  ]);
  painter.stampAll("maple", [
    [4, 0],
    [28, 2],
    [0, 17],
    [23, 25],
  ]);
  painter.stampAll("cypress", [
    [13, 1],
    [22, 1],
    [38, 6],
    [25, 19],
    [13, 19],
  ]);
  painter.stampAll("cherry", [
    [11, 7],
    [24, 6],
    [34, 16],
  ]);
  painter.stampAll("flowers", [
    [2, 12],
    [10, 11],
    [14, 8],
    [22, 7],
    [28, 12],
    [36, 11],
    [14, 20],
    [23, 20],
    [33, 27],
    [5, 18],
  ]);
  painter.stampAll("rocks", [
    [34, 7],
    [4, 26],
  ]);
  painter.stampAll("lantern", [
    [14, 10],
    [25, 14],
  ]);
}

/** A furrowed field with one kind of plant in it. */
function cropPlot(painter: MapPainter, crop: string, x: number, y: number): void {
  // The plot fills columns x to x + 3 and rows y to y + 3. The plant's stamp starts one cell
  // further in, so a plot at (3, 2) has its crop at (4, 3).
  painter.rect(x, y, 4, 4, "dirt");
  painter.stamp(crop, x + 1, y + 1);
}

export function paintFarmland(painter: MapPainter): void {
  painter.path(
    [
      [0, 14],
      [12, 14],
      [24, 15],
      [34, 14],
      [41, 14],
    ],
    1.4,
    "dirt",
  );
  // The lane leaves the road and runs north through the gap between the plots, which end at column
  // 11 and start again at column 18.
  painter.path(
    [
      [16, 14],
      [16, 9],
      [15, 5],
    ],
    1,
    "dirt",
  );
  // The yard is centered on (33, 20), which is again two cells right of and five below the
  // cottage's stamp at (31, 15).
  painter.oval(33, 20, 4.5, 3, "dirt");
  painter.stamp("cottage", 31, 15);
  painter.stamp("well", 37, 18);
  painter.stamp("table", 28, 20);
  // The constant assertion keeps each row a tuple of key, x and y. Without it, the three values
  // would share the type string or number, and the call below wouldn't compile.
  for (const [crop, x, y] of [
    ["wheat", 3, 2],
    ["cabbage", 8, 2],
    ["pumpkins", 18, 2],
    ["wheat", 23, 2],
    ["beans", 3, 7],
    ["wheat", 8, 7],
    ["cabbage", 18, 7],
    ["beans", 23, 7],
    ["pumpkins", 20, 19],
  ] as const) {
    cropPlot(painter, crop, x, y);
  }
  // The fence stands on row 11, just below the lower plots, which cover rows 7 to 10. Its pieces
  // start three cells apart, and the post at 27 continues that step after 24.
  painter.stampAll("fence", [
    [2, 11],
    [5, 11],
    [8, 11],
    [18, 11],
    [21, 11],
    [24, 11],
  ]);
  painter.stamp("farm-gate", 11, 10);
  painter.stamp("post", 27, 11);
  painter.stamp("chest", 13, 8);
  painter.stampAll("oak", [
    [30, 0],
    [37, 3],
    [0, 22],
    [11, 23],
    [37, 23],
  ]);
  painter.stampAll("maple", [
    [33, 6],
    [5, 18],
    [26, 23],
  ]);
  painter.stamp("rocks", 14, 18);
  painter.stamp("flowers", 28, 6);
  painter.stamp("lantern", 29, 16);
}

/**
 * Each entry names its own stamp, so unlike in the grove, a new entry doesn't change what the
 * others become.
 */
const FOREST_COVER: readonly (readonly [key: string, x: number, y: number])[] = [
  ["moss-island", 5, 9],
  ["ferns", 11, 10],
  ["root-drift", 18, 4],
  ["low-thicket", 34, 6],
  ["trail-verge", 2, 18],
  ["fallen-log", 8, 19],
  ["leaf-drift", 13, 19],
  ["worn-stones", 20, 26],
  ["moss-island", 30, 18],
  ["ferns", 35, 19],
  ["root-drift", 4, 23],
  ["leaf-drift", 28, 3],
  ["trail-verge", 17, 11],
  ["ferns", 2, 5],
  ["fallen-log", 24, 5],
  ["moss-island", 34, 24],
  ["leaf-drift", 6, 5],
  ["ferns", 13, 25],
  ["root-drift", 30, 22],
  ["trail-verge", 32, 12],
  ["leaf-drift", 0, 12],
  ["ferns", 27, 26],
  ["low-thicket", 9, 26],
  ["worn-stones", 22, 18],
  ["moss-island", 10, 4],
  ["leaf-drift", 36, 9],
  ["fallen-log", 37, 21],
  ["ferns", 20, 9],
  ["trail-verge", 25, 17],
  ["leaf-drift", 17, 21],
  ["root-drift", 36, 16],
  ["ferns", 7, 13],
  ["moss-island", 0, 25],
  ["leaf-drift", 24, 27],
  ["trail-verge", 12, 7],
  ["ferns", 32, 8],
];

/**
 * The order matters, because the index decides the kind of tree: inserting a point changes the
 * trees after it. Along the sides, no point lies between rows 8 and 18, which leaves room for the
 * road around row 15.
 */
const GROVE: readonly Point[] = [
  [0, 0],
  [4, -1],
  [8, 0],
  [12, -1],
  [16, 0],
  [20, -1],
  [24, 0],
  [28, -1],
  [32, 0],
  [36, -1],
  [38, 3],
  [-2, 4],
  [-2, 8],
  [38, 8],
  [-1, 18],
  [38, 19],
  [-2, 22],
  [0, 26],
  [4, 27],
  [8, 27],
  [12, 27],
  [16, 27],
  [26, 27],
  [30, 27],
  [34, 26],
  [38, 26],
  [6, 20],
  [11, 21],
  [27, 18],
  [28, 23],
  [7, 5],
  [12, 4],
  [20, 4],
  [33, 5],
  [36, 23],
  [15, 23],
];

export function paintForest(painter: MapPainter): void {
  painter.path(
    [
      [0, 15],
      [8, 16],
      [15, 14],
      [23, 15],
      [31, 14],
      [41, 15],
    ],
    1.4,
    "dirt",
  );
  painter.oval(29, 10, 4.5, 3.5, "dirt");
  painter.path(
    [
      [29, 13],
      [29, 15],
    ],
    1.1,
    "dirt",
  );
  // This path branches off the road and ends at (23, 22), inside the stone area that is laid next
  // and covers its end.
  painter.path(
    [
      [20, 15],
      [22, 19],
      [23, 22],
    ],
    0.8,
    "dirt",
  );
  painter.oval(23, 24, 3.8, 2.4, "stone");
  for (const [key, x, y] of FOREST_COVER) painter.stamp(key, x, y);
  painter.stamp("shrine", 22, 21);
  painter.stamp("arch", 15, 7);
  painter.stamp("lantern", 26, 21);
  painter.stamp("pond-bean", 3, 10);
  painter.stamp("pond-teardrop", 32, 20);
  // Index 0, 6, 12 and so on become maples, the others oaks. Every third point also gets a
  // cypress, three cells right and one up: index 3 at (12, -1) is an oak with a cypress at (15,
  // -2).
  GROVE.forEach(([x, y], index) => {
    painter.stamp(index % 6 === 0 ? "maple" : "oak", x, y);
    if (index % 3 === 0) painter.stamp("cypress", x + 3, y - 1);
  });
  painter.stamp("flowers", 26, 8);
  painter.stamp("rocks", 33, 11);
  painter.stamp("broken-wall", 18, 22);
}

export function paintGraveyard(painter: MapPainter): void {
  // Covers the whole map, whatever its size, so it has to come before the stone paths.
  painter.rect(0, 0, painter.width, painter.height, "dirt");
  painter.path(
    [
      [0, 14],
      [12, 14],
      [19, 14],
      [30, 14],
      [32, 9],
    ],
    1.2,
    "stone",
  );
  // Both ends lie on row 14 of the main path, which makes this a loop around the southern graves.
  painter.path(
    [
      [12, 14],
      [12, 21],
      [20, 23],
      [28, 21],
      [28, 14],
    ],
    0.85,
    "stone",
  );
  // Laid after the paths, so that the floor replaces the part of the road that crosses it.
  painter.oval(20, 12, 4.5, 3.8, "floor");
  painter.stamp("pillar", 19, 7);
  painter.stamp("crypt", 31, 5);
  painter.stamp("gate", 4, 10);
  painter.stampAll("grave", [
    [10, 9],
    [13, 9],
    [10, 5],
    [13, 5],
    [16, 4],
    [25, 4],
    [28, 8],
    [25, 17],
    [22, 18],
    [16, 17],
    [19, 18],
    [32, 18],
    [35, 18],
  ]);
  painter.stampAll("dead-tree", [
    [1, 2],
    [6, 3],
    [34, 10],
    [7, 18],
    [31, 22],
    [21, 0],
  ]);
  painter.stampAll("broken-wall", [
    [1, 20],
    [14, 25],
    [27, 1],
    [34, 2],
    [24, 25],
  ]);
  painter.stampAll("lantern", [
    [15, 11],
    [26, 11],
  ]);
  painter.stamp("rocks", 3, 24);
  painter.stamp("flowers", 29, 11);
}

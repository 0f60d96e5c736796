/*
 * Builds a project in memory whose first map is a meadow, saves it to a temporary folder, and
 * helps tests open that folder and look at the result. A test normally calls writeMapProject,
 * passes the returned root to openProjectFolder, clicks at points from meadowCell and then checks
 * the saved file with readMap. The helpers share the sheet's path and the meadow's default size.
 */
import { mkdir, mkdtemp, readFile, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { drawContourSheet } from "@halvane/shared/fixtures/contour-sheet";
import { createContourTileset, DIRT_TILE } from "@halvane/shared/fixtures/contour-tileset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createSmallProjectFiles } from "@halvane/shared/fixtures/small-project-files";
import { createMap } from "@halvane/shared/maps/create-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Page } from "playwright-core";
import { PNG } from "pngjs";
import { PROJECT_FILENAME } from "../src/host/project/project-index";
import { saveProject } from "../src/host/project/save-project";
import type { Editor } from "./driver";

const SHEET_PATH = "assets/tilesets/contour.png";
const MEADOW = { width: 40, height: 30 };

/** The small project with the contour tileset, its sheet and a meadow of the given size, which opens first. */
export function createMapProject(width = MEADOW.width, height = MEADOW.height): ProjectBundle {
  const project = createSmallProject();
  const tileset = { ...createContourTileset(), assetId: "asset-contour" };
  // The id is the array's length before the push, so it equals the index at which the tile lands.
  // The stamp below uses it too.
  const stone = { ...tileset.tiles[DIRT_TILE]!, id: tileset.tiles.length, name: "Stone", tags: [] };
  tileset.tiles.push({ ...stone, terrain: "stone", collisionKind: "blocked" });
  const meadow = createMap("Meadow", width, height, tileset.id, "map-meadow");
  project.manifest.settings.startingMapId = meadow.id;
  project.tilesets.push(tileset);
  // The meadow takes index 0 and moves the small project's first map to index 1, where the shrine
  // stamp finds the event it copies.
  project.maps.unshift(meadow);
  project.assets.push({
    id: "asset-contour",
    name: "Contour tiles",
    type: "image",
    category: "tilesets",
    path: SHEET_PATH,
    tags: [],
    favorite: false,
    source: "original",
    metadata: { role: "tileset", width: 512, height: 1040, mimeType: "image/png" },
  });
  // The cells run row by row: (0,0), (1,0), (0,1), (1,1). Only the top left one blocks, and the
  // event sits at the bottom right.
  project.mapStamps.push({
    id: "stamp-shrine",
    name: "Shrine",
    category: "Places",
    tilesetId: tileset.id,
    width: 2,
    height: 2,
    cells: [0, 1].flatMap((y) => [0, 1].map((x) => ({ x, y, layer: "details" as const, tileId: stone.id }))),
    collisionCells: [{ x: 0, y: 0 }],
    events: [{ ...project.maps[1]!.events[0]!, id: "keeper", x: 1, y: 1 }],
    tags: [],
  });
  project.mapStamps.push({
    id: "stamp-tree",
    name: "Tree",
    category: "Places",
    tilesetId: tileset.id,
    width: 1,
    height: 2,
    cells: [
      { x: 0, y: 0, layer: "foreground", tileId: DIRT_TILE },
      { x: 0, y: 1, layer: "details", tileId: DIRT_TILE },
    ],
    collisionCells: [],
    events: [],
    tags: [],
  });
  return project;
}

/** Writes the project and its files to a new folder and returns that folder. */
export async function writeMapProject(project = createMapProject()): Promise<string> {
  const root = await mkdtemp(join(tmpdir(), "halvane-map-"));
  const sheet = drawContourSheet(createContourTileset());
  const png = new PNG({ width: sheet.width, height: sheet.height });
  png.data = Buffer.from(sheet.data);
  // The sheet comes after the spread, so it replaces a fixture file with the same path.
  const files = { ...createSmallProjectFiles(), [SHEET_PATH]: PNG.sync.write(png) };
  for (const [path, bytes] of Object.entries(files)) {
    // With "recursive", a folder that already exists is no error, so files can share one.
    await mkdir(dirname(join(root, path)), { recursive: true });
    await writeFile(join(root, path), bytes);
  }
  await saveProject(root, project, { backup: false });
  return root;
}

/** Reads a saved map. */
export async function readMap(root: string, mapName: string): Promise<GameMap> {
  // The project file lists the maps' paths relative to the root.
  const { files } = JSON.parse(await readFile(join(root, PROJECT_FILENAME), "utf8"));
  const maps: GameMap[] = await Promise.all(
    files.maps.map(async (path: string) => JSON.parse(await readFile(join(root, path), "utf8"))),
  );
  // An unknown name gives undefined despite the return type.
  return maps.find(({ name }) => name === mapName)!;
}

/** The center of one of the meadow's cells on the screen. */
export async function meadowCell(page: Page, x: number, y: number) {
  const { x: left, y: top, width, height } = (await page.getByLabel("Meadow tile map").boundingBox())!;
  // Adding 0.5 moves from the cell's edge to its center. In a box at left 100 with width 800,
  // column 3 gives 100 + 3.5 * 800 / 40 = 170. The divisor is the default size, so a meadow of
  // another size gives wrong points.
  return [left + ((x + 0.5) * width) / MEADOW.width, top + ((y + 0.5) * height) / MEADOW.height] as const;
}

export async function openProjectFolder({ page, answerDialog }: Editor, root: string): Promise<void> {
  // The answer is handed over before the click that asks for a file.
  await answerDialog([join(root, PROJECT_FILENAME)]);
  await page.getByRole("button", { name: /Open Existing Project/ }).click();
  await page.getByRole("toolbar", { name: "Map tools" }).waitFor();
}

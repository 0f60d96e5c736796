import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { DEFAULT_PROJECT_OPTIONS, type ProjectTemplate } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { syncBodyPosition } from "../core/body-position";
import { drawMap } from "../fixtures/drawn-maps";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { openField } from "../fixtures/open-field";
import { SHIPPED_WORLDS } from "../fixtures/shipped-worlds";
import { isSomebody } from "../systems/events/showing/event-appearance";
import { SIDES } from "../systems/events/ways/event-cells";
import { occupiedGround } from "../systems/movement/action-motion";
import { isWallCell } from "../systems/movement/walls";
import { currentActor, statsOf } from "./actors";

/** Lasts a whole number of frames at each frame rate. */
const TAP_MS = 200;
const FRAME_RATES = [240, 120, 60, 30, 20, 15, 10, 5];
const GAP = 5;

function projectOnField(template: ProjectTemplate, isWall?: Parameters<typeof openField>[1]): ProjectBundle {
  const project = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template });
  return { ...project, maps: [openField(project.maps[0]!, isWall)] };
}

function stand({ scene }: GameWithoutWindow, column: number, row: number): void {
  const player = scene.world.player!;
  const { tileWidth, tileHeight } = scene.map!;
  player.setPosition(column * tileWidth, row * tileHeight);
  syncBodyPosition(player);
}

it("short taps move the hero equally far at any frame rate", async () => {
  const game = await startWithoutWindow(projectOnField("starter-assets"));
  const { player, keys } = game.scene.world;
  const { movementSpeed } = statsOf(game.scene, currentActor(game.scene));
  for (const rate of FRAME_RATES) {
    const frames = (TAP_MS * rate) / 1000;
    stand(game, GAP, GAP);
    const places = [player!.x];
    for (const key of [keys!.right, keys!.left]) {
      key.isDown = true;
      await game.play(frames, TAP_MS / frames);
      key.isDown = false;
      await game.play(frames, TAP_MS / frames);
      places.push(player!.x);
    }
    const [start, there, back] = places as [number, number, number];
    expect.soft(there - start, `at ${rate} frames a second`).toBeCloseTo((movementSpeed * TAP_MS) / 1000);
    expect.soft(back, `back at ${rate} frames a second`).toBeCloseTo(start);
  }
});

it("the hero of a blank project fits through a gap of one cell from any height in the row", async () => {
  const isWall = (column: number, row: number) => column === GAP && row !== GAP;
  const game = await startWithoutWindow(projectOnField("blank", isWall));
  const { player, keys } = game.scene.world;
  for (const height of [0.1, 0.3, 0.5, 0.7, 0.9, 1]) {
    stand(game, GAP - 2, GAP + height);
    keys!.right.isDown = true;
    await game.play(120);
    keys!.right.isDown = false;
    await game.play(1);
    expect.soft(player!.x / game.scene.map!.tileWidth, `at ${height}`).toBeGreaterThan(GAP + 1);
  }
});

/** Removes all movement, commands and random encounters: events are only obstacles. */
function asObstacles(bundle: ProjectBundle): ProjectBundle {
  const still = (event: MapEvent): MapEvent => ({
    ...event,
    movement: "stationary",
    pages: event.pages.map((page) => ({ ...page, commands: [] })),
  });
  const maps = bundle.maps.map((map) => ({ ...map, encounters: [], events: map.events.map(still) }));
  return { ...bundle, maps };
}

const LEANING_FRAMES = 20;
/** Far enough to pass a thing and reach the next cell. */
const FAR_CELLS = 1.5;

function steer({ scene }: GameWithoutWindow, { x, y }: Readonly<Point>): void {
  const { left, right, up, down } = scene.world.keys!;
  left.isDown = x < 0;
  right.isDown = x > 0;
  up.isDown = y < 0;
  down.isDown = y > 0;
}

/** Pairs of a direction towards a wall and one along it. */
const ALONG_WALLS = SIDES.flatMap((lean) =>
  SIDES.filter(({ x }) => (x === 0) !== (lean.x === 0)).map((way) => ({ lean, way })),
);

/**
 * The cells next to a wall from which the player can walk past an object in the wall's row. Ignores characters,
 * because the player can step behind them.
 */
function waysPastThings({ scene }: GameWithoutWindow, lean: Readonly<Point>, way: Readonly<Point>): Point[] {
  const { map, world } = scene;
  const solid = world.eventVisuals.filter(({ object }) => occupiedGround(object));
  const isWall = (x: number, y: number) => isWallCell(map!, x, y);
  const isFree = (x: number, y: number) =>
    !isWall(x, y) && !solid.some(({ event }) => event.x === x && event.y === y);
  const cells = solid
    .filter((visual) => !isSomebody(world, visual))
    .flatMap(({ event: { x, y } }) => [
      ...(isWall(x - way.x, y - way.y) ? [{ x: x - way.x, y: y - way.y }] : []),
      ...(isWall(x + way.x, y + way.y) ? [{ x, y }] : []),
    ]);
  return cells
    .map(({ x, y }) => ({ x: x - lean.x, y: y - lean.y }))
    .filter(({ x, y }) => [0, 1, 2].every((step) => isFree(x + step * way.x, y + step * way.y)));
}

it.each(SHIPPED_WORLDS)(
  "walking along the walls of %s while pressing against them never gets stuck",
  async (_, bundle) => {
    const game = await startWithoutWindow(asObstacles(bundle));
    const { scene, debug, play } = game;
    for (const { id } of bundle.maps) {
      debug.transfer(id, 0, 0);
      await play(2);
      const { tileWidth, tileHeight } = scene.map!;
      const player = scene.world.player!;
      const place = () => ({ x: player.x / tileWidth, y: player.y / tileHeight });
      for (const { lean, way } of ALONG_WALLS) {
        for (const cell of waysPastThings(game, lean, way)) {
          stand(game, cell.x + 0.5, cell.y + 0.9);
          steer(game, lean);
          await play(LEANING_FRAMES);
          const { x, y } = place();
          const walked = () => Math.hypot(place().x - x, place().y - y);
          steer(game, { x: lean.x + way.x, y: lean.y + way.y });
          for (const rate of [60, 75, 120, 144, 240]) {
            stand(game, x, y);
            for (let frame = 0; frame < 2 * rate && walked() < FAR_CELLS; frame += 1) {
              await play(1, 1000 / rate);
            }
            const told = `${id} from ${x}, ${y} by ${way.x}, ${way.y} at ${rate} frames a second`;
            expect.soft(walked(), told).toBeGreaterThanOrEqual(FAR_CELLS);
          }
        }
      }
    }
  },
);

it.each([
  [
    "slightly narrower than the wall below",
    32,
    "asset-object-furnishings",
    ["....", "..X.", "..#.", "...."],
    1,
  ],
  ["on small tiles", 16, "asset-object-torch", ["....", "..X.", "..#.", "...."], 1],
  ["as wide as the wall above", 16, "asset-sprite-guard", ["....", "..#.", "..X.", "..#.", "...."], 1],
])("the hero doesn't get stuck at a thing that is %s", async (_, tileSize, picture, rows, row) => {
  const [, bundle] = SHIPPED_WORLDS[0]!;
  const things = { X: { picture, solid: true, forEver: true, silent: true } };
  const tilesetId = bundle.tilesets[0]!.id;
  const field = drawMap({ id: "map-field", tileSize, tilesetId, switchId: "", rows, things });
  const game = await startWithoutWindow({ ...bundle, maps: [field, ...bundle.maps] });
  game.debug.transfer(field.id, 0, 0);
  await game.play(2);
  const player = game.scene.world.player!;
  for (const rate of [60, 240]) {
    stand(game, 1.5, row + 0.9);
    steer(game, { x: 1, y: 0 });
    await game.play(LEANING_FRAMES);
    steer(game, { x: 1, y: 1 });
    await game.play(rate, 1000 / rate);
    expect.soft(player.y / tileSize, `at ${rate} frames a second`).toBeGreaterThan(row + 2);
  }
});

import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { DEFAULT_PROJECT_OPTIONS, type ProjectTemplate } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { syncBodyPosition } from "../core/body-position";
import { type GameWithoutWindow, startWithoutWindow } from "../fixtures/game-without-window";
import { openField } from "../fixtures/open-field";
import { SHIPPED_WORLDS } from "../fixtures/shipped-worlds";
import { takenGround } from "../systems/movement/action-motion";
import { isWallCell } from "../systems/movement/walls";
import { currentActor, statsOf } from "./actors";

/** A whole number of frames at each of these rates. */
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

it("short taps lead as far, and back, however few frames a machine shows", async () => {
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

it("the hero of a blank project comes through a gap in his row, however high he walks in it", async () => {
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

/** Everybody stays where he is, and has nothing to say. */
function asObstacles(bundle: ProjectBundle): ProjectBundle {
  const still = (event: MapEvent): MapEvent => ({
    ...event,
    movement: "stationary",
    pages: event.pages.map((page) => ({ ...page, commands: [] })),
  });
  const maps = bundle.maps.map((map) => ({ ...map, encounters: [], events: map.events.map(still) }));
  return { ...bundle, maps };
}

/** Whoever stands in a row of walls, above a free way. */
function standingInWalls({ scene }: GameWithoutWindow, way: number) {
  const map = scene.map!;
  return scene.world.eventVisuals.filter(
    ({ event: { x, y }, object }) =>
      takenGround(object) &&
      isWallCell(map, x + way, y) &&
      [0, 1, 2].every((step) => !isWallCell(map, x + step * way, y + 1)),
  );
}

it.each(SHIPPED_WORLDS)(
  "%s holds nobody who leans against its walls while he walks along",
  async (_, bundle) => {
    const game = await startWithoutWindow(asObstacles(bundle));
    const { scene, debug, play } = game;
    const keys = scene.world.keys!;
    keys.up.isDown = true;
    for (const { id } of bundle.maps) {
      debug.transfer(id, 0, 0);
      await play(2);
      for (const [key, way] of [
        [keys.right, 1],
        [keys.left, -1],
      ] as const) {
        for (const { event } of standingInWalls(game, way)) {
          const walked: number[] = [];
          for (const rate of [60, 75, 120, 144, 240]) {
            stand(game, event.x + 0.5, event.y + 1.5);
            const { x } = scene.world.player!;
            key.isDown = true;
            await play(rate / 2, 1000 / rate);
            key.isDown = false;
            walked.push((scene.world.player!.x - x) * way);
          }
          const [usual] = walked;
          expect.soft(Math.min(...walked), `${id} ${event.id}: ${walked}`).toBeGreaterThan(usual! - 4);
        }
      }
    }
  },
);

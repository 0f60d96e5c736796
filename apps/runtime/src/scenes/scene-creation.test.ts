/*
 * Starts the game without a window on a small walled field and checks two things: where the player
 * ends up when the wanted cell is open, a wall or off the map, and which audio is preloaded. Both
 * tests build their bundle with `project`, let the scene run with `play`, then read the result
 * from the scene's state or from a spy.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Point } from "@halvane/shared/model/identifiers";
import { expect, it, vi } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { openField } from "../fixtures/open-field";
import { AudioMixer } from "../sound/audio-mixer";

const [field] = createSmallProject().maps;
const LAST_COLUMN = field!.width - 1;
const HALL: Point = { x: 4, y: 4 };

/** A field with walls on the left, right and top. */
function project(startingPosition: Point) {
  const bundle = createSmallProject();
  // The product is 0 in column 0 and in row 0, so it covers the left and top walls at once. The
  // bottom row stays open.
  const isWall = (column: number, row: number) => column * row === 0 || column === LAST_COLUMN;
  Object.assign(bundle.manifest.settings, { startingMapId: field!.id, startingPosition });
  return { ...bundle, maps: [openField(field!, isWall)] };
}

it.each<[where: string, place: Point, cell: Point]>([
  ["in the open", { x: 3, y: 5 }, { x: 3, y: 5 }],
  ["in the corner of the walls", { x: 0, y: 0 }, { x: 1, y: 1 }],
  ["outside the map", { x: field!.width + 30, y: 3 }, { x: LAST_COLUMN - 1, y: 3 }],
])("a player who starts or arrives %s is placed on the nearest open cell", async (_where, place, cell) => {
  const begun = await startWithoutWindow(project(place));
  await begun.play(2);
  expect(begun.scene.state.playerPosition).toEqual(cell);

  // A transfer must lead to the same cell as a start there, so this run begins at HALL and moves
  // afterwards.
  const { scene, debug, play } = await startWithoutWindow(project(HALL));
  await play(2);
  void debug.runCommands([{ type: "transferPlayer", mapId: field!.id, ...place }]);
  await play(120);
  expect(scene.state.playerPosition).toEqual(cell);
});

it("preloads a map's battle music when the player arrives, and a scene's music and sounds when the scene starts", async () => {
  // The spy sits on the prototype because the scene creates its own mixer, and is set before the
  // start so that the map's call is recorded.
  const preload = vi.spyOn(AudioMixer.prototype, "preload");
  const bundle = project(HALL);
  bundle.maps[0]!.battleMusicAssetId = "asset-ambush";
  const { debug, play } = await startWithoutWindow(bundle);
  await play(2);
  expect(preload).toHaveBeenCalledWith("asset-ambush");

  const sound = { volume: 1, pitch: 1, pan: 0, fadeInMs: 0 };
  void debug.runCommands([
    { type: "playBgm", assetId: "asset-overture", ...sound },
    { type: "wait", durationMs: 60_000 },
    { type: "playBgs", assetId: "asset-applause", ...sound },
    ...["one", "two", "three"].map((song) => ({ type: "playBgm" as const, assetId: song, ...sound })),
    { type: "playSound", assetId: "high-c", volume: 1 },
  ]);
  await play(2);
  // Drops the first recorded argument, the battle music. The look ahead passes the 60-second wait,
  // but covers only the first three of the four music pieces, so "three" is missing.
  const loaded = preload.mock.calls.flat().slice(1);
  expect(loaded.sort()).toEqual(["asset-applause", "asset-overture", "high-c", "one", "two"]);
});

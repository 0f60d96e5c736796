import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { loadSave, quickSave } from "./save-slots";

const SECOND = 62;

function startOnThorns() {
  const project = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  const tilesets = project.tilesets.map((tileset) => ({
    ...tileset,
    tiles: tileset.tiles.map((tile) => ({ ...tile, damage: 7 })),
  }));
  return startWithoutWindow({ ...project, tilesets });
}

it("hurts a player who starts the game on thorns", async () => {
  const { scene, playUntil } = await startOnThorns();
  const { state } = scene;
  const hero = state.controlledActorId;
  const healthy = state.actorHp[hero]!;
  expect(await playUntil(() => state.actorHp[hero]! < healthy, 120)).toBe(true);
  expect(state.actorHp[hero]).toBe(healthy - 7);
});

it("a weak hero who was saved on thorns has time to leave them after each load", async () => {
  const { scene, play } = await startOnThorns();
  const { state, world } = scene;
  state.actorHp[state.controlledActorId] = 5;
  quickSave(scene);
  for (let time = 0; time < 2; time += 1) {
    expect(loadSave(scene, 0)).toBe(true);
    await play(2 * SECOND);
    expect(world.gameOver).toBe(false);
    await play(2 * SECOND);
    expect(world.gameOver).toBe(true);
  }
});

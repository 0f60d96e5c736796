import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";

it("hurts a player who starts the game on thorns", async () => {
  const project = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  const tilesets = project.tilesets.map((tileset) => ({
    ...tileset,
    tiles: tileset.tiles.map((tile) => ({ ...tile, damage: 7 })),
  }));
  const { scene, playUntil } = await startWithoutWindow({ ...project, tilesets });
  const { state } = scene;
  const hero = state.controlledActorId;
  const healthy = state.actorHp[hero]!;
  expect(await playUntil(() => state.actorHp[hero]! < healthy, 120)).toBe(true);
  expect(state.actorHp[hero]).toBe(healthy - 7);
});

import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { drawDebugOverlay } from "./debug-overlay";

it("doesn't draw disabled bodies", async () => {
  const bundle = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  const { scene, debug, playUntil } = await startWithoutWindow(bundle);
  void debug.startBattle([bundle.database.enemies[0]!.id], "separate-arena");
  await playUntil(() => scene.world.combat !== undefined, 300);
  scene.debugVisible = true;
  drawDebugOverlay(scene);
  const { bodies, staticBodies } = scene.physics.world;
  const all = [...bodies, ...staticBodies];
  expect(all.some(({ enable }) => !enable)).toBe(true);
  expect(all.filter((body) => body.willDrawDebug() !== body.enable)).toEqual([]);
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";

it("begins on the nearest cell of the map when the start lies outside", async () => {
  const bundle = createSmallProject();
  const { settings } = bundle.manifest;
  const [map] = bundle.maps;
  settings.startingMapId = map!.id;
  settings.startingPosition = { x: map!.width + 30, y: 3 };
  const { scene, play } = await startWithoutWindow(bundle);
  await play(2);
  const { x, y } = scene.state.playerPosition;
  expect([Math.round(x), Math.round(y)]).toEqual([map!.width - 1, 3]);
});

import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { loadSave, saveGame } from "./save-slots";

it("hands the controls round among those who still stand, also in a fight", async () => {
  const { scene, debug, notices, play } = await startWithoutWindow(createSampleProjectBundle());
  const { state, world } = scene;
  debug.recruit(["actor-lyra", "actor-orin"]);
  state.actorHp["actor-lyra"] = 0;
  const switchOver = async () => {
    scene.actionQueue.push("switch");
    await play(2);
    return world.controlledActorId;
  };
  await play(2);
  expect(state.partyActorIds).toEqual(["actor-tobble", "actor-lyra", "actor-orin"]);
  expect(await switchOver()).toBe("actor-orin");
  expect(await switchOver()).toBe("actor-tobble");

  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "on-map");
  await play(10);
  expect(await switchOver()).toBe("actor-orin");
  expect(world.combat?.combatants[0]).toMatchObject({ id: "actor-orin", alive: true });
  state.actorHp["actor-tobble"] = 0;
  notices.length = 0;
  expect(await switchOver()).toBe("actor-orin");
  expect(notices).toEqual([]);
});

it("lets whoever has the controls fight, also when they change hands while the screen closes", async () => {
  const { scene, debug, play, playUntil } = await startWithoutWindow(createSampleProjectBundle());
  const { state, world } = scene;
  debug.recruit(["actor-lyra"]);
  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "separate-arena");
  await play(2);
  expect(world.combat).toBeUndefined();
  scene.actionQueue.push("switch");
  await play(2);
  state.actorHp["actor-lyra"] = 33;
  expect(await playUntil(() => world.combat !== undefined, 300)).toBe(true);
  expect(world.combat?.combatants[0]).toMatchObject({ id: "actor-lyra", hp: 33 });
});

it("takes no press from the game before into the one that is loaded", async () => {
  const sample = createSampleProjectBundle();
  // No event begins at once and takes the press.
  const maps = sample.maps.map((map) => ({ ...map, events: [] }));
  const { scene, debug, play } = await startWithoutWindow({ ...sample, maps });
  debug.recruit(["actor-lyra"]);
  await play(2);
  saveGame(scene, 0);
  scene.actionQueue.push("switch");
  expect(loadSave(scene, 0)).toBe(true);
  await play(2);
  expect(scene.world.controlledActorId).toBe("actor-tobble");
});

/*
 * Checks that figures can't leave the view at the top of a map that has no walls there, for three
 * tile sizes. One map serves three stages in turn: an animal flees upwards, the player walks into
 * an exit in the top row, and a long fight is pushed against the edge. Positions are measured at
 * the feet, so the highest allowed y is one tile height, the lower border of the top row.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { createMap } from "@halvane/shared/maps/create-map";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { carelessFighter, releaseKeys } from "../../fixtures/fighters";
import { startWithoutWindow } from "../../fixtures/game-without-window";

const SECOND = 62;
const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
const [foe] = starter.database.enemies;

it.each([16, 32, 48])(
  "fighters and fleeing animals stay visible at the upper edge of a map without walls (%i-pixel tiles)",
  async (size) => {
    // The three runs share the starter project, and each adds a map and changes an enemy, so each
    // needs its own copy.
    const bundle = structuredClone(starter);
    const field = createMap("Field", 30, 20, bundle.tilesets[0]!.id, "map-field");
    const exit: MapEvent = {
      ...structuredClone(bundle.maps.flatMap(({ events }) => events)[0]!),
      id: "event-exit",
      x: 20,
      y: 0,
      movement: "stationary",
    };
    delete exit.spriteAssetId;
    const { spriteAssetId: _, ...page } = exit.pages[0]!;
    exit.pages = [
      {
        ...page,
        trigger: "player-touch",
        collision: false,
        conditions: [],
        commands: [{ type: "showText", speaker: "", text: "Exit" }],
      },
    ];
    const animal: MapEvent = {
      ...structuredClone(bundle.maps.flatMap(({ events }) => events)[0]!),
      id: "event-animal",
      x: 25,
      y: 1,
      movement: "avoid",
    };
    bundle.maps.push({ ...field, tileWidth: size, tileHeight: size, events: [exit, animal] });
    // Together with the player's raised HP below, this is meant to keep the fight going for the
    // full ten seconds.
    bundle.database.enemies[0]!.stats.maxHp = 100_000;
    const game = await startWithoutWindow(bundle);
    const { scene, debug, texts, play, playUntil } = game;
    const { world, state } = scene;
    const { up } = world.keys!;
    debug.transfer(field.id, 25, 2);
    await play(2 * SECOND);
    const fled = world.eventVisuals.find(({ event }) => event.id === animal.id)!.object;
    // The tolerance is 0.05 tiles, so with 32-pixel tiles the feet must be within 1.6 pixels of y
    // = 32.
    expect(fled.y / size).toBeCloseTo(1, 1);

    debug.transfer(field.id, 20, 3);
    await play(2);
    up.isDown = true;
    // The exit lies in row 0, so its text proves that the limit still lets the player reach the
    // top row.
    expect(await playUntil(() => texts.length > 0, 3 * SECOND)).toBe(true);

    debug.transfer(field.id, 5, 2);
    await play(2 * SECOND);
    state.actorHp[state.controlledActorId] = 100_000;
    void debug.startBattle([foe!.id, foe!.id, foe!.id], "on-map");
    await playUntil(() => world.combat !== undefined, SECOND);
    const fight = carelessFighter();
    let highest = Number.POSITIVE_INFINITY;
    for (let frame = 0; frame < 10 * SECOND; frame += 1) {
      fight(game);
      // Set after the fighter's own input, so that up is held in each frame whatever that input
      // did to the key.
      up.isDown = true;
      await play(1);
      const feet = [world.player!, ...world.enemyVisuals.map(({ object }) => object)].map(({ y }) => y);
      highest = Math.min(highest, ...feet);
    }
    releaseKeys(game);
    // Smaller y is higher up. With 32-pixel tiles the highest feet must lie between 31 and 33: the
    // first bound catches a figure that goes too far, the second a fight that never reached the
    // edge and would prove nothing.
    expect(highest).toBeGreaterThan(size - 1);
    expect(highest).toBeLessThan(size + 1);
  },
);

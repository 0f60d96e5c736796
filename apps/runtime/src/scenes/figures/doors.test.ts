/*
 * Checks which events count as doors and when they fade. `startField` puts one solid event on a
 * map without other obstacles, and the tests then bring a character into its cell by walking, by
 * transfer or by setting a position. The helper `opacity` lets the fade finish before it reads the
 * result, so each check sees an end state. The tests of one running game build on each other's
 * steps: a character has to leave the cell before the next one is tried.
 */
import { cutClip } from "@halvane/shared/assets/asset-setup";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { ownPicture } from "../../fixtures/own-picture";
import type { KeyBinding } from "../../input/game-keys";
import { loadSave, saveGame } from "../save-slots";

const SECOND = 62;
const FOE = "enemy-crawler";
const FOLLOWER = "actor-follower";
const PLACE = { x: 12, y: 12 };
/**
 * Has to match `OPACITY_SEEN_THROUGH` in `doors.ts`, which isn't exported.
 */
const SEEN_THROUGH = 0.3;

/** The author's own pictures, not cut into frames. */
const PORTRAYED = "asset-ferryman";
const PAINTED_DOOR = "asset-gate";

/**
 * The second place in the party is for the follower that a test recruits.
 */
const project = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, maxActiveParty: 2 });
/**
 * Both pictures have the same size and differ in their role. As a "sprite-sheet", a picture counts
 * as a door if its event leads elsewhere and has no name. As an "object", it doesn't need to be
 * nameless.
 */
const starter = {
  ...project,
  assets: [
    ...project.assets,
    ownPicture(PORTRAYED, { role: "sprite-sheet", width: 24, height: 30 }),
    ownPicture(PAINTED_DOOR, { role: "object", width: 24, height: 30 }),
  ],
};

/** Starts on an open field with a solid event in its middle. Each page after the first needs a self switch. */
async function startField(look: Partial<MapEvent>, pages: Partial<EventPage>[], clips: string[] = []) {
  const [map] = starter.maps;
  const { spriteAssetId: _sprite, ...example } = map!.events[0]!;
  // An event of the new project supplies the fields that no test cares about. `look` and each
  // `page` are spread over the defaults, so a test names just what differs.
  const event: MapEvent = {
    ...example,
    ...PLACE,
    id: "event-middle",
    movement: "stationary",
    spriteAssetId: "asset-object-door",
    ...look,
    pages: pages.map((page, index) => ({
      ...example.pages[0]!,
      id: `page-${index}`,
      conditions: index === 0 ? [] : [{ type: "self-switch", key: "A", value: true }],
      trigger: "interaction",
      priority: "same",
      collision: true,
      commands: [],
      ...page,
    })),
  };
  // Stands away from the middle until a test moves it into the door. It has no collision, so the
  // player can be sent to 4, 4 as well.
  const walker: MapEvent = {
    ...event,
    x: 4,
    y: 4,
    id: "event-walker",
    spriteAssetId: "asset-sprite-guard",
    pages: [{ ...event.pages[0]!, conditions: [], collision: false, commands: [] }],
  };
  const { database } = starter;
  // Clears the map's own obstacles, so that nothing but the event can hold the player back.
  const collision = map!.collision.map(() => false);
  const sheet = starter.assets.find(({ id }) => id === event.spriteAssetId)!;
  // All clips face south. Two of them still make one direction, so `canTurn` doesn't take the
  // picture for a person or creature.
  const cut = clips.map((action) => {
    const request = { action, direction: "south", firstFrame: 0, lastFrame: 0, framesPerSecond: 1 } as const;
    return cutClip(sheet, request, []) as AnimationClip;
  });
  const game = await startWithoutWindow({
    ...starter,
    animations: [...starter.animations, ...cut],
    database: { ...database, actors: [...database.actors, { ...database.actors[0]!, id: FOLLOWER }] },
    maps: [{ ...map!, events: [event, walker], collision }],
  });
  const { scene, debug, play } = game;
  // Searches anew on each call, so the helpers don't hold on to an object from before a load.
  const visualOf = (id: string) => scene.world.eventVisuals.find((visual) => visual.event.id === id)!;
  return {
    ...game,
    walker: () => visualOf(walker.id).object,
    /** The opacity of the event after it has faded. */
    async opacity() {
      // Longer than the 200 ms of a full fade, in either direction.
      await play(SECOND);
      const { object } = visualOf(event.id);
      // The fade must leave `alpha` alone and change the corners, because it multiplies by `alpha`
      // on every update. Otherwise 0.3 would become 0.09 on the next one, and so on.
      expect(object.alpha).toBe(1);
      return "alphaTopLeft" in object ? object.alphaTopLeft : undefined;
    },
    // Puts the player on a cell and holds the key for two seconds. The key is released at the end,
    // so he stays where he is while `opacity` plays on.
    async walk(key: KeyBinding, x: number, y: number) {
      debug.transfer(scene.state.currentMapId, x, y);
      scene.world.keys![key].isDown = true;
      await play(2 * SECOND);
      scene.world.keys![key].isDown = false;
    },
  };
}

const leads = {
  commands: [{ type: "transferPlayer", mapId: "map-start", x: 2, y: 2 }],
} as Partial<EventPage>;
const says = (speaker: string) => ({ type: "showText", speaker, text: "Not now." }) as const;
/**
 * Leads elsewhere like `leads`, but the speaker gives the event a name, which makes it a person if
 * its picture is used as a character.
 */
const leadsWithAWord = { commands: [says("Ferryman"), ...leads.commands!] };
const locked = { commands: [says("")] };
/**
 * The first page blocks the way and the second doesn't. Its priority "below" also means that the
 * open door covers nobody.
 */
const opensLater = [{}, { priority: "below", collision: false }] as Partial<EventPage>[];

// Each row gives the opacity expected from behind, the look, the pages and the clips to cut. The
// rows differ in what decides: the door that nothing unlocks has just its picture to go by, the
// guard's sheet has several directions and so is no door although it leads elsewhere, and the
// chest blocks the way on both pages.
it.each<[string, number, Partial<MapEvent>, Partial<EventPage>[], string[]?]>([
  ["a door to another place", SEEN_THROUGH, {}, [leads]],
  ["a door that opens later", SEEN_THROUGH, {}, opensLater],
  ["a door that nothing unlocks", SEEN_THROUGH, {}, [locked]],
  ["a door with the author's own animations", SEEN_THROUGH, {}, opensLater, ["idle", "open"]],
  ["a ferryman", 1, { spriteAssetId: "asset-sprite-guard" }, [leads]],
  ["a ferryman drawn as one picture", 1, { spriteAssetId: PORTRAYED }, [leadsWithAWord]],
  ["a door that was imported as a character", SEEN_THROUGH, { spriteAssetId: PORTRAYED }, [locked, leads]],
  [
    "a character drawn as one picture who lets people pass later",
    1,
    { spriteAssetId: PORTRAYED },
    opensLater,
  ],
  ["a door drawn as one picture", SEEN_THROUGH, { spriteAssetId: PAINTED_DOOR }, [leads]],
  ["a chest", 1, { spriteAssetId: "asset-object-chest" }, [{}, {}]],
])("%s with a player behind it has an opacity of %d", async (_, expected, look, pages, clips) => {
  const { scene, opacity, walk } = await startField(look, pages, clips);
  await walk("up", PLACE.x, PLACE.y + 3);
  expect(scene.state.playerPosition.y).toBeGreaterThan(PLACE.y);
  expect(await opacity(), "from before it").toBe(1);
  // From above, the player gets past y 11 but not to 12, as the event stops him at its foot. From
  // below he stops before he reaches its cell, so the event stays opaque.
  await walk("down", PLACE.x, PLACE.y - 3);
  const { y } = scene.state.playerPosition;
  expect(y, "in its cell").toBeGreaterThan(PLACE.y - 1);
  expect(y, "held back by it").toBeLessThan(PLACE.y);
  // Not exact, since 1 - (1 - 0.3) comes out slightly above 0.3 in floating point.
  expect(await opacity(), "from behind").toBeCloseTo(expected);
});

it("a door fades for every character in its cell, also after a load, until it opens or they leave", async () => {
  const { scene, debug, play, opacity, walker, notices } = await startField({}, opensLater);
  const { state, world } = scene;
  // A point in the door's cell but 12 above its position. An event at exactly the door's position
  // would count as part of the door and not fade it.
  const inDoor = () => ({ x: world.eventVisuals[0]!.object.x, y: world.eventVisuals[0]!.object.y - 12 });
  expect(await opacity()).toBe(1);

  walker().setPosition(inDoor().x, inDoor().y);
  expect(await opacity(), "an event on the map").toBeCloseTo(SEEN_THROUGH);
  walker().setPosition(0, 0);
  expect(await opacity()).toBe(1);

  // Close enough to the door that the follower in it doesn't run after the player.
  debug.transfer(state.currentMapId, PLACE.x, PLACE.y + 2);
  debug.recruit([FOLLOWER]);
  world.partyFollowers[0]!.object.setPosition(inDoor().x, inDoor().y);
  // Two steps are enough to see the fade begin. It had gone back to 0 and the player is outside
  // the cell, so a rise can come from the follower alone.
  await play(2);
  expect(world.eventVisuals[0]!.seenThrough, "a follower").toBeGreaterThan(0);

  debug.transfer(state.currentMapId, PLACE.x, PLACE.y);
  expect(await opacity(), "a player who arrives in its cell").toBeCloseTo(SEEN_THROUGH);
  saveGame(scene, 0);
  // The door has to be opaque again before the load, or the check after it could pass on the old
  // fade.
  debug.transfer(state.currentMapId, 4, 4);
  expect(await opacity()).toBe(1);
  expect(loadSave(scene, 0), notices.join()).toBe(true);
  expect(await opacity(), "a player whose game is loaded there").toBeCloseTo(SEEN_THROUGH);

  // The player is still in the cell, so it is the change of page that makes the door opaque here
  // and lets it fade again below.
  await debug.runCommands([{ type: "setSelfSwitch", key: "A", value: true }], "event-middle");
  expect(await opacity(), "open").toBe(1);
  await debug.runCommands([{ type: "setSelfSwitch", key: "A", value: false }], "event-middle");
  expect(await opacity(), "closed on the player").toBeCloseTo(SEEN_THROUGH);

  debug.transfer(state.currentMapId, 4, 4);
  void debug.startBattle([FOE], "on-map");
  await play(2);
  const [foe] = world.enemyVisuals;
  // Keeps the enemy from walking out of the cell while `opacity` plays on.
  foe!.stunnedUntilMs = Number.POSITIVE_INFINITY;
  foe!.object.setPosition(inDoor().x, inDoor().y);
  expect(await opacity(), "an enemy").toBeCloseTo(SEEN_THROUGH);
});

it("an open door drawn above characters fades while the player walks through it", async () => {
  // Unlike in `opensLater`, the open page keeps the priority "same". The fade depends on the
  // priority and not on the collision, so the door still covers whoever walks through.
  const { scene, debug, opacity } = await startField({}, [{}, { collision: false }]);
  await debug.runCommands([{ type: "setSelfSwitch", key: "A", value: true }], "event-middle");
  expect(await opacity()).toBe(1);
  debug.transfer(scene.state.currentMapId, PLACE.x, PLACE.y);
  expect(await opacity()).toBeCloseTo(SEEN_THROUGH);
});

it("an event with the author's own picture stays opaque while it speaks", async () => {
  const { scene, debug, opacity } = await startField({ spriteAssetId: PAINTED_DOOR }, [leads]);
  debug.transfer(scene.state.currentMapId, PLACE.x, PLACE.y);
  expect(await opacity()).toBeCloseTo(SEEN_THROUGH);
  let read = () => {};
  // The text stays open until `read` is called, so the event is still speaking during the whole
  // second that `opacity` plays.
  scene.ui.showText = () => new Promise((resolve) => (read = resolve));
  void debug.runCommands([{ type: "showText", speaker: "", text: "Halt!" }], "event-middle");
  // The player hasn't moved. The event turns opaque because it holds the play while it speaks, and
  // fades again once the text is read.
  expect(await opacity()).toBe(1);
  read();
  expect(await opacity()).toBeCloseTo(SEEN_THROUGH);
});

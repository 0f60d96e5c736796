/*
 * Plays whole games without a window and checks how followers walk, rest and fight. Each test
 * builds a field with chosen walls, recruits followers, lets them settle and then advances the
 * game frame by frame, reading positions, clips and HP straight from the scene's world and state.
 * In the battles, an enemy's threat entry for an actor serves as the sign that this actor has
 * helped. Many of them give fighters 100,000 HP so that nobody falls early, and pin the enemy to
 * one spot by setting its position before every frame.
 */
import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it, vi } from "vitest";
import { DEFAULT_SOUNDS } from "../../core/default-sounds";
import { carelessFighter, releaseKeys } from "../../fixtures/fighters";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { openField } from "../../fixtures/open-field";

/**
 * Counted in frames: `play(6 * SECOND)` advances 372 of them.
 */
const SECOND = 62;
/** The slowest follower, and one who shoots. */
const FOLLOWERS = ["actor-mateo", "actor-lyra"];
/**
 * Shared by all tests, so a test that needs other skills or maps builds a changed copy.
 */
const sample = createSampleProjectBundle();
const field = sample.maps.find(({ id }) => id === "map-farmland")!;

/** The hero starts above a wall across the whole field. */
const startAboveWall = () => startOnField((_, row) => row === 11);

/**
 * Adds the walled field to a copy of the project, starts the game there with the hero at column 5,
 * row 10, and returns the game with two measuring helpers. `isWall` gets the column first, then
 * the row.
 */
async function startOnField(
  isWall: (column: number, row: number) => boolean,
  followers: readonly string[] = FOLLOWERS,
  project = sample,
) {
  const map = { ...openField(field, isWall), id: "map-walled-field" };
  const game = await startWithoutWindow({ ...project, maps: [...project.maps, map] });
  game.debug.recruit(followers);
  game.debug.transfer(map.id, 5, 10);
  // Gives the followers time to reach their resting places before a test measures anything.
  await game.play(SECOND);
  const { world } = game.scene;
  // In pixels, and measured anew at each call.
  const distances = () =>
    world.partyFollowers.map(({ object: { x, y } }) => Math.hypot(x - world.player!.x, y - world.player!.y));
  /** Plays this many frames and returns the longest distance that a follower has covered in one of them. */
  const longestStep = async (frames: number) => {
    let longest = 0;
    for (let frame = 0; frame < frames; frame += 1) {
      // Positions are compared frame by frame, because a sudden leap would not show in the total
      // distance.
      const before = world.partyFollowers.map(({ object: { x, y } }) => ({ x, y }));
      await game.play(1);
      for (const [index, { object }] of world.partyFollowers.entries())
        longest = Math.max(longest, Math.hypot(object.x - before[index]!.x, object.y - before[index]!.y));
    }
    return longest;
  };
  return { ...game, distances, longestStep };
}

it("followers keep up with a running hero", async () => {
  const { scene, play, distances } = await startAboveWall();
  const { right, run } = scene.world.keys!;
  right.isDown = true;
  run.isDown = true;
  await play(6 * SECOND);
  // Makes sure that the hero has really run from column 5. Beside a standing hero, the next check
  // would prove nothing.
  expect(scene.state.playerPosition.x).toBeGreaterThan(30);
  // Followers gain speed with distance: 120 pixels behind, they take 1.1 * 120 / 60 = 2.2 times
  // their normal step, up to a fixed limit in pixels per second.
  expect(Math.max(...distances())).toBeLessThan(5 * field.tileWidth);
});

it("followers keep walking as long as the hero, even on fast screens", async () => {
  const { scene, play } = await startAboveWall();
  const { keys, partyFollowers, animations } = scene.world;
  keys!.right.isDown = true;
  await play(SECOND);
  // The faster the screen, the shorter the hero's step in each frame. If that step fell below the
  // distance at which a follower counts as arrived, the follower would switch between resting and
  // walking.
  for (const rate of [60, 75, 144, 240]) {
    const shown = new Set<string | undefined>();
    for (let frame = 0; frame < rate; frame += 1) {
      // Each round plays one second in total, for example 240 frames of about 4.2 ms.
      await play(1, 1000 / rate);
      for (const { object } of partyFollowers) shown.add(animations!.currentClipFrame(object)?.clip.action);
    }
    expect.soft([...shown], `at ${rate} pictures a second`).not.toContain("idle");
  }
});

it("followers follow through walls, but rest beside them and keep still", async () => {
  const { scene, play } = await startAboveWall();
  const { keys, partyFollowers } = scene.world;
  keys!.right.isDown = true;
  await play(SECOND);
  // Subtracting 1 counts a sprite standing exactly on the border between two rows as part of the
  // upper one.
  const rows = () => partyFollowers.map(({ object }) => Math.floor((object.y - 1) / field.tileHeight));
  // Behind a walking hero, places are chosen without regard to walls, so both followers walk
  // inside the wall's row.
  expect(rows()).toEqual([11, 11]);
  keys!.right.isDown = false;
  await play(SECOND);
  // Once the hero rests, the followers look for free ground, which they find in the hero's own
  // row.
  expect(rows()).toEqual([10, 10]);
  const places = () => partyFollowers.map(({ object: { x, y } }) => ({ x, y }));
  const before = places();
  await play(SECOND);
  // Exact equality is intended: a resting place is kept until the hero stirs, so not even a small
  // shift is allowed.
  expect(places()).toEqual(before);
});

it("followers who arrive with the hero stand on free ground and look ahead", async () => {
  const { scene, debug, play } = await startAboveWall();
  const { partyFollowers } = scene.world;
  const looks = () => partyFollowers.map(({ direction }) => direction);
  const rows = () => partyFollowers.map(({ object }) => Math.floor((object.y - 1) / field.tileHeight));
  // In row 10 the wall is directly behind the hero, in row 4 there is free ground.
  for (const row of [10, 4]) {
    debug.transfer("map-walled-field", 20, row);
    await play(1);
    // Checked after a single frame, when followers put into the wall would not have had time to
    // walk out.
    expect(rows().every((place) => place !== 11)).toBe(true);
    await play(SECOND);
    // Walking turns a follower towards its goal, so a changed direction would show that it had to
    // correct its place.
    expect(looks()).toEqual(["south", "south"]);
  }
});

it("followers move with a hero whom an event moves, and don't run after a jump", async () => {
  const { scene, debug, play, distances, longestStep } = await startAboveWall();
  const target = { kind: "player" } as const;
  const before = distances();
  await debug.runCommands([{ type: "setEventLocation", target, x: 30, y: 4 }]);
  await play(1);
  // Rounded, because only a follower left behind matters here, not fractions of a pixel.
  expect(distances().map(Math.round)).toEqual(before.map(Math.round));

  // Not awaited, because the jump needs the frames that `longestStep` plays.
  void debug.runCommands([{ type: "jumpToPosition", target, x: 4, y: 4 }]);
  // The limit is the speed that would cross the whole screen in one second. A follower set down
  // beside the hero in one leap would exceed it.
  expect(await longestStep(4 * SECOND)).toBeLessThan(scene.scale.gameSize.width / SECOND);
  expect(Math.max(...distances())).toBeLessThan(3 * field.tileWidth);
});

it("followers far from the hero walk back after a battle on the map", async () => {
  const { scene, debug, playUntil, distances, longestStep } = await startOnField(() => false);
  const { world } = scene;
  void debug.startBattle(["enemy-armored"], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  // Moves them about 25 columns away from the hero, so that they have a long way back once the
  // battle is over.
  for (const { object } of world.partyFollowers) object.setX(30 * field.tileWidth);
  debug.defeatEnemies();
  expect(await longestStep(4 * SECOND)).toBeLessThan(scene.scale.gameSize.width / SECOND);
  expect(world.battleMode).toBeUndefined();
  expect(Math.max(...distances())).toBeLessThan(3 * field.tileWidth);
});

it("followers in a wall leave it to fight", async () => {
  const { scene, debug, playUntil } = await startAboveWall();
  const { world, state } = scene;
  // The battle ends when the controlled member falls, so the hero must outlast the slowest
  // follower's first hit.
  state.actorHp[state.controlledActorId] = 100_000;
  // The middle of the wall's row, where every step along one axis starts out blocked.
  for (const { object } of world.partyFollowers) object.setY(11.5 * field.tileHeight);
  void debug.startBattle(["enemy-armored"], "on-map");
  const hasHelped = (actorId: string) => (world.enemyVisuals[0]?.threat?.get(actorId) ?? 0) > 0;
  const helped = await playUntil(() => FOLLOWERS.every(hasHelped), 20 * SECOND);
  // The message names the followers who did help, which shows who is missing.
  expect(helped, FOLLOWERS.filter(hasHelped).join()).toBe(true);
});

it("followers gathered by an event stay with the hero until it ends", async () => {
  const { scene, debug, play, distances } = await startAboveWall();
  // The normal distance, for comparison. Without a formation, the first follower's offset of 18
  // aside and 26 behind is about 32 pixels.
  expect(Math.min(...distances())).toBeGreaterThan(20);
  let read = () => {};
  // Keeps the text open until the test calls `read`. Followers stay gathered only while the event
  // is running, so it must not end by itself.
  scene.ui.showText = () => new Promise((resolve) => (read = resolve));
  const event = debug.runCommands([
    { type: "gatherFollowers" },
    { type: "showText", speaker: "Mateo", text: "Closer." },
  ]);
  await play(SECOND);
  // Gathered followers aim at the hero's exact position instead of a place behind.
  expect(Math.max(...distances())).toBeLessThan(4);
  read();
  await event;
  await play(SECOND);
  expect(Math.min(...distances())).toBeGreaterThan(20);
});

it("an archer without room to keep her distance still fights, and never runs on the spot", async () => {
  // Leaves a room of four by four tiles around the hero, too small for an archer to back away for
  // long.
  const { scene, debug, play } = await startOnField(
    (column, row) => column < 4 || column > 7 || row < 9 || row > 12,
  );
  const { world, state } = scene;
  state.actorHp[state.controlledActorId] = 100_000;
  void debug.startBattle(["enemy-armored"], "on-map");
  await play(2);
  const { object } = world.partyFollowers.find(({ actorId }) => actorId === "actor-lyra")!;
  let longest = 0;
  let onTheSpot = 0;
  for (let frame = 0; frame < 10 * SECOND; frame += 1) {
    const { x, y } = object;
    await play(1);
    const walks = ["walk", "run"].includes(world.animations!.currentClipFrame(object)?.clip.action ?? "");
    // Counts frames in a row that show walking without any movement. One frame that moves or shows
    // another clip resets the count.
    onTheSpot = walks && object.x === x && object.y === y ? onTheSpot + 1 : 0;
    longest = Math.max(longest, onTheSpot);
  }
  expect(world.enemyVisuals[0]?.threat?.get("actor-lyra")).toBeGreaterThan(0);
  // 62 / 4 is 15.5, so up to 15 such frames are tolerated.
  expect(longest).toBeLessThan(SECOND / 4);
});

it("an archer goes around a wall in her firing line instead of shooting at it forever", async () => {
  const { scene, debug, play } = await startOnField((column, row) => column === 12 && row >= 7 && row <= 13);
  const { world, state } = scene;
  debug.transfer("map-walled-field", 13, 12);
  const lyra = world.partyFollowers.find(({ actorId }) => actorId === "actor-lyra")!;
  state.actorHp[state.controlledActorId] = 100_000;
  void debug.startBattle(["enemy-armored"], "on-map");
  await play(2);
  // The battle needs a few frames before its enemies exist.
  const [foe] = world.enemyVisuals;
  foe!.combatant.hp = 100_000;
  // The wall beside her keeps her from reaching the firing line.
  lyra.object.setPosition(417, 433);
  for (let frame = 0; frame < 10 * SECOND; frame += 1) {
    // Repeated before every frame, or the enemy would walk out from behind the wall and make the
    // shot easy.
    foe!.object.setPosition(390, 205);
    await play(1);
  }
  expect(foe!.threat?.get("actor-lyra")).toBeGreaterThan(0);
});

it("followers help wherever the hero fights in an arena", async () => {
  const game = await startOnField(() => false);
  const { scene, debug, play, playUntil } = game;
  const { world, state } = scene;
  state.actorHp[state.controlledActorId] = 100_000;
  void debug.startBattle(["enemy-armored"], "separate-arena");
  // An arena battle takes longer to begin than one on the map, so this waits for the combat
  // itself.
  await playUntil(() => world.combat !== undefined, 5 * SECOND);
  const [foe] = world.enemyVisuals;
  foe!.combatant.hp = 100_000;
  // The hero has to move away from the starting position, since followers keep their arena places
  // until then.
  const press = carelessFighter();
  for (let frame = 0; frame < 15 * SECOND; frame += 1) {
    // The enemy is at the far end.
    foe!.object.setPosition(560, 250);
    press(game);
    await play(1);
  }
  releaseKeys(game);
  // Other fighters, such as the hero, may be listed too.
  expect([...foe!.threat!.keys()]).toEqual(expect.arrayContaining(FOLLOWERS));
});

it("a follower whose swing has missed comes closer before the next one", async () => {
  // The marine and the enemy come from this pack, so the game must start from the bundle that it
  // returns.
  const { bundle } = installGenrePack(sample, PACKS.find(({ id }) => id === "sci-fi")!);
  const { scene, debug, play } = await startOnField(() => false, ["actor-sci-fi-marine"], bundle);
  const { world, state } = scene;
  state.actorHp[state.controlledActorId] = 100_000;
  void debug.startBattle(["enemy-sci-fi-hull-tick"], "on-map");
  await play(2);
  const [foe] = world.enemyVisuals;
  const { x, y } = world.player!;
  // Within reach, but the knife passes beside the enemy.
  world.partyFollowers[0]!.object.setPosition(x + 21, y + 12);
  for (let frame = 0; frame < 5 * SECOND; frame += 1) {
    // The follower begins 21 pixels across and 12 down from this spot, about 24 in all. After a
    // miss, only half the reach counts as near, which makes the follower step closer.
    foe!.object.setPosition(x + 42, y);
    await play(1);
  }
  expect(foe!.threat?.get("actor-sci-fi-marine")).toBeGreaterThan(0);
});

it("a follower whose bow has no cooldown still moves into line before shooting", async () => {
  const skills = sample.database.skills.map((skill) => ({ ...skill, cooldownMs: 0 }));
  const project = { ...sample, database: { ...sample.database, skills } };
  const { scene, debug, play, playUntil } = await startOnField(() => false, ["actor-lyra"], project);
  const { world, state } = scene;
  state.actorHp[state.controlledActorId] = 100_000;
  void debug.startBattle(["enemy-runner"], "separate-arena");
  await playUntil(() => world.combat !== undefined, 5 * SECOND);
  const [foe] = world.enemyVisuals;
  foe!.combatant.hp = 100_000;
  await play(5 * SECOND);
  // A first hit alone isn't enough. Threat must rise again in the next five seconds, so an archer
  // who gets stuck later also fails.
  const before = foe!.threat?.get("actor-lyra") ?? 0;
  await play(5 * SECOND);
  expect(foe!.threat?.get("actor-lyra")).toBeGreaterThan(before);
});

it("an archer without MP for another shot fights at close range, and all shots can be heard", async () => {
  const skills = sample.database.skills.map((skill) =>
    skill.id === "skill-bow-shot" ? { ...skill, resourceCost: 5 } : skill,
  );
  const project = { ...sample, database: { ...sample.database, skills } };
  const { scene, debug, play, playUntil } = await startOnField(() => false, ["actor-lyra"], project);
  const { world, state } = scene;
  const playSfx = vi.spyOn(world.audio!, "playSfx");
  Object.assign(state.actorHp, { [state.controlledActorId]: 100_000, "actor-lyra": 100_000 });
  // Exactly the cost of one shot, so the second can't be paid for.
  state.actorMp["actor-lyra"] = 5;
  void debug.startBattle(["enemy-spitter"], "on-map");
  await play(2);
  const [foe] = world.enemyVisuals;
  foe!.combatant.hp = 100_000;
  await playUntil(() => state.actorMp["actor-lyra"] === 0, 20 * SECOND);
  await play(3 * SECOND);
  const heard = playSfx.mock.calls.map(([assetId]) => assetId);
  // One payment, one shot, one sound.
  expect(heard.filter((assetId) => assetId === DEFAULT_SOUNDS.shot)).toHaveLength(1);
  expect(heard).toContain(DEFAULT_SOUNDS.spell);
  const before = foe!.threat?.get("actor-lyra") ?? 0;
  await play(10 * SECOND);
  // With the MP used up, further threat has to come from attacks other than the bow shot.
  expect(foe!.threat?.get("actor-lyra")).toBeGreaterThan(before);
});

// The first value only names the test; the second is the enemy's offset from the hero in pixels.
it.each([
  ["left", -36],
  ["right", 36],
])("a guarding follower helps against an enemy to the hero's %s", async (_side, aside) => {
  const game = await startOnField(() => false);
  const { scene, debug, play } = game;
  const { world, state } = scene;
  state.actorHp[state.controlledActorId] = 100_000;
  void debug.startBattle(["enemy-armored"], "on-map");
  await play(2);
  const [foe] = world.enemyVisuals;
  foe!.combatant.hp = 100_000;
  const press = carelessFighter();
  for (let frame = 0; frame < 10 * SECOND; frame += 1) {
    // At 36 pixels the enemy stays within the 64 in which a guarding follower joins in, measured
    // from the hero.
    foe!.object.setPosition(world.player!.x + aside, world.player!.y);
    // The hero has to attack as well, because a guarding follower without written rules only helps
    // against enemies that the hero has already provoked.
    press(game);
    await play(1);
  }
  releaseKeys(game);
  expect(foe!.threat?.get("actor-mateo")).toBeGreaterThan(0);
});

it("followers hidden by an event neither fight nor get attacked", async () => {
  const { scene, debug, play } = await startOnField(() => false, ["actor-rosa"]);
  const { world, state } = scene;
  for (const actorId of state.partyActorIds) state.actorHp[actorId] = 100_000;
  void debug.startBattle(["enemy-armored"], "on-map");
  await play(2);
  const [foe] = world.enemyVisuals;
  foe!.combatant.hp = 100_000;
  // Returns two flags: whether Rosa's threat has changed, so she has fought, and whether her HP
  // has changed, so she has been hit.
  const changesIn = async (seconds: number) => {
    const told = () => [foe!.threat?.get("actor-rosa") ?? 0, state.actorHp["actor-rosa"]!];
    const before = told();
    await play(seconds * SECOND);
    return told().map((value, index) => value !== before[index]);
  };
  // Shows that both values do change while she is visible. Otherwise the unchanged values below
  // could have other causes.
  expect(await changesIn(10)).toEqual([true, true]);
  await debug.runCommands([{ type: "changePlayerFollowers", visible: false }]);
  // Projectiles in the air still hit.
  await play(2 * SECOND);
  expect(await changesIn(10)).toEqual([false, false]);
  await debug.runCommands([{ type: "changePlayerFollowers", visible: true }]);
  // Hiding must not last: once visible again, she decides, fights and can be hit as before.
  expect(await changesIn(10)).toEqual([true, true]);
});

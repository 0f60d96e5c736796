/*
 * A press that comes while the hero is still busy is either kept until his action ends or dropped,
 * depending on how early it comes. startAction begins a battle and the first action, and its
 * playUntilEnd runs the game up to a given time before actionLockedUntil. The tests then push
 * another press, play past the end of the lock and look at what the hero does.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import type { QueuedAction } from "../../input/action-queue";
import { takeControl } from "../party";

const SECOND = 62;

/** Starts a battle in which the enemy does nothing, and the hero's first action. */
async function startAction(first: QueuedAction) {
  const game = await startWithoutWindow(createProjectBundle(DEFAULT_PROJECT_OPTIONS));
  const { scene, debug, play, playUntil } = game;
  const { world, time, actionQueue } = scene;
  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  for (const enemy of world.enemyVisuals) enemy.nextAttackAt = Number.POSITIVE_INFINITY;
  // The frame after the push lets the game take the press, so the lock is already set when the
  // tests read it.
  actionQueue.push(first);
  await play(1);
  // With a lock until 1000 and earlyMs 100, it stops at the first frame at 900 or later.
  const playUntilEnd = (earlyMs: number) =>
    playUntil(() => world.actionLockedUntil - time.now <= earlyMs, SECOND);
  return { ...game, playUntilEnd };
}

it.each<[first: QueuedAction, next: QueuedAction, earlyMs: number, acts: boolean]>([
  ["dodge", "attack", 100, true],
  ["dodge", "dodge", 100, true],
  ["attack", "dodge", 100, true],
  ["attack", "dodge", 250, false],
])("after %s, buffers %s pressed %i ms too early: %s", async (first, next, earlyMs, acts) => {
  const { scene, debug, play, playUntil, playUntilEnd } = await startAction(first);
  const { world, time, actionQueue } = scene;
  // A combo's next attack is already buffered.
  if (first === "attack") actionQueue.push("attack");
  await playUntilEnd(earlyMs);
  // Noted before the press, since the next action sets a new end.
  const endsAt = world.actionLockedUntil;
  actionQueue.push(next);
  await playUntil(() => time.now >= endsAt, SECOND);
  await play(3);
  const { actionLocked, animationKey } = debug.snapshot();
  // In the last case the buffered attack may hold the lock, so the animation's name has to tell
  // which action runs.
  expect(actionLocked && animationKey?.includes(next)).toBe(acts);
});

it("buffers one press at a time: a dodge replaces an attack", async () => {
  const { scene, debug, play, playUntil, playUntilEnd } = await startAction("dodge");
  const endsAt = scene.world.actionLockedUntil;
  await playUntilEnd(120);
  scene.actionQueue.push("attack");
  // Puts the two presses in different frames, so that the attack is already waiting when the dodge
  // comes.
  await play(2);
  scene.actionQueue.push("dodge");
  await playUntil(() => scene.time.now >= endsAt, SECOND);
  await play(2);
  expect(debug.snapshot()).toMatchObject({ actionLocked: true });
  // The lock alone would also fit an attack. That no skill is cooling down shows that the dodge
  // has run instead.
  expect(scene.playerSkillCooldowns.size).toBe(0);
});

it("the next hero doesn't perform the previous one's buffered press", async () => {
  const { scene, play, playUntilEnd } = await startAction("dodge");
  await playUntilEnd(100);
  scene.actionQueue.push("attack");
  await play(1);
  takeControl(scene, scene.bundle.database.actors[0]!);
  await play(2);
  expect(scene.world.playerSwing).toBeUndefined();
});

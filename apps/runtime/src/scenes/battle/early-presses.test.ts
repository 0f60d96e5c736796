import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import type { QueuedAction } from "../../input/action-queue";

const SECOND = 62;

it.each<[first: QueuedAction, next: QueuedAction, earlyMs: number, acts: boolean]>([
  ["dodge", "attack", 100, true],
  ["dodge", "dodge", 100, true],
  ["attack", "dodge", 100, true],
  ["attack", "dodge", 250, false],
])("after %s, buffers %s pressed %i ms too early: %s", async (first, next, earlyMs, acts) => {
  const { scene, debug, play, playUntil } = await startWithoutWindow(
    createProjectBundle(DEFAULT_PROJECT_OPTIONS),
  );
  const { world, time, actionQueue } = scene;
  void debug.startBattle([scene.bundle.database.enemies[0]!.id], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  for (const enemy of world.enemyVisuals) enemy.nextAttackAt = Number.POSITIVE_INFINITY;
  actionQueue.push(first);
  await play(1);
  // A combo's next attack is already buffered.
  if (first === "attack") actionQueue.push("attack");
  await playUntil(() => world.actionLockedUntil - time.now <= earlyMs, SECOND);
  const endsAt = world.actionLockedUntil;
  actionQueue.push(next);
  await playUntil(() => time.now >= endsAt, SECOND);
  await play(3);
  const { actionLocked, animationKey } = debug.snapshot();
  expect(actionLocked && animationKey?.includes(next)).toBe(acts);
});

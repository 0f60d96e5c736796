/*
 * Drives EscapeAttempts with a hand-moved clock and a fixed random number, then compares the
 * messages and the escapes. The world is a real one with a few battle fields replaced, so the hold
 * timer and the count of failures work as in the game.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it, vi } from "vitest";
import { createGameWorld } from "../../core/game-world";
import { EscapeAttempts } from "./escape-attempts";

const [mira] = createSmallProject().database.actors;

/** Holds the key from the first millisecond, and returns the result of the attempts. */
function hold(heldMs: number, { chance = 1, boss = false } = {}) {
  const scene = { time: { now: 0 } };
  const world = createGameWorld(mira!.id);
  const foe = { combatant: { alive: true, stats: { agility: 70 } } };
  Object.assign(world, {
    combat: {},
    battleEscapable: !boss,
    enemyVisuals: [foe, { combatant: { ...foe.combatant, alive: false } }],
    keys: { flee: { isDown: true } },
  });
  const showToast = vi.fn<(text: string) => void>();
  const escaped = vi.fn();
  const attempts = new EscapeAttempts(
    scene as never,
    world,
    {
      ui: { showToast } as never,
      random: () => chance,
      actorById: () => mira,
      statsOf: ({ stats }) => ({ ...stats, agility: 30 }),
    },
    escaped,
  );
  // The clock moves in frames of 10 ms and includes heldMs itself, so `hold(600)` reaches the
  // first attempt.
  for (; scene.time.now <= heldMs; scene.time.now += 10) attempts.update();
  return { said: showToast.mock.calls.map(([text]) => text), escapes: escaped.mock.calls.length };
}

it("tries to escape about every 600 ms while the key is held", () => {
  expect(hold(590).said).toEqual([]);
  // The attempts fall at 600 and 1210 ms: the timer restarts on the frame after an attempt, at
  // 610.
  expect(hold(1300).said).toEqual(["Could not get away!", "Could not get away!"]);
});

it("the chance to escape depends on agility and rises after a failed attempt; bosses allow no escape", () => {
  expect(hold(600, { chance: 0.29 }).escapes).toBe(1);
  expect(hold(600, { chance: 0.3 }).escapes).toBe(0);
  // Exactly one escape proves that the first attempt failed and the second succeeded, because the
  // callback here doesn't end the battle.
  expect(hold(1300, { chance: 0.39 }).escapes).toBe(1);
  expect(hold(600, { chance: 0, boss: true })).toEqual({
    said: ["There is no escape from this."],
    escapes: 0,
  });
});

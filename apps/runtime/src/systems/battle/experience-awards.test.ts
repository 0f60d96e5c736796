/*
 * Awards experience to a party of three: Mira and Toren are active, the third is in reserve. Each
 * test starts from a fresh state in which Toren has 0 HP, so he earns nothing unless the test
 * revives him. The callbacks read the same state that the award changes, so levels and stats stay
 * in step.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { beforeEach, expect, it, vi } from "vitest";
import { actorStats, levelOf } from "../../core/actor-progress";
import { createRuntimeState } from "../../core/new-game";
import type { RuntimeState } from "../../core/runtime-state";
import { awardExperience } from "./experience-awards";

const project = createSmallProject();
const [mira, toren] = project.database.actors;
/**
 * A copy of Mira under another id, so that the reserve member has valid actor data.
 */
const third = { ...mira!, id: "actor-third" };
const bundle = { ...project, database: { ...project.database, actors: [mira!, toren!, third] } };
const MIRA = mira!.id;

let state: RuntimeState;
const showToast = vi.fn();
const playFirstSfx = vi.fn();

/**
 * Builds the callbacks anew on each call, because beforeEach replaces `state`.
 */
function award(amount: number): void {
  const actorById = (id: string) => bundle.database.actors.find((actor) => actor.id === id);
  awardExperience(
    {
      state,
      bundle,
      ui: { showToast } as never,
      actorById,
      skillById: (id) => bundle.database.skills.find((skill) => skill.id === id),
      statsOf: (actor) => actorStats(bundle, state, actor),
      nameOf: ({ name }) => name,
      levelOf: (actor) => levelOf(state, actor),
      activePartyActorIds: () => [MIRA, toren!.id],
      reservePartyActorIds: () => [third.id],
      playFirstSfx,
      onStateChanged: () => {},
      skillIdsOf: () => [],
      spriteOf: () => undefined,
      setKeyOf: () => undefined,
    },
    amount,
  );
}

beforeEach(() => {
  state = createRuntimeState(bundle);
  state.actorHp[toren!.id] = 0;
  showToast.mockClear();
  playFirstSfx.mockClear();
});

it("gives living members the full amount, and the reserve its share", () => {
  award(45);
  // Toren has no entry at all, not even one of 0.
  expect(state.actorExperience).toEqual({ [MIRA]: 45, [third.id]: 22 });
});

it("plays the level-up sound once for several members", () => {
  // With Toren alive, all three can rise at once: three notices, but one sound.
  state.actorHp[toren!.id] = 10;
  award(1);
  expect(playFirstSfx).not.toHaveBeenCalled();
  award(5000);
  expect(showToast).toHaveBeenCalledTimes(3);
  expect(playFirstSfx).toHaveBeenCalledTimes(1);
});

it("adds the new level's HP without a full heal, and names the learned skill", () => {
  const { maxHp } = actorStats(bundle, state, mira!);
  // Starts 20 HP below the maximum. The same 20 must still be missing after the level-up, which
  // rules out both a full heal and unchanged HP.
  state.actorHp[MIRA] = maxHp - 20;
  award(2000);
  const { maxHp: grown } = actorStats(bundle, state, mira!);
  expect(grown).toBeGreaterThan(maxHp);
  expect(state.actorHp[MIRA]).toBe(grown - 20);
  expect(showToast).toHaveBeenCalledWith(
    expect.stringMatching(/^Mira reached level \d+ and learned Mend!$/),
    "success",
    { isNews: true, topic: `level of ${MIRA}`, saysMore: true },
  );
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ActorTarget, ValueOperation } from "@halvane/shared/model/event-values";
import { experienceForLevel } from "@halvane/shared/rules/levels";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import { skillIdsOf } from "../action-skills";
import { statsOf } from "../actors";

const MIRA = "actor-mira";
const TOREN = "actor-toren";

it("losing experience lowers level, skills and health", async () => {
  const project = createSmallProject();
  const mira = project.database.actors.find(({ id }) => id === MIRA)!;
  const { scene, debug } = await startWithoutWindow(project);
  const { state } = scene;
  const change = (target: ActorTarget, operation: ValueOperation, amount: number) =>
    debug.runCommands([{ type: "changeExperience", target, operation, amount }]);
  const leader = { kind: "leader" } as const;
  const thirdLevel = experienceForLevel(mira, 3);

  await change(leader, "set", thirdLevel);
  await debug.runCommands([{ type: "fullRecover", target: leader }]);
  expect(state.actorLevel[MIRA]).toBe(3);
  expect(skillIdsOf(scene, mira)).toContain("skill-mend");
  const healthBefore = state.actorHp[MIRA]!;

  await change(leader, "subtract", 1);
  expect(state).toMatchObject({
    actorLevel: { [MIRA]: 2 },
    actorExperience: { [MIRA]: thirdLevel - 1 },
    partyActorLevels: { [MIRA]: 2 },
  });
  expect(skillIdsOf(scene, mira)).not.toContain("skill-mend");
  expect(state.actorHp[MIRA]).toBe(statsOf(scene, mira).maxHp);
  expect(state.actorHp[MIRA]).toBeLessThan(healthBefore);

  // Actors outside the party lose experience too, but never drop below their starting level.
  const toren = { kind: "actor", actorId: TOREN } as const;
  await change(toren, "set", 5000);
  expect(state.actorLevel[TOREN]).toBeGreaterThan(2);
  await change(toren, "subtract", 6000);
  expect(state).toMatchObject({ actorLevel: { [TOREN]: 2 }, actorExperience: { [TOREN]: 0 } });

  // An event can set a level below the starting level. Without experience to lose, the level doesn't change.
  await debug.runCommands([{ type: "changeLevel", target: toren, operation: "set", amount: 1 }]);
  await change(toren, "subtract", 10);
  expect(state.actorLevel[TOREN]).toBe(1);
});

import { collectRewards } from "@halvane/shared/combat/simulation";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ownValue } from "@halvane/shared/model/own-value";
import { recordDefeatedEnemy } from "@halvane/shared/rules/defeated-enemies";
import type { QuestEvent } from "@halvane/shared/rules/quests";
import type { GameWorld } from "../../core/game-world";
import { recordsOf } from "../../core/project-records";
import type { RuntimeState } from "../../core/runtime-state";
import { t } from "../../core/runtime-text";
import type { RuntimeUi } from "../../ui/runtime-ui";
import type { MapLookups } from "../callbacks";

interface RewardCallbacks extends Pick<MapLookups, "currentMap"> {
  state: RuntimeState;
  ui: RuntimeUi;
  grantItems(itemIds: readonly string[]): void;
  reportQuestEvent(event: QuestEvent): void;
}

/** Returns the party's statuses without those that end with the battle. */
export function lastingStatuses(
  { actorStatusEffectIds, partyActorIds }: RuntimeState,
  bundle: ProjectBundle,
): Record<string, string[]> {
  const { statusEffects } = recordsOf(bundle);
  const lasting = { ...actorStatusEffectIds };
  for (const actorId of partyActorIds) {
    const statusIds = ownValue(actorStatusEffectIds, actorId);
    if (statusIds) lasting[actorId] = statusIds.filter((id) => statusEffects.get(id)?.persistAfterBattle);
  }
  return lasting;
}

/** Revives fallen followers with 1 HP. */
export function reviveFollowers({ partyFollowers }: GameWorld, { actorHp }: RuntimeState): void {
  for (const { actorId, fallen } of partyFollowers) if (fallen) actorHp[actorId] = 1;
}

/** Adds money, items and quest progress, and marks the battle's map event as defeated. Returns the experience. */
export function collectSpoils(
  { enemyVisuals, battleSourceEventId }: GameWorld,
  { state, ui, grantItems, reportQuestEvent, currentMap }: RewardCallbacks,
): number {
  const beaten = enemyVisuals.map(({ definition }) => definition);
  const { experience, currency, itemIds } = collectRewards(beaten);
  state.currency += currency;
  for (const { id } of beaten) reportQuestEvent({ kind: "defeat-enemy", enemyId: id });
  const { id: mapId, events } = currentMap();
  if (events.some(({ id }) => id === battleSourceEventId)) {
    recordDefeatedEnemy(state, mapId, battleSourceEventId);
  }
  ui.showToast(victoryNotice(experience, currency), "success");
  grantItems(itemIds);
  return experience;
}

function victoryNotice(experience: number, currency: number): string {
  if (experience > 0 && currency > 0) {
    return t("battle.victory.rewards", "Victory! +{experience} EXP, +{currency} currency", {
      experience,
      currency,
    });
  }
  if (experience > 0) return t("battle.victory.experience", "Victory! +{experience} EXP", { experience });
  if (currency > 0) return t("battle.victory.currency", "Victory! +{currency} currency", { currency });
  return t("battle.victory.unrewarded", "Victory!");
}

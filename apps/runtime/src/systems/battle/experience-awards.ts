/*
 * Shares out experience after a fight and carries its effects into the runtime state. The amount
 * is first split into awards per actor; each award then updates level and experience and, on a new
 * level, HP, MP and a notice. The sound, the party levels and the change callback come once at the
 * end, when all the members are up to date.
 */
import type { Actor } from "@halvane/shared/model/actors";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ownValue } from "@halvane/shared/model/own-value";
import { applyExperience, distributeExperience, type ExperienceGain } from "@halvane/shared/rules/levels";
import { updatePartyLevels } from "../../core/actor-progress";
import { DEFAULT_SOUNDS } from "../../core/default-sounds";
import type { RuntimeState } from "../../core/runtime-state";
import { t } from "../../core/runtime-text";
import type { RuntimeUi } from "../../ui/runtime-ui";
import type { RecordLookups } from "../callbacks";

interface AwardCallbacks extends RecordLookups {
  state: RuntimeState;
  bundle: ProjectBundle;
  ui: RuntimeUi;
  activePartyActorIds(): string[];
  reservePartyActorIds(): string[];
  levelOf(actor: Actor): number;
  playFirstSfx(assetIds: readonly string[], volume: number): void;
  onStateChanged(state: RuntimeState): void;
}

const LEVEL_UP_VOLUME = 0.7;

/** Gives the full amount to each active member who is alive, and a share to the reserve. */
export function awardExperience(callbacks: AwardCallbacks, amount: number): void {
  // Nothing to give means no write and no change notice.
  if (amount <= 0) return;
  const { state, bundle, actorById } = callbacks;
  // A member without an HP entry counts as fallen. The reserve isn't filtered by HP here.
  const standing = callbacks.activePartyActorIds().filter((id) => (ownValue(state.actorHp, id) ?? 0) > 0);
  const awards = distributeExperience(standing, amount, {
    actorIds: callbacks.reservePartyActorIds(),
    rate: bundle.manifest.settings.gameplay.reserveExperienceRate,
  });
  let hasRisen = false;
  for (const [actorId, award] of awards) {
    const actor = actorById(actorId);
    // giveExperience comes before the flag is set and runs for each known actor, even after
    // another has risen. An id without an actor record is skipped.
    if (actor && giveExperience(callbacks, actor, award)) hasRisen = true;
  }
  // Plays the sound once, because several at the same moment would only be louder.
  if (hasRisen) callbacks.playFirstSfx([DEFAULT_SOUNDS.levelUp, DEFAULT_SOUNDS.healing], LEVEL_UP_VOLUME);
  updatePartyLevels(state);
  callbacks.onStateChanged(state);
}

/** Returns true if the actor has reached a new level. */
function giveExperience(callbacks: AwardCallbacks, actor: Actor, award: number): boolean {
  const { state } = callbacks;
  const progress = {
    level: callbacks.levelOf(actor),
    experience: ownValue(state.actorExperience, actor.id) ?? 0,
  };
  // Changes `progress` in place, so the state is written from it afterwards, also when no new
  // level was reached.
  const gain = applyExperience(progress, actor, award);
  state.actorLevel[actor.id] = progress.level;
  state.actorExperience[actor.id] = progress.experience;
  if (!gain.leveledUp) return false;
  const { previousStats, stats } = gain;
  // Read after the new level is in the state, so that the maximums fit that level.
  const sheet = callbacks.statsOf(actor);
  // Adds only the growth, so damage stays: 80 HP with a maximum that grows from 100 to 120 becomes
  // 100. Without a stored value, the member counts as full before the level-up. The sheet's
  // maximum is the upper limit.
  const grown = (current: number | undefined, before: number, after: number, most: number) =>
    Math.min(most, (current ?? before) + after - before);
  const { actorHp, actorMp } = state;
  const { id } = actor;
  actorHp[id] = grown(ownValue(actorHp, id), previousStats.maxHp, stats.maxHp, sheet.maxHp);
  actorMp[id] = grown(ownValue(actorMp, id), previousStats.maxMp, stats.maxMp, sheet.maxMp);
  announceLevel(callbacks, actor, gain);
  return true;
}

/**
 * Learned skills without a record are left out of the text. If no name remains, the plain message
 * is shown and `saysMore` is false.
 */
function announceLevel(callbacks: AwardCallbacks, actor: Actor, { level, learned }: ExperienceGain): void {
  const { ui, nameOf, skillById } = callbacks;
  const name = nameOf(actor);
  const skills = learned.flatMap((id) => skillById(id)?.name ?? []).join(", ");
  ui.showToast(
    skills
      ? t("battle.levelUp.withSkills", "{name} reached level {level} and learned {skills}!", {
          name,
          level,
          skills,
        })
      : t("battle.levelUp.plain", "{name} reached level {level}!", { name, level }),
    "success",
    // If a quest brings another level right after the battle, its notice replaces this one, unless this one mentions
    // new skills.
    { isNews: true, topic: `level of ${actor.id}`, saysMore: skills !== "" },
  );
}

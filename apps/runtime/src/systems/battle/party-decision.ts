import type { PartyBehaviorRule } from "@halvane/shared/model/actors";

/** What a follower has made up its mind to do. */
export interface PartyDecision {
  /** null: no authored rule, but the actor's built-in behaviour. */
  ruleId: string | null;
  action: PartyBehaviorRule["action"];
  skillId?: string;
  /** The action may not start yet. */
  coolingDown: boolean;
  /** Shown by the debug overlay. */
  reason: string;
}

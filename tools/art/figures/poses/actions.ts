import * as activities from "./activities";
import * as attacks from "./attacks";
import { idle, run, stroll, walk } from "./gaits";
import type { Action } from "./pose";
import * as reactions from "./reactions";
import * as spells from "./spells";

/** Animations of people, by action name. */
export const ACTIONS: Readonly<Record<string, Action>> = {
  idle,
  walk,
  run,
  hurt: reactions.hurt,
  defeat: reactions.defeat,
  victory: activities.victory,
  interaction: activities.interact,
  interact: activities.interact,
  "sword-draw": activities.drawWeapon,
  "sword-attack": attacks.swordCut,
  "sword-attack1": attacks.swordCut,
  "sword-attack2": attacks.swordBackCut,
  "sword-attack3": attacks.overhead,
  "charged-attack-prep": activities.chargePreparation,
  "charged-attack-loop": activities.chargeLoop,
  "charged-attack": attacks.whirl,
  "greatsword-attack": attacks.greatswordSweep,
  "spear-thrust": attacks.thrust(26),
  guard: reactions.guard,
  "bow-draw": activities.bowDraw,
  "bow-aim": activities.bowAim,
  "bow-release": activities.bowRelease,
  "rapid-shot": activities.rapidShot,
  "piercing-shot": activities.piercingShot,
  "knife-attack": attacks.thrust(11),
  "crouched-scout": activities.crouch,
  cast: spells.cast,
  channel: spells.channel,
  "area-spell": spells.areaSpell,
  "cleansing-spell": spells.cleansingSpell,
  "healing-spell": spells.healingSpell,
  "protective-spell": spells.protectiveSpell,
  "revival-spell": spells.revivalSpell,
  "magical-guard": spells.magicalGuard,
  dodge: reactions.dodge,
  "dodge-step": reactions.dodgeStep,
  "teleport-dodge": reactions.teleport,
  knockback: reactions.knockback,
  "item-use": activities.useItem,
  "research-interaction": activities.read,
  "medical-treatment": activities.treat,
  "shield-block": reactions.shieldBlock,
  "shield-impact": reactions.shieldImpact,
  "shield-bash": attacks.shieldBash,
  "defensive-advance": (frame, count) => ({
    ...stroll(frame, count),
    ...{
      lean: 20,
      nod: -8,
      twist: -30,
      leftHand: [0, 10, 12],
      rightHand: [-10, 9, -4],
      blade: [-0.9, 0.3, -0.3],
    },
  }),
  "guard-break": reactions.guardBreak,
  "staff-attack": attacks.swordCut,
  "hammer-draw": activities.drawWeapon,
  "hammer-attack1": attacks.swordCut,
  "hammer-attack2": attacks.swordBackCut,
  "heavy-overhead-attack": attacks.overhead,
  repair: activities.repair,
  "barricade-place": activities.placeBarricade,
};

/** A slower walk for villagers and enemies. */
export const CALM_ACTIONS: typeof ACTIONS = { ...ACTIONS, walk: stroll };

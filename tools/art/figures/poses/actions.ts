import * as blows from "./blows";
import * as deeds from "./deeds";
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
  victory: deeds.victory,
  interaction: deeds.interact,
  interact: deeds.interact,
  "sword-draw": deeds.drawWeapon,
  "sword-attack": blows.swordCut,
  "sword-attack1": blows.swordCut,
  "sword-attack2": blows.swordBackCut,
  "sword-attack3": blows.overhead,
  "charged-attack-prep": deeds.chargePreparation,
  "charged-attack-loop": deeds.chargeLoop,
  "charged-attack": blows.whirl,
  "greatsword-attack": blows.greatswordSweep,
  "spear-thrust": blows.thrust(26),
  guard: reactions.guard,
  "bow-draw": deeds.bowDraw,
  "bow-aim": deeds.bowAim,
  "bow-release": deeds.bowRelease,
  "rapid-shot": deeds.rapidShot,
  "piercing-shot": deeds.piercingShot,
  "knife-attack": blows.thrust(11),
  "crouched-scout": deeds.crouch,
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
  "item-use": deeds.useItem,
  "research-interaction": deeds.read,
  "medical-treatment": deeds.treat,
  "shield-block": reactions.shieldBlock,
  "shield-impact": reactions.shieldImpact,
  "shield-bash": blows.shieldBash,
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
  "staff-attack": blows.swordCut,
  "hammer-draw": deeds.drawWeapon,
  "hammer-attack1": blows.swordCut,
  "hammer-attack2": blows.swordBackCut,
  "heavy-overhead-attack": blows.overhead,
  repair: deeds.repair,
  "barricade-place": deeds.placeBarricade,
};

/** A slower walk for villagers and enemies. */
export const CALM_ACTIONS: typeof ACTIONS = { ...ACTIONS, walk: stroll };

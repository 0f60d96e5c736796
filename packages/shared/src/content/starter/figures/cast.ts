/**
 * A character of the illustrated cast. Each action has its own sheet, with a row per direction and a column per
 * frame.
 */
export interface CastMember {
  /**
   * Part of every clip id and asset id, and together with the action it finds the sheet's hand
   * positions. A key without an entry in that table makes `sheetHands` throw. Body size, frame
   * size and frame timing also compare the exact key, such as "grave_warden".
   */
  readonly key: string;
  readonly name: string;
  /**
   * Number of frames per direction for each action, so a count of 6 means 48 cells over eight
   * directions. The names matter too, because `castClip` derives looping, movement lock and melee
   * hits from them. The order of the entries is the order of the clips.
   */
  readonly actions: Readonly<Record<string, number>>;
  /**
   * Gives the wind-up frames of melee attacks and of "release" a longer duration. Left out, the
   * member counts as no foe.
   */
  readonly isFoe?: boolean;
}

/**
 * Spread first into each hero's actions, so these clips come before the hero's own, and an own
 * entry with the same name would replace the count here.
 */
const HERO_ACTIONS = { idle: 4, walk: 8, run: 8, hurt: 3, defeat: 6, victory: 4, interaction: 4 };
const FOE_ACTIONS = { idle: 4, walk: 6, attack: 6, hurt: 3, defeat: 6 };

/**
 * Each action yields one clip per direction: the shambler's five actions make 40 clips.
 */
export const ILLUSTRATED_CAST: readonly CastMember[] = [
  {
    key: "tobble",
    name: "Tobble",
    actions: {
      ...HERO_ACTIONS,
      "sword-draw": 4,
      "sword-attack1": 6,
      "sword-attack2": 6,
      "sword-attack3": 8,
      "charged-attack-prep": 4,
      "charged-attack-loop": 4,
      "charged-attack": 8,
      guard: 4,
      "bow-draw": 4,
      "bow-aim": 4,
      "bow-release": 5,
      cast: 6,
      dodge: 6,
      knockback: 4,
      "item-use": 4,
    },
  },
  {
    key: "lyra",
    name: "Lyra",
    actions: {
      ...HERO_ACTIONS,
      "bow-draw": 4,
      "bow-aim": 4,
      "bow-release": 5,
      "rapid-shot": 6,
      "piercing-shot": 7,
      "knife-attack": 6,
      dodge: 6,
      "crouched-scout": 4,
    },
  },
  {
    key: "mateo",
    name: "Mateo",
    actions: {
      ...HERO_ACTIONS,
      "sword-attack": 6,
      "shield-block": 4,
      "shield-impact": 5,
      "shield-bash": 7,
      "defensive-advance": 6,
      "guard-break": 4,
      "dodge-step": 5,
    },
  },
  {
    key: "nadia",
    name: "Nadia",
    actions: {
      ...HERO_ACTIONS,
      "staff-attack": 6,
      cast: 6,
      channel: 4,
      "area-spell": 10,
      "cleansing-spell": 10,
      "magical-guard": 6,
      "teleport-dodge": 6,
      "research-interaction": 4,
    },
  },
  {
    key: "orin",
    name: "Orin",
    actions: {
      ...HERO_ACTIONS,
      "staff-attack": 6,
      cast: 6,
      channel: 4,
      "healing-spell": 8,
      "protective-spell": 8,
      "revival-spell": 10,
      guard: 4,
      "medical-treatment": 6,
    },
  },
  {
    key: "rosa",
    name: "Rosa",
    actions: {
      ...HERO_ACTIONS,
      "hammer-draw": 4,
      "hammer-attack1": 7,
      "hammer-attack2": 8,
      "heavy-overhead-attack": 10,
      guard: 4,
      repair: 6,
      "barricade-place": 6,
      dodge: 6,
    },
  },
  { key: "armored", name: "Armored", isFoe: true, actions: { ...FOE_ACTIONS, "heavy-attack": 8, guard: 4 } },
  { key: "crawler", name: "Crawler", isFoe: true, actions: { ...FOE_ACTIONS, leap: 6 } },
  { key: "grave_caller", name: "Grave Caller", isFoe: true, actions: { ...FOE_ACTIONS, cast: 6, summon: 8 } },
  {
    key: "grave_warden",
    name: "Grave Warden",
    isFoe: true,
    actions: {
      idle: 4,
      walk: 8,
      turn: 4,
      "basic-attack": 6,
      "heavy-attack": 10,
      "ranged-attack": 8,
      summon: 10,
      stagger: 4,
      "phase-transition": 10,
      "phase2-idle": 4,
      "phase2-attack1": 8,
      "phase2-attack2": 10,
      hurt: 3,
      defeat: 10,
    },
  },
  { key: "runner", name: "Runner", isFoe: true, actions: { ...FOE_ACTIONS, lunge: 6 } },
  { key: "shambler", name: "Shambler", isFoe: true, actions: FOE_ACTIONS },
  { key: "spitter", name: "Spitter", isFoe: true, actions: { ...FOE_ACTIONS, charge: 4, release: 6 } },
];

/** The hero's long weapons need more space than the regular frame, so their sheets have larger frames. */
export const HERO_WEAPON_ACTIONS = [
  { weapon: "greatsword", action: "greatsword-attack" },
  { weapon: "spear", action: "spear-thrust" },
] as const;

/** Size of a sheet's frames, and the position of the feet in them. */
export interface FrameSize {
  readonly frameWidth: number;
  readonly frameHeight: number;
  /**
   * Distance of the feet from the frame's left edge. It is half the width in all three sizes
   * below, so bodies stand centered.
   */
  readonly originX: number;
  /**
   * Distance of the feet from the top edge, which limits how tall a drawing can be. A person's
   * crown of 49 pixels fits into the 54 above the feet.
   */
  readonly originY: number;
}

export const PERSON_FRAME: FrameSize = { frameWidth: 64, frameHeight: 64, originX: 32, originY: 54 };
/**
 * The warden's crown is 48 × 1.85, about 89 pixels, which would not fit into a person's frame but
 * fits into the 102 above the feet here.
 */
const BOSS_FRAME: FrameSize = { frameWidth: 112, frameHeight: 112, originX: 56, originY: 102 };
export const WEAPON_FRAME: FrameSize = { frameWidth: 160, frameHeight: 160, originX: 80, originY: 88 };

/**
 * Any other key gets the person's frame, including the animals and unknown keys. `WEAPON_FRAME` is
 * not returned here, so code for the long weapons has to choose it itself.
 */
export const castFrame = (key: string): FrameSize => (key === "grave_warden" ? BOSS_FRAME : PERSON_FRAME);

/** Turns "sword-attack1" into "Sword Attack 1". */
export const actionWords = (action: string): string =>
  action
    .replace(/(\D)(\d)/g, "$1-$2")
    .split("-")
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(" ");

import type { Combatant } from "@halvane/shared/combat/combatants";
import type { WorldCircle } from "@halvane/shared/combat/hit-shapes";
import type { PartyDecision } from "@halvane/shared/combat/party-behavior";
import type { CombatSimulation } from "@halvane/shared/combat/simulation";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { CommonEvent } from "@halvane/shared/model/common-events";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Enemy } from "@halvane/shared/model/enemies";
import type { Point } from "@halvane/shared/model/identifiers";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { Skill } from "@halvane/shared/model/skills";
import type Phaser from "phaser";
import type { GameKeys } from "../input/game-keys";
import type { AudioMixer } from "../sound/audio-mixer";
import type { MoveRouteEntry } from "../systems/events/moving/move-route";
import type { Box } from "../systems/movement/action-motion";
import type { AnimationCatalog } from "../visual/figures/animation-catalog";
import type { OverlayRenderer } from "../visual/figures/overlay-renderer";
import type { StatusIndicators } from "../visual/figures/status-indicators";
import type { WorldLight } from "../visual/screen/lighting-layer";

export type EntitySprite = Phaser.Physics.Arcade.Sprite;
export type EventObject = EntitySprite | Phaser.GameObjects.Rectangle;
export type BattleMode = "on-map" | "separate-arena";
/** The result that a battle returns to its event. A defeat is missing, because no event continues after it. */
export type BattleOutcome = "victory" | "escape";

interface GamepadPlay {
  move: Readonly<Point>;
  run: boolean;
  guard: boolean;
  flee: boolean;
}

export interface RuntimeEventVisual {
  event: MapEvent;
  /** Index of the applied page, −1 for none. */
  pageIndex: number;
  object: EventObject;
  shadow?: Phaser.GameObjects.Image;
  /** Undefined if the event's page has no picture. */
  assetId?: string;
  setKey?: string;
  /** The physics body that belongs to the event's picture, stored while the event's page hides the picture. */
  bodyOfPicture?: Box;
  /** Whether a move route has replaced the picture of the event's page. */
  isDisguised?: boolean;
  direction: VisualDirection;
  light?: WorldLight;
  /** For doors only: how far the door has faded, from 0 to 1, because a character stands behind it. */
  seenThrough?: number;
}

export interface EnemyAttack {
  skill: Skill;
  clip?: AnimationClip;
  /** End of an attack that has no animation, on the battle clock. */
  endsAtMs: number;
  /** The distance to the target at which the enemy starts the attack. */
  reach: number;
  lastFrameIndex: number;
  /** Whether the attack has hit. Each attack hits only once. */
  resolved: boolean;
  /**
   * Only for skills whose animation doesn't trigger them: the time on the battle clock when the skill takes effect,
   * and the center of a blast with its mark on the ground.
   */
  release?: { atMs: number; blastPoint?: Point; mark?: Phaser.GameObjects.GameObject };
}

export interface EnemyVisual {
  definition: Enemy;
  combatant: Combatant;
  object: EntitySprite;
  shadow?: Phaser.GameObjects.Image;
  direction: VisualDirection;
  nextAttackAt: number;
  phase: 1 | 2;
  /** The end of the pose in which a boss announces the second phase. */
  changesUntilMs?: number;
  attack?: EnemyAttack;
  targetActorId?: string;
  flankIndex: number;
  threat?: Map<string, number>;
  stunnedUntilMs?: number;
  /**
   * Until this time, shortly after the battle begins, the enemy doesn't attack. Deleted if the enemy is hit earlier,
   * so that it can attack at once.
   */
  holdsBackUntilMs?: number;
  /** Until this time, an archer whose shot would miss doesn't shoot, but walks into line with the target. */
  linesUpUntilMs?: number;
  /** Hits don't interrupt the enemy until its next attack has ended. */
  ignoresStagger?: boolean;
  /** Number of recent attacks that have missed a target within reach. */
  misses: number;
  /** Whether the enemy is defeated and on the ground. */
  fallen: boolean;
}

export interface FollowerSwing {
  skill: Skill;
  clip: AnimationClip;
  lastFrameIndex: number;
  hitTargetIds: Set<string>;
}

export interface FollowerRangedCast {
  skill: Skill;
  clipId?: string;
  direction: VisualDirection;
  spawned: boolean;
  /** Whether the animation marks the frame on which the shot starts. */
  hasMarker: boolean;
  startedAt: number;
  expiresAt: number;
}

export interface FollowerTimedCast {
  skill: Skill;
  targetAllyId?: string;
  blastPoint?: Point;
  applyAt: number;
  applied: boolean;
  expiresAt: number;
}

export interface FollowerAiState {
  nextDecisionAt: number;
  decision: PartyDecision;
  nextAttackAt: number;
  guarding: boolean;
  /** Until this time, a cornered follower shoots from the spot instead of keeping a distance. */
  corneredUntil?: number;
  /** Until this time, the follower walks into line with the enemy, because a shot would miss. */
  linesUpUntil?: number;
  /** Until this time, the follower comes closer instead of attacking, because the last swing has missed. */
  comesCloserUntil?: number;
  swing?: FollowerSwing;
  rangedCast?: FollowerRangedCast;
  timedCast?: FollowerTimedCast;
}

export interface PartyFollower {
  actorId: string;
  object: EntitySprite;
  shadow?: Phaser.GameObjects.Image;
  direction: VisualDirection;
  ai: FollowerAiState;
  /** The follower's place in an arena, until the player moves. */
  arenaAnchor?: Point | undefined;
  /** Whether the follower is defeated and on the ground. */
  fallen?: boolean;
  /** The follower's place while the player stands still. */
  restingPlace?: Readonly<Point> | undefined;
}

export interface Projectile {
  object: EntitySprite;
  skill: Skill;
  attackerId: string;
  team: "party" | "enemy";
  expiresAt: number;
  /** The position up to which the projectile has been checked for hits. */
  x: number;
  y: number;
  /** The offset from the projectile to the ground below, where it hits walls. */
  toGround: Readonly<Point>;
}

export interface PlayerSwing {
  skill: Skill;
  clip: AnimationClip;
  stage: 1 | 2 | 3;
  lastFrameIndex: number;
  hitTargetIds: Set<string>;
  /**
   * Only for skills whose animation doesn't trigger them: the time on the scene clock when the skill takes effect,
   * and its target.
   */
  release?: { atMs: number } & ({ allyId: string } | { blastPoint: Point } | { reach: WorldCircle });
}

export interface PlayerCast {
  skill: Skill;
  clipId: string;
  spawned: boolean;
  expiresAt: number;
}

/** The player's stay on a map. It ends when the player goes to another map or starts a new game. */
export interface Visit {
  /** Arrival pages that have started, by `pageMark`. Each starts once per visit. */
  begun: Set<string>;
  /**
   * Whether all arrival pages have ended. If an update of the game adds another one, it can't rely on the characters'
   * original positions.
   */
  hasBegun: boolean;
}

/**
 * Identifies an event page or a plugin's common event. Includes the map's id, because events on two maps can share an
 * id.
 */
export const pageMark = (mapId: string, ...ids: readonly string[]) => [mapId, ...ids].join(" ");

export function newVisit(): Visit {
  return { begun: new Set(), hasBegun: false };
}

/**
 * State shared by the systems of the running scene. Times are in ms of the scene clock, except that enemies use the
 * battle clock.
 */
export interface GameWorld {
  readonly commonEvents: readonly CommonEvent[];
  controlledActorId: string;
  playerDirection: VisualDirection;
  player?: EntitySprite;
  playerShadow?: Phaser.GameObjects.Image;
  keys?: GameKeys;
  gamepad?: GamepadPlay;
  animations?: AnimationCatalog;
  overlays?: OverlayRenderer;
  statusIndicators?: StatusIndicators;
  audio?: AudioMixer;
  /** null: the project has no footstep sound. */
  footstepSfxId?: string | null;

  actionLockedUntil: number;
  comboQueued: boolean;
  lastComboStage: 0 | 1 | 2 | 3;
  comboChainUntil: number;
  hitstopUntil: number;
  guarding: boolean;
  guardStartedAt?: number;
  counterUntil: number;
  playerSwing?: PlayerSwing;
  playerCast?: PlayerCast;
  /** The animation of the player's last item use. It plays to its end before the idle animation starts. */
  playerGestureClipId?: string;
  frameEventCursors: WeakMap<object, { clipId: string; frameIndex: number }>;

  eventVisuals: RuntimeEventVisual[];
  mapLoadSerial: number;
  visit: Visit;
  /** Whether play is paused by an event or has ended. */
  busy: boolean;
  /** Whether the game is over. No event can resume play until a save is loaded. */
  gameOver: boolean;
  touchedEventIds: Set<string>;
  /** "player" or an event id → its running move route. */
  moveRoutes: Map<string, MoveRouteEntry>;
  timerElapsedMs: number;
  timerSecondsLeft?: number;
  encounterStepsRemaining: number;
  lastEncounterTile?: Readonly<Point>;

  partyFollowers: PartyFollower[];
  /**
   * The opacity that the running event has given the player, and whether it has been reapplied since, after a
   * transfer or a battle.
   */
  sceneOpacity?: { value: number; isCarried: boolean } | undefined;
  followersVisible: boolean;
  /** Whether an event has gathered the followers. They stay at the player's position until the event ends. */
  followersGathered: boolean;
  partyAiCooldowns: Map<string, number>;
  enemyVisuals: EnemyVisual[];
  projectiles: Projectile[];
  combat?: CombatSimulation;
  battleMode?: BattleMode;
  battleSourceEventId: string;
  /**
   * The event whose battle the player has escaped, or that the player's last attack has started. It can't start again
   * until the player has moved away.
   */
  fledEventId?: string | undefined;
  battleEscapable: boolean;
  failedEscapes: number;
  escapeHeldSince?: number;
  finishingBattle: boolean;
  returnPosition?: ReturnPosition;
  /**
   * The upper limit for fighters: the lower edge of a map's first row, or the top of an arena's ground. A fighter who
   * starts higher raises the arena's limit.
   */
  fieldTop?: number | undefined;
  /** The player's position when the arena opened, until the player moves. */
  arenaStart?: Readonly<Point> | undefined;
}

export function createGameWorld(
  controlledActorId: string,
  commonEvents: readonly CommonEvent[] = [],
): GameWorld {
  return {
    ...beforeBattle(),
    commonEvents,
    controlledActorId,
    playerDirection: "south",
    actionLockedUntil: 0,
    counterUntil: 0,
    frameEventCursors: new WeakMap(),
    eventVisuals: [],
    mapLoadSerial: 0,
    visit: newVisit(),
    busy: false,
    gameOver: false,
    touchedEventIds: new Set(),
    moveRoutes: new Map(),
    timerElapsedMs: 0,
    encounterStepsRemaining: 0,
    partyFollowers: [],
    followersVisible: true,
    followersGathered: false,
    partyAiCooldowns: new Map(),
    enemyVisuals: [],
    projectiles: [],
    battleSourceEventId: "",
  };
}

const NOBODY: readonly PartyFollower[] = [];

/**
 * The followers, or none while an event hides them: hidden followers don't fight, help or make a sound, and can't be
 * hit.
 */
export function presentFollowers(world: Pick<GameWorld, "followersVisible" | "partyFollowers">) {
  return world.followersVisible ? world.partyFollowers : NOBODY;
}

/** The state of a player without an action in progress. */
export const NO_PLAYER_ACTION = {
  guarding: false,
  guardStartedAt: undefined,
  playerSwing: undefined,
  playerCast: undefined,
  comboQueued: false,
  lastComboStage: 0,
  comboChainUntil: 0,
} as const;

/** The battle state while there is no battle. Applied after each battle and on entering a map. */
export function beforeBattle() {
  return {
    ...NO_PLAYER_ACTION,
    hitstopUntil: 0,

    combat: undefined,
    battleMode: undefined,
    fieldTop: undefined,
    arenaStart: undefined,
    battleEscapable: true,
    failedEscapes: 0,
    escapeHeldSince: undefined,
    finishingBattle: false,
  } satisfies Partial<GameWorld>;
}

/** The player's position and direction after a battle. */
export interface ReturnPosition extends Readonly<Point> {
  mapId: string;
  direction: VisualDirection;
}

type BodyOwner = { body: Phaser.Physics.Arcade.Body | Phaser.Physics.Arcade.StaticBody | null };

export function entryBody(object: EventObject): BodyOwner["body"] {
  return (object as BodyOwner).body;
}

/** The distance that other characters keep from a sprite, based on the body at its feet. */
export function separationRadius(sprite: EventObject): number {
  const body = entryBody(sprite);
  const scaleX = Math.abs(sprite.scaleX);
  const scaleY = Math.abs(sprite.scaleY);
  if (!body) return 8 * Math.max(scaleX, scaleY);
  if ("sourceWidth" in body) return Math.max(body.sourceWidth * scaleX, body.sourceHeight * scaleY) / 2;
  return Math.max(body.width, body.height) / 2;
}

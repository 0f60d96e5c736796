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
/** How a battle ends for whoever started it; after a defeat nobody goes on. */
export type BattleOutcome = "victory" | "escape";

/** What the gamepad asks of play in this frame. */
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
  /** Nothing while nothing of it is seen. */
  assetId?: string;
  setKey?: string;
  /** While nothing of it is seen: the ground that it takes up with a picture. */
  bodyOfPicture?: Box;
  /** It looks as a route wants it, not as its page does. */
  isDisguised?: boolean;
  direction: VisualDirection;
  light?: WorldLight;
  /** Of doors alone: from 0, as drawn, to 1, when somebody behind it is seen. */
  seenThrough?: number;
}

export interface EnemyAttack {
  skill: Skill;
  clip?: AnimationClip;
  /** On the battle clock, for one that no clip shows. */
  endsAtMs: number;
  /** How near the victim has to be. */
  reach: number;
  lastFrameIndex: number;
  /** The blow has landed: one hit per attack. */
  resolved: boolean;
  /** What its pictures do not bring about themselves: when on the battle clock, and a blast's place. */
  release?: { atMs: number; blastPoint?: Point };
}

export interface EnemyVisual {
  definition: Enemy;
  combatant: Combatant;
  object: EntitySprite;
  shadow?: Phaser.GameObjects.Image;
  direction: VisualDirection;
  nextAttackAt: number;
  phase: 1 | 2;
  /** Until then a boss shows that his second phase begins. */
  changesUntilMs?: number;
  attack?: EnemyAttack;
  targetActorId?: string;
  flankIndex: number;
  threat?: Map<string, number>;
  stunnedUntilMs?: number;
  /** At the start of a random fight; whoever is struck strikes back before. */
  holdsBackUntilMs?: number;
  /** Until then a shooter who would miss walks instead. */
  linesUpUntilMs?: number;
  /** Stands firm until its next attack has ended. */
  hasLostPatience?: boolean;
  /** Blows in a row that have missed although the victim stood within reach. */
  misses: number;
  /** It lies on the ground. */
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
  /** The clip itself says on which frame the shot leaves. */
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
  /** Until then he shoots from where he is instead of keeping his distance. */
  corneredUntil?: number;
  /** Until then he walks instead of shooting past the enemy. */
  linesUpUntil?: number;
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
  /** His place in an arena, until the player has left his own. */
  arenaAnchor?: Point | undefined;
  /** He lies on the ground. */
  fallen?: boolean;
  /** Where he stands while the player rests. */
  restingPlace?: Readonly<Point> | undefined;
}

export interface Projectile {
  object: EntitySprite;
  skill: Skill;
  attackerId: string;
  team: "party" | "enemy";
  expiresAt: number;
  /** Up to here it has met nothing. */
  x: number;
  y: number;
  /** From there down to the ground, where it meets walls. */
  toGround: Readonly<Point>;
}

export interface PlayerSwing {
  skill: Skill;
  clip: AnimationClip;
  stage: 1 | 2 | 3;
  lastFrameIndex: number;
  hitTargetIds: Set<string>;
  /** Of a skill that its pictures do not bring about: when on the scene clock, and on whom, where or how far. */
  release?: { atMs: number } & ({ allyId: string } | { blastPoint: Point } | { reach: WorldCircle });
}

export interface PlayerCast {
  skill: Skill;
  clipId: string;
  spawned: boolean;
  expiresAt: number;
}

/** From when the player comes to a map until he goes to another one, or begins another game. */
export interface Visit {
  /** The pages with which it has begun, as marks: each begins once. */
  begun: Set<string>;
  /** All of them are over. What begins later, after an update of the game, finds the player and others anywhere. */
  hasBegun: boolean;
}

/** Events of two maps may share an id, and plugins are the same on all. */
export const pageMark = (mapId: string, ...ids: readonly string[]) => [mapId, ...ids].join(" ");

export function newVisit(): Visit {
  return { begun: new Set(), hasBegun: false };
}

/** What more than one system of the running scene reads and writes. Scene times are in ms of the scene clock. */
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
  /** null: looked for and the project has none. */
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
  /** The clip of what he last did with an item: he stands still only once it has ended. */
  playerGestureClipId?: string;
  frameEventCursors: WeakMap<object, { clipId: string; frameIndex: number }>;

  eventVisuals: RuntimeEventVisual[];
  mapLoadSerial: number;
  visit: Visit;
  /** An event or the end of the game keeps play waiting. */
  busy: boolean;
  /** From a defeat until another game is loaded: no event gives play back. */
  gameOver: boolean;
  touchedEventIds: Set<string>;
  /** "player" or an event id → its authored route in flight. */
  moveRoutes: Map<string, MoveRouteEntry>;
  timerElapsedMs: number;
  timerSecondsLeft?: number;
  encounterStepsRemaining: number;
  lastEncounterTile?: Readonly<Point>;

  partyFollowers: PartyFollower[];
  /** What the scene in progress has made of the player, and whether it has taken him to another map since. */
  sceneOpacity?: { value: number; isCarried: boolean } | undefined;
  followersVisible: boolean;
  /** An event has called them to the player: until it ends, his place is theirs. */
  followersGathered: boolean;
  partyAiCooldowns: Map<string, number>;
  enemyVisuals: EnemyVisual[];
  projectiles: Projectile[];
  combat?: CombatSimulation;
  battleMode?: BattleMode;
  battleSourceEventId: string;
  /** Whose fight was the last one, and fled, or who was struck and began none: neither begins again at once. */
  fledEventId?: string | undefined;
  battleEscapable: boolean;
  failedEscapes: number;
  escapeHeldSince?: number;
  finishingBattle: boolean;
  returnPosition?: ReturnPosition;
  /** How far up fighters go: arenas are painted with a sky, where whoever began higher marks the line. */
  fieldTop?: number | undefined;
  /** Where the player stood when the arena opened, until he has left that place. */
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

/** Whom an event has hidden isn't there for anybody: he neither fights nor is fought, helps, or is heard. */
export function presentFollowers(world: Pick<GameWorld, "followersVisible" | "partyFollowers">) {
  return world.followersVisible ? world.partyFollowers : NOBODY;
}

/** Of a player who has begun nothing. */
export const NOTHING_BEGUN = {
  guarding: false,
  guardStartedAt: undefined,
  playerSwing: undefined,
  playerCast: undefined,
  comboQueued: false,
  lastComboStage: 0,
  comboChainUntil: 0,
} as const;

/** How the world stands before a battle, and on entering a map: nothing of the last fight may linger. */
export function beforeBattle() {
  return {
    ...NOTHING_BEGUN,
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

/** To where the player comes back from an arena, and where he looks there. */
export interface ReturnPosition extends Readonly<Point> {
  mapId: string;
  direction: VisualDirection;
}

type BodyOwner = { body: Phaser.Physics.Arcade.Body | Phaser.Physics.Arcade.StaticBody | null };

export function entryBody(object: EventObject): BodyOwner["body"] {
  return (object as BodyOwner).body;
}

/** The personal radius of a sprite, from its foot body. */
export function separationRadius(sprite: EventObject): number {
  const body = entryBody(sprite);
  const scaleX = Math.abs(sprite.scaleX);
  const scaleY = Math.abs(sprite.scaleY);
  if (!body) return 8 * Math.max(scaleX, scaleY);
  if ("sourceWidth" in body) return Math.max(body.sourceWidth * scaleX, body.sourceHeight * scaleY) / 2;
  return Math.max(body.width, body.height) / 2;
}

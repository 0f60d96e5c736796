import type { PartyDecision } from "@halvane/shared/combat/party-behavior";
import { isAllySkill } from "@halvane/shared/combat/skill-targets";
import type { Actor } from "@halvane/shared/model/actors";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import { directionFromVector } from "../../core/directions";
import type { EnemyVisual, EntitySprite, PartyFollower } from "../../core/game-world";
import { updateYDepth } from "../../visual/figures/depths";
import { guardAction } from "../../visual/figures/guard-action";
import { getUp, tipOver } from "../../visual/figures/lying-figure";
import { isShotFree, stepToShoot } from "../battle/line-up";
import { isBlast, REACH } from "../battle/skill-kinds";
import { isWall, isWalledOff } from "../movement/walls";
import { insideEdge } from "../movement/world-edge";
import { FollowerPlaces } from "./follower-places";
import type { FollowerServices } from "./follower-system";

/** As a fraction of the screen's height. */
const LOWEST_RETREAT = 0.8;
const CATCHING_UP = 1.1;
const ARRIVED_PIXELS = 0.01;
const RUNS_BEYOND_PIXELS = 60;
/** Still slow enough for the eye to follow. */
const FASTEST_PIXELS_PER_SECOND = 420;
/** A guarding follower attacks an enemy that is this close to the player or to the follower. */
const JOINS_IN_WITHIN_PIXELS = 64;
/**
 * Less than this fraction of a step counts as no movement. Otherwise a follower would run on the spot along a wall.
 */
const SMALLEST_MOVE = 0.3;
const CORNERED_MS = 4000;
const NO_STEP: Readonly<Point> = { x: 0, y: 0 };

/** Moves the followers: behind the player, or in battle as they have decided. */
export class FollowerMovement {
  readonly #services: FollowerServices;
  readonly #places: FollowerPlaces;

  constructor(services: FollowerServices) {
    this.#services = services;
    this.#places = new FollowerPlaces(services);
  }

  /**
   * Puts new followers directly at their places. If they walked there, they might have to come out of a wall, or turn
   * their backs to the player.
   */
  takePlaces(): void {
    const { player, partyFollowers } = this.#services.world;
    if (!player) return;
    this.#places.beginAtRest(player);
    for (const [index, follower] of partyFollowers.entries()) {
      if (follower.fallen) continue;
      const { x, y } = this.#places.find(follower, index, player);
      follower.object.setPosition(x, y);
      updateYDepth(follower.object, follower.shadow);
    }
  }

  /** Lays a follower on the ground, or lets the follower get up. */
  lay(follower: PartyFollower, actor: Actor, onGround: boolean): void {
    const { object, direction, fallen = false } = follower;
    if (fallen === onGround) return;
    follower.fallen = onGround;
    if (!onGround) {
      getUp(object);
      return;
    }
    const { animations } = this.#services.world;
    const clip = animations?.play(object, this.#setKeyOf(follower, actor), "defeat", direction, true);
    if (!clip) tipOver(object);
  }

  update(deltaMs: number): void {
    const { player, partyFollowers, followersVisible } = this.#services.world;
    if (!player) return;
    this.#places.leaveArenaStart(player);
    for (const [index, follower] of partyFollowers.entries()) {
      const actor = this.#services.callbacks.actorById(follower.actorId);
      if (!actor) continue;
      const { swing, rangedCast, timedCast } = follower.ai;
      const stays = follower.fallen || (swing ?? rangedCast ?? timedCast);
      if (!stays && !this.#steer(follower, actor, deltaMs))
        this.#walkTo(follower, actor, this.#places.find(follower, index, player), deltaMs);
      // Starting an animation shows its character, so hide it again.
      if (!followersVisible) follower.object.setVisible(false);
      updateYDepth(follower.object, follower.shadow);
    }
  }

  /** Walks straight to the place, even through walls, so that no follower is left behind. */
  #walkTo(follower: PartyFollower, actor: Actor, place: Readonly<Point>, deltaMs: number): void {
    const { object } = follower;
    const dx = place.x - object.x;
    const dy = place.y - object.y;
    const distance = Math.hypot(dx, dy);
    if (distance <= ARRIVED_PIXELS) {
      this.#rest(follower, actor);
      return;
    }
    // Followers are faster the further they are behind, so that a fast leader doesn't lose them.
    const haste = CATCHING_UP * Math.max(1, distance / RUNS_BEYOND_PIXELS);
    const fastest = (FASTEST_PIXELS_PER_SECOND * deltaMs) / 1000;
    const step = Math.min(distance, fastest, this.#stepOf(follower, actor, deltaMs) * haste) / distance;
    object.setPosition(object.x + dx * step, object.y + dy * step);
    this.#face(follower, dx, dy);
    this.#play(follower, actor, distance > RUNS_BEYOND_PIXELS ? "run" : "walk");
  }

  #rest(follower: PartyFollower, actor: Actor): void {
    const { animations } = this.#services.world;
    const { ai, direction } = follower;
    const stance = ai.guarding ? guardAction(animations, this.#setKeyOf(follower, actor), direction) : "idle";
    this.#play(follower, actor, stance);
  }

  /** Moves the follower as decided. Returns false if there is no reason to leave the place behind the player. */
  #steer(follower: PartyFollower, actor: Actor, deltaMs: number): boolean {
    const { decision } = follower.ai;
    if (decision.action === "follow") return false;
    const skill =
      decision.action === "use-skill"
        ? this.#services.partyAi.resolveDecisionSkill(actor, decision)
        : undefined;
    if (skill && isAllySkill(skill)) return this.#aimAtAlly(follower, actor);

    const { combat, finishingBattle, player } = this.#services.world;
    const { object } = follower;
    const enemy = combat && !finishingBattle && this.#services.partyAi.nearestAliveEnemy(object.x, object.y);
    if (!enemy) return false;
    const dx = enemy.object.x - object.x;
    const dy = enemy.object.y - object.y;
    const distance = Math.hypot(dx, dy);
    this.#face(follower, dx, dy);
    if (decision.action === "guard" && !this.#joinsIn(decision, enemy, distance)) return false;
    if (player && this.#isBlocked(object.x, object.y)) {
      // The follower has followed the player into a wall and can't get out alone.
      this.#walkTo(follower, actor, player, deltaMs);
      return true;
    }
    if (closesIn(decision, skill)) {
      const struck = skill ?? this.#services.partyAi.basicSkill(actor, follower);
      const reach = this.#services.partyAi.skillClipReach(follower, actor, struck);
      const missed = this.#services.scene.time.now < (follower.ai.comesCloserUntil ?? 0);
      const near = distance <= (missed ? reach / 2 : reach) + REACH.slack;
      if (near) this.#play(follower, actor, "idle");
      else this.#approach(follower, actor, enemy.object, deltaMs);
    } else if (decision.action === "retreat") {
      const backsOff = this.#step(
        follower,
        actor,
        -dx,
        this.#isLow(object) ? Math.min(0, -dy) : -dy,
        deltaMs,
      );
      if (!backsOff) this.#corner(follower);
      this.#play(follower, actor, backsOff ? "walk" : "idle");
    } else if (!skill?.projectileAssetId || !this.#lineUp(follower, actor, enemy.object, deltaMs)) {
      this.#play(follower, actor, "idle");
    }
    return true;
  }

  /**
   * A guarding follower stays with the player and helps against the player's enemies, but doesn't start an attack. If
   * the author has written rules for the follower, the rules decide when to attack.
   */
  #joinsIn({ ruleId }: PartyDecision, { object, threat }: EnemyVisual, distance: number): boolean {
    const { controlledActorId, player } = this.#services.world;
    if (ruleId !== null || !player || threat?.has(controlledActorId) !== true) return false;
    const fromPlayer = Math.hypot(player.x - object.x, player.y - object.y);
    return Math.min(distance, fromPlayer) <= JOINS_IN_WITHIN_PIXELS;
  }

  /** Moves into the firing line. Returns false if a shot would already hit the enemy. */
  #lineUp(follower: PartyFollower, actor: Actor, target: Readonly<Point>, deltaMs: number): boolean {
    const { object, direction } = follower;
    const walls = this.#services.callbacks.wallMap();
    const aside = stepToShoot(this.#services.world, object, target, direction) ?? NO_STEP;
    const place = { x: object.x + aside.x, y: object.y + aside.y };
    if (walls && (isWalledOff(walls, object, place) || !isShotFree(walls, place, target, direction))) {
      this.#corner(follower);
      this.#approach(follower, actor, target, deltaMs);
      return true;
    }
    if (aside === NO_STEP) return false;
    const moves = this.#step(follower, actor, aside.x, aside.y, deltaMs);
    this.#play(follower, actor, moves ? "walk" : "idle");
    return true;
  }

  /**
   * Approaches the target. If a wall blocks the way, the follower goes to the player instead, because the enemies
   * come there anyway.
   */
  #approach(follower: PartyFollower, actor: Actor, target: Readonly<Point>, deltaMs: number): void {
    const { object } = follower;
    const dx = target.x - object.x;
    const dy = target.y - object.y;
    if (this.#step(follower, actor, dx, dy, deltaMs))
      this.#play(follower, actor, Math.hypot(dx, dy) > RUNS_BEYOND_PIXELS ? "run" : "walk");
    else this.#walkTo(follower, actor, this.#services.world.player!, deltaMs);
  }

  /**
   * Stops the retreat for a while. Otherwise the follower would run back and forth between a wall and the preferred
   * distance, and never shoot.
   */
  #corner({ ai }: PartyFollower): void {
    ai.corneredUntil = this.#services.scene.time.now + CORNERED_MS;
  }

  #aimAtAlly(follower: PartyFollower, actor: Actor): boolean {
    const ally = this.#services.partyAi.mostInjuredAlly();
    if (!ally) return false;
    const { object } = follower;
    const sprite = this.#services.allySprite(ally.actorId);
    if (sprite) this.#face(follower, sprite.x - object.x, sprite.y - object.y);
    this.#play(follower, actor, "idle");
    return true;
  }

  /**
   * Whether the follower must not retreat further down: in an arena, the HUD's bars are at the bottom of the screen.
   */
  #isLow({ y }: EntitySprite): boolean {
    const { scene, world } = this.#services;
    return world.battleMode === "separate-arena" && y > LOWEST_RETREAT * scene.scale.gameSize.height;
  }

  /** Moves along one axis at a time, to slide along walls. Returns false if the follower has hardly moved. */
  #step(follower: PartyFollower, actor: Actor, dx: number, dy: number, deltaMs: number): boolean {
    const length = Math.hypot(dx, dy);
    if (length < 0.001) return false;
    const { object } = follower;
    const pixels = this.#stepOf(follower, actor, deltaMs);
    const step = pixels / length;
    const x = this.#isBlocked(object.x + dx * step, object.y) ? object.x : object.x + dx * step;
    const y = this.#isBlocked(x, object.y + dy * step) ? object.y : object.y + dy * step;
    const place = insideEdge(this.#services.scene, { x, y });
    const moved = Math.hypot(place.x - object.x, place.y - object.y);
    object.setPosition(place.x, place.y);
    return moved > SMALLEST_MOVE * pixels;
  }

  #isBlocked(x: number, y: number): boolean {
    const walls = this.#services.callbacks.wallMap();
    return walls !== undefined && isWall(walls, x, y);
  }

  #stepOf({ object }: PartyFollower, actor: Actor, deltaMs: number): number {
    const { movementSpeed } = this.#services.callbacks.battleStats(actor);
    return (movementSpeed * deltaMs) / (1000 * this.#services.callbacks.terrainCost(object.x, object.y));
  }

  #face(follower: PartyFollower, dx: number, dy: number): void {
    follower.direction = directionFromVector(dx, dy, follower.direction, this.#services.callbacks.eightWay());
  }

  #setKeyOf({ object }: PartyFollower, actor: Actor): string {
    return this.#services.callbacks.setKeyOf(actor) ?? object.texture.key;
  }

  #play(follower: PartyFollower, actor: Actor, action: string): void {
    const setKey = this.#setKeyOf(follower, actor);
    this.#services.world.animations?.play(follower.object, setKey, action, follower.direction);
  }
}

/** Whether the follower has to come close. Projectiles and blasts work from any position. */
function closesIn({ action }: PartyDecision, skill: Skill | undefined): boolean {
  if (action === "attack" || action === "guard") return true;
  return action === "use-skill" && skill !== undefined && !skill.projectileAssetId && !isBlast(skill);
}

import type { PartyDecision } from "@halvane/shared/combat/party-behavior";
import { isAllySkill } from "@halvane/shared/combat/skill-targets";
import type { Actor } from "@halvane/shared/model/actors";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import { directionFromVector } from "../../core/directions";
import type { EntitySprite, PartyFollower } from "../../core/game-world";
import { updateYDepth } from "../../visual/figures/depths";
import { stepToShoot } from "../battle/line-up";
import { isBlast, REACH } from "../battle/skill-kinds";
import { insideEdge } from "../movement/world-edge";
import { guardAction } from "./follower-actions";
import type { FollowerServices } from "./follower-system";

const TRAIL = { aside: 18, asidePerRow: 12, behind: 26, behindPerRow: 16 } as const;
/** Of the height of the screen. */
const LOWEST_RETREAT = 0.8;
const CATCHING_UP = 1.1;
const ARRIVED_PIXELS = 2;
const RUNS_BEYOND_PIXELS = 60;

/** Walks the followers: behind the player, or where their own decision takes them in a fight. */
export class FollowerMovement {
  readonly #services: FollowerServices;

  constructor(services: FollowerServices) {
    this.#services = services;
  }

  update(deltaMs: number): void {
    const { player, partyFollowers, followersVisible } = this.#services.world;
    if (!player) return;
    for (const [index, follower] of partyFollowers.entries()) {
      const actor = this.#services.callbacks.actorById(follower.actorId);
      if (!actor) continue;
      const { swing, rangedCast, timedCast } = follower.ai;
      const acting = swing ?? rangedCast ?? timedCast;
      if (!acting && !this.#steer(follower, actor, deltaMs))
        this.#trail(follower, actor, index, player, deltaMs);
      // A clip that begins shows its figure.
      if (!followersVisible) follower.object.setVisible(false);
      updateYDepth(follower.object, follower.shadow);
    }
  }

  /** Passes walls: nobody is left behind. */
  #trail(follower: PartyFollower, actor: Actor, index: number, leader: EntitySprite, deltaMs: number): void {
    const { object } = follower;
    const place = follower.arenaAnchor ?? insideEdge(this.#services.scene, this.#placeBehind(leader, index));
    const dx = place.x - object.x;
    const dy = place.y - object.y;
    const distance = Math.hypot(dx, dy);
    if (distance <= ARRIVED_PIXELS) {
      this.#play(follower, actor, "idle");
      return;
    }
    const step = Math.min(distance, this.#stepOf(follower, actor, deltaMs) * CATCHING_UP) / distance;
    object.setPosition(object.x + dx * step, object.y + dy * step);
    this.#face(follower, dx, dy);
    this.#play(follower, actor, distance > RUNS_BEYOND_PIXELS ? "run" : "walk");
  }

  #placeBehind(leader: EntitySprite, index: number): Point {
    const offset = this.#services.callbacks.formationOffsets()?.[index + 1];
    if (offset) {
      const { tileWidth, tileHeight } = this.#services.callbacks.currentMap();
      return { x: leader.x + offset.x * tileWidth, y: leader.y + offset.y * tileHeight };
    }
    const row = Math.floor(index / 2);
    const side = index % 2 === 0 ? -1 : 1;
    return {
      x: leader.x + side * (TRAIL.aside + TRAIL.asidePerRow * row),
      y: leader.y + TRAIL.behind + TRAIL.behindPerRow * row,
    };
  }

  /** False: the follower has no reason to leave his place behind the player. */
  #steer(follower: PartyFollower, actor: Actor, deltaMs: number): boolean {
    const { decision, guarding } = follower.ai;
    if (decision.action === "follow") return false;
    const skill =
      decision.action === "use-skill"
        ? this.#services.partyAi.resolveDecisionSkill(actor, decision)
        : undefined;
    if (skill && isAllySkill(skill)) return this.#aimAtAlly(follower, actor);

    const { combat, finishingBattle } = this.#services.world;
    const { object } = follower;
    const enemy = combat && !finishingBattle && this.#services.partyAi.nearestAliveEnemy(object.x, object.y);
    if (!enemy || (decision.action === "guard" && !guarding)) return false;
    const dx = enemy.object.x - object.x;
    const dy = enemy.object.y - object.y;
    this.#face(follower, dx, dy);
    if (closesIn(decision, skill)) {
      const struck = skill ?? this.#services.partyAi.basicSkill(actor, follower);
      const reach = this.#services.partyAi.skillClipReach(follower, actor, struck);
      const distance = Math.hypot(dx, dy);
      const near = distance <= reach + REACH.slack;
      if (!near) this.#step(follower, actor, dx, dy, deltaMs);
      this.#play(follower, actor, near ? "idle" : distance > RUNS_BEYOND_PIXELS ? "run" : "walk");
    } else if (decision.action === "retreat") {
      this.#step(follower, actor, -dx, this.#isLow(object) ? Math.min(0, -dy) : -dy, deltaMs);
      this.#play(follower, actor, "walk");
    } else if (skill?.projectileAssetId && this.#lineUp(follower, actor, enemy.object, deltaMs)) {
      this.#play(follower, actor, "walk");
    } else {
      const { animations } = this.#services.world;
      const setKey = this.#setKeyOf(follower, actor);
      this.#play(follower, actor, guarding ? guardAction(animations, setKey, follower.direction) : "idle");
    }
    return true;
  }

  /** False: a shot already flies at the enemy. */
  #lineUp(follower: PartyFollower, actor: Actor, target: Readonly<Point>, deltaMs: number): boolean {
    const aside = stepToShoot(this.#services.world, follower.object, target, follower.direction);
    if (aside) this.#step(follower, actor, aside.x, aside.y, deltaMs);
    return aside !== undefined;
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

  /** In an arena, whoever runs away would end behind the bars at the bottom of the screen. */
  #isLow({ y }: EntitySprite): boolean {
    const { scene, world } = this.#services;
    return world.battleMode === "separate-arena" && y > LOWEST_RETREAT * scene.scale.gameSize.height;
  }

  /** One axis after the other, so that a wall is slid along. */
  #step(follower: PartyFollower, actor: Actor, dx: number, dy: number, deltaMs: number): void {
    const length = Math.hypot(dx, dy);
    if (length < 0.001) return;
    const { object } = follower;
    const step = this.#stepOf(follower, actor, deltaMs) / length;
    const x = this.#isBlocked(object.x + dx * step, object.y) ? object.x : object.x + dx * step;
    const y = this.#isBlocked(x, object.y + dy * step) ? object.y : object.y + dy * step;
    const place = insideEdge(this.#services.scene, { x, y });
    object.setPosition(place.x, place.y);
  }

  #isBlocked(x: number, y: number): boolean {
    if (this.#services.world.battleMode === "separate-arena") return false;
    const { width, height, tileWidth, tileHeight, collision } = this.#services.callbacks.currentMap();
    const column = Math.floor(x / tileWidth);
    const row = Math.floor(y / tileHeight);
    if (column < 0 || row < 0 || column >= width || row >= height) return true;
    return collision[row * width + column] === true;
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

/** Shots and blasts are sent from wherever the follower stands. */
function closesIn({ action }: PartyDecision, skill: Skill | undefined): boolean {
  if (action === "attack") return true;
  return action === "use-skill" && skill !== undefined && !skill.projectileAssetId && !isBlast(skill);
}

import type { Combatant, Team } from "@halvane/shared/combat/combatants";
import type { WorldShape } from "@halvane/shared/combat/hit-shapes";
import { chestMuzzle, groundBelow, type ProjectileEvent, partyMuzzle } from "@halvane/shared/combat/muzzle";
import { projectileCollisionShape } from "@halvane/shared/combat/projectile-shapes";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Skill } from "@halvane/shared/model/skills";
import type Phaser from "phaser";
import { directionVector } from "../../core/directions";
import type { EnemyVisual, EntitySprite, GameWorld, Projectile } from "../../core/game-world";
import { DEPTH, depthAt } from "../../visual/figures/depths";
import { softDisc } from "../../visual/screen/soft-discs";
import type { Hits, MapLookups } from "../callbacks";
import { isWall, isWalledOff } from "../movement/walls";
import { hurtBoxesOf, touchesFigure } from "./contact";
import { figureRadius } from "./figure-radius";
import { stagger } from "./stagger";

export interface ProjectileCallbacks extends Hits, Pick<MapLookups, "wallMap"> {
  followerCombatant(actorId: string): Combatant | undefined;
  /** Starts a battle with an enemy on the map if the projectile touches it. Returns the event's id. */
  provoke(touches: (figure: EntitySprite) => boolean): string | undefined;
}

export interface ProjectileLaunch {
  x: number;
  y: number;
  /** The position of the shooter's feet. */
  feet: Readonly<Point>;
  direction: VisualDirection;
  assetId: string;
  skill: Skill;
  attackerId: string;
  team: Team;
  /** In pixels per second. */
  speed: number;
  lifetimeMs: number;
}

const STEP_PIXELS = 2;
const BODY = { least: 6, widthShare: 0.65, heightShare: 0.55 } as const;
const DEFAULT_SHOT = { assetId: "asset-projectile-arrow", speed: 260, lifetimeMs: 1500 } as const;
const SPARK = {
  key: "engine:shot",
  size: 10,
  steps: [
    [0, 1],
    [0.55, 1],
    [1, 0],
  ],
  color: 0xffe9a8,
} as const;
const HEIGHT_WITHOUT_PICTURE = 48;

/**
 * Moves projectiles and checks what they hit. Movement is checked in small steps, so that fast projectiles can't pass
 * through thin walls or small targets.
 */
export class ProjectileSystem {
  readonly #scene: Phaser.Scene;
  readonly #world: GameWorld;
  readonly #callbacks: ProjectileCallbacks;
  /** The enemies that the current projectile can reach in this frame; reused. */
  readonly #inWay: EnemyVisual[] = [];

  constructor(scene: Phaser.Scene, world: GameWorld, callbacks: ProjectileCallbacks) {
    this.#scene = scene;
    this.#world = world;
    this.#callbacks = callbacks;
  }

  spawn(launch: ProjectileLaunch): void {
    const { x, y, feet, direction, assetId, skill, attackerId, team, speed, lifetimeMs } = launch;
    const ground = groundBelow({ x, y }, feet, direction);
    const walls = this.#wallsFor(skill);
    // The projectile's start must not be behind a wall.
    if (walls && isWalledOff(walls, feet, ground)) return;
    const vector = directionVector(direction);
    const object = this.#scene.physics.add.sprite(x, y, this.#pictureOf(assetId));
    object.body.setSize(
      Math.max(BODY.least, object.width * BODY.widthShare),
      Math.max(BODY.least, object.height * BODY.heightShare),
    );
    object.setRotation(vector.angle).setDepth(depthAt(DEPTH.projectiles, y));
    object.setVelocity(vector.x * speed, vector.y * speed);
    const expiresAt = this.#scene.time.now + lifetimeMs;
    const toGround = { x: ground.x - x, y: ground.y - y };
    this.#world.projectiles.push({ object, skill, attackerId, team, expiresAt, x, y, toGround });
  }

  /** Some skills' projectiles ignore walls. */
  #wallsFor({ projectileCollidesWithTerrain }: Skill): GameMap | undefined {
    return projectileCollidesWithTerrain === false ? undefined : this.#callbacks.wallMap();
  }

  /**
   * Returns the projectile's picture, or a spark if the picture is missing, because players have to see a projectile
   * that can hit them.
   */
  #pictureOf(assetId: string): string {
    if (this.#scene.textures.exists(assetId)) return assetId;
    return softDisc(this.#scene, SPARK.key, SPARK.size, SPARK.steps, SPARK.color);
  }

  /** Fires a party member's projectile from the point set in the animation frame, or else from the chest. */
  launch(
    shooter: { sprite: EntitySprite; direction: VisualDirection; attackerId: string },
    skill: Skill,
    event?: ProjectileEvent,
    frame?: AnimationFrame,
  ): void {
    const { sprite, direction, attackerId } = shooter;
    const origin = partyMuzzle(sprite, direction, event, frame) ?? this.fallbackOrigin(sprite, direction);
    this.spawn({
      ...origin,
      feet: sprite,
      direction,
      skill,
      attackerId,
      team: "party",
      assetId: skill.projectileAssetId ?? event?.assetId ?? DEFAULT_SHOT.assetId,
      speed: skill.projectileSpeed ?? event?.speed ?? DEFAULT_SHOT.speed,
      lifetimeMs: skill.projectileLifetimeMs ?? event?.lifetimeMs ?? DEFAULT_SHOT.lifetimeMs,
    });
  }

  spawnPlayerProjectile(skill: Skill, event?: ProjectileEvent, frame?: AnimationFrame): void {
    const { player, playerDirection, controlledActorId: attackerId } = this.#world;
    if (player) this.launch({ sprite: player, direction: playerDirection, attackerId }, skill, event, frame);
  }

  /** Fires one projectile per cast, and only while the player still shows the cast's animation. */
  onPlayerProjectileFrame(event: ProjectileEvent, frame: AnimationFrame): void {
    const { player, playerCast } = this.#world;
    if (!player || !playerCast || playerCast.spawned) return;
    if (player.anims.currentAnim?.key !== playerCast.clipId) return;
    playerCast.spawned = true;
    this.spawnPlayerProjectile(playerCast.skill, event, frame);
  }

  fallbackOrigin(sprite: EntitySprite, direction: VisualDirection): Point {
    return chestMuzzle(sprite, sprite.displayHeight || HEIGHT_WITHOUT_PICTURE, direction);
  }

  update(): void {
    const { projectiles } = this.#world;
    if (projectiles.length === 0) return;
    let left = 0;
    for (const shot of projectiles) {
      if (this.#fly(shot)) projectiles[left++] = shot;
      else shot.object.destroy();
    }
    projectiles.length = left;
  }

  /** Checks what the projectile has hit since the last frame. Returns false if the projectile is gone. */
  #fly(shot: Projectile): boolean {
    const { object, expiresAt, x, y, toGround } = shot;
    if (!object.active || this.#scene.time.now >= expiresAt) return false;
    const dx = object.x - x;
    const dy = object.y - y;
    const length = Math.hypot(dx, dy);
    if (shot.team === "party") this.#findEnemiesInWay(shot, x + dx / 2, y + dy / 2, length / 2);
    const walls = this.#wallsFor(shot.skill);
    const steps = Math.max(1, Math.ceil(length / STEP_PIXELS));
    for (let step = 1; step <= steps; step += 1) {
      shot.x = x + (dx * step) / steps;
      shot.y = y + (dy * step) / steps;
      if (walls && isWall(walls, shot.x + toGround.x, shot.y + toGround.y)) return false;
      if (this.#hits(shot, walls)) return false;
    }
    object.setDepth(depthAt(DEPTH.projectiles, shot.y));
    return true;
  }

  /** Collects the enemies close enough for a detailed check, which is expensive. Most are too far away. */
  #findEnemiesInWay(shot: Projectile, x: number, y: number, halfLength: number): void {
    this.#inWay.length = 0;
    const shape = hitShape(shot);
    const size = shape.shape === "circle" ? shape.radius : Math.hypot(shape.width, shape.height);
    const offset = Math.hypot(shot.skill.hitbox.x, shot.skill.hitbox.y);
    for (const enemy of this.#world.enemyVisuals) {
      const { object } = enemy;
      const reach = figureRadius(hurtBoxesOf(this.#world, object), object.scaleX || 1);
      if (reach === 0) continue;
      const nearest = halfLength + size + offset + reach;
      if (Math.abs(object.x - x) <= nearest && Math.abs(object.y - y) <= nearest) this.#inWay.push(enemy);
    }
  }

  #hits(shot: Projectile, walls: GameMap | undefined): boolean {
    const { combat, player } = this.#world;
    const shape = hitShape(shot);
    if (!combat) {
      return this.#callbacks.provoke((figure) => this.#reaches(shot, shape, walls, figure)) !== undefined;
    }
    if (shot.team === "enemy") {
      // Enemy shots pass through followers.
      if (!player || !this.#reaches(shot, shape, walls, player)) return false;
      const shooter = this.#world.enemyVisuals.find(({ combatant }) => combatant.id === shot.attackerId);
      if (shooter) this.#callbacks.hitPlayer(shooter, shot.skill, shot);
      return shooter !== undefined;
    }
    const enemy = this.#inWay.find(
      ({ combatant, object }) => combatant.alive && this.#reaches(shot, shape, walls, object),
    );
    return enemy !== undefined && this.#hitEnemy(shot, enemy);
  }

  /**
   * Also checks for walls: projectiles fly above the ground, so on the screen they overlap characters behind a wall.
   */
  #reaches(
    { x, y, toGround }: Projectile,
    shape: WorldShape,
    walls: GameMap | undefined,
    sprite: EntitySprite,
  ): boolean {
    if (!touchesFigure(this.#world, shape, sprite)) return false;
    return !walls || !isWalledOff(walls, { x: x + toGround.x, y: y + toGround.y }, sprite);
  }

  /** Returns false if the shooter is unknown; the projectile then continues. */
  #hitEnemy({ attackerId, skill }: Projectile, enemy: EnemyVisual): boolean {
    const { combatants, timeMs } = this.#world.combat!;
    const fighter = combatants.find(({ id }) => id === attackerId);
    const attacker = fighter ?? this.#callbacks.followerCombatant(attackerId);
    if (!attacker) return false;
    const { amount } = this.#callbacks.hitEnemy(attacker, enemy, skill);
    if (amount > 0) stagger(enemy, timeMs, skill);
    return true;
  }
}

function hitShape({ skill, object, x, y }: Projectile): WorldShape {
  const { width = 0, height = 0 } = object.body ?? {};
  return projectileCollisionShape(skill, x, y, object.rotation, width, height);
}

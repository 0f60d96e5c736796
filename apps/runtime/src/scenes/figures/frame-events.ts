import type { Combatant } from "@halvane/shared/combat/combatants";
import { attachmentWorld } from "@halvane/shared/combat/geometry";
import type { ProjectileEvent } from "@halvane/shared/combat/muzzle";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { AnimationFrameEvent } from "@halvane/shared/model/frame-events";
import { directionVector } from "../../core/directions";
import { type EntitySprite, presentFollowers } from "../../core/game-world";
import { isSprite } from "../../systems/events/showing/event-appearance";
import { tweenActionMotion } from "../../systems/movement/action-motion";
import type { ClipFrame } from "../../visual/figures/animation-catalog";
import { protectsAfter } from "../../visual/figures/clip-timing";
import type { ParticleEvent } from "../../visual/screen/battle-animation-player";
import { SHAKE_PER_INTENSITY, shakeCamera } from "../camera";
import type { GameScene } from "../game-scene";
import { motionObstacles } from "../motion-obstacles";
import { playFootstep, playSfxFrom } from "../sounds";

interface FrameOwner {
  direction: VisualDirection;
  /** The fighter whom the frame can make invulnerable. */
  combatant?: Combatant | undefined;
  /** Undefined if other code starts the character's shots. */
  onProjectile?(event: ProjectileEvent, frame: AnimationFrame): void;
}

/** Default height of a frame's effects above the feet, as a share of the character's height. */
const MIDDLE_OF_FIGURE = 0.4;

/**
 * Runs the events of all animation frames that have just appeared: sounds, shots, particles and so on. Called once a
 * frame.
 */
export function pumpAllFrameEvents(scene: GameScene): void {
  const { world } = scene;
  if (world.player) {
    const entered = enteredFrame(scene, world.player);
    if (entered) {
      playFrameEvents(scene, entered, world.player, {
        direction: world.playerDirection,
        combatant: world.combat?.combatants[0],
        onProjectile: (event, frame) => scene.shots.onPlayerProjectileFrame(event, frame),
      });
    }
  }
  for (const { object, combatant, direction } of world.enemyVisuals) {
    const entered = enteredFrame(scene, object);
    if (entered) playFrameEvents(scene, entered, object, { direction, combatant });
  }
  for (const follower of presentFollowers(world)) {
    const { object, direction } = follower;
    const entered = enteredFrame(scene, object);
    if (!entered) continue;
    playFrameEvents(scene, entered, object, {
      direction,
      onProjectile: (event, frame) => scene.followers.onProjectileFrame(follower, event, frame),
    });
  }
  for (const { object, direction } of world.eventVisuals) {
    // Events hidden by a battle are still animated, but silent.
    if (!isSprite(object) || !object.visible) continue;
    const entered = enteredFrame(scene, object);
    if (entered) playFrameEvents(scene, entered, object, { direction });
  }
}

/** The frame that the sprite has reached since the last call, if it has events. */
function enteredFrame({ world }: GameScene, sprite: EntitySprite): ClipFrame | undefined {
  const shown = sprite.active && sprite.anims.isPlaying && world.animations?.currentClipFrame(sprite);
  if (!shown) return undefined;
  const { clip, index, frame } = shown;
  const cursor = world.frameEventCursors.get(sprite);
  if (!cursor) {
    world.frameEventCursors.set(sprite, { clipId: clip.id, frameIndex: index });
  } else if (cursor.clipId === clip.id && cursor.frameIndex === index) {
    return undefined;
  } else {
    cursor.clipId = clip.id;
    cursor.frameIndex = index;
  }
  return frame.events.length > 0 ? shown : undefined;
}

function playFrameEvents(
  scene: GameScene,
  entered: ClipFrame,
  sprite: EntitySprite,
  owner: FrameOwner,
): void {
  for (const event of entered.frame.events) playFrameEvent(scene, event, entered, sprite, owner);
}

function playFrameEvent(
  scene: GameScene,
  event: AnimationFrameEvent,
  { clip, frame, index }: ClipFrame,
  sprite: EntitySprite,
  { direction, combatant, onProjectile }: FrameOwner,
): void {
  switch (event.type) {
    case "sound":
      playSfxFrom(scene, event.assetId, event.volume, sprite);
      break;
    case "camera-shake":
      shakeCamera(scene, event.durationMs, event.intensity * SHAKE_PER_INTENSITY);
      break;
    case "footstep":
      playFootstep(scene, sprite);
      break;
    case "invulnerability":
      // A dodge's protection starts with the key press and ends with the animation's last protecting frame. Earlier
      // frames can't end it.
      if (combatant && (event.enabled || !protectsAfter(clip, index)))
        protect(scene, combatant, event.enabled, frame.durationMs);
      break;
    case "movement": {
      const dx = event.x * (sprite.scaleX || 1);
      const dy = event.y * (sprite.scaleY || 1);
      tweenActionMotion(scene, sprite, dx, dy, frame.durationMs, "Linear", () =>
        motionObstacles(scene, sprite),
      );
      break;
    }
    case "projectile":
      onProjectile?.(event, frame);
      break;
    case "particle":
      emitFrameParticles(scene, event, frame, sprite, direction);
  }
}

function protect({ world }: GameScene, combatant: Combatant, enabled: boolean, durationMs: number): void {
  if (!world.combat) return;
  combatant.invulnerableUntilMs = enabled
    ? Math.max(combatant.invulnerableUntilMs, world.combat.timeMs + durationMs)
    : 0;
}

function emitFrameParticles(
  scene: GameScene,
  { type: _type, attachmentId, spreadDegrees, ...burst }: ParticleEvent,
  frame: AnimationFrame,
  sprite: EntitySprite,
  direction: VisualDirection,
): void {
  const point = attachmentWorld(frame, attachmentId, sprite.x, sprite.y, sprite.scaleX || 1);
  scene.layers.particles.emit({
    ...burst,
    x: point?.x ?? sprite.x,
    y: point?.y ?? sprite.y - Math.round(sprite.displayHeight * MIDDLE_OF_FIGURE),
    spread: (spreadDegrees * Math.PI) / 180,
    direction: directionVector(direction).angle,
  });
}

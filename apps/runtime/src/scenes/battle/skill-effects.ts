import { cellCapacity, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { WorldCircle } from "@halvane/shared/combat/hit-shapes";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import type Phaser from "phaser";
import { DEFAULT_EFFECTS } from "../../core/default-effects";
import { DEPTH } from "../../visual/figures/depths";
import { aboveHead } from "../figures/figure-extras";
import type { GameScene } from "../game-scene";

const FRAMES_PER_SECOND = 18;
const SINGLE_FRAME_MS = 180;
const FAINT_DANGER = 0.35;
/** One of the two colors stands out on any ground. */
const DANGER_COLORS = { area: 0xe0482e, edge: 0xfff1d6 };

/** Plays an effect's sprite sheet once on the map. */
export function showEffect(scene: GameScene, assetId: string, x: number, y: number): void {
  if (!scene.textures.exists(assetId)) return;
  const sheet = scene.records.assets.get(assetId);
  const frameCount = sheet ? cellCapacity(spriteSheetGrid(sheet)) : 1;
  const sprite = scene.add.sprite(x, y, assetId, frameCount > 1 ? 0 : undefined).setDepth(DEPTH.effects);
  if (frameCount === 1) {
    scene.time.delayedCall(SINGLE_FRAME_MS, () => sprite.destroy());
    return;
  }
  const key = `effect:${assetId}`;
  if (!scene.anims.exists(key)) {
    const frames = scene.anims.generateFrameNumbers(assetId, { start: 0, end: frameCount - 1 });
    scene.anims.create({ key, frames, frameRate: FRAMES_PER_SECOND, hideOnComplete: true });
  }
  sprite.once("animationcomplete", () => sprite.destroy());
  sprite.play(key);
}

/**
 * Marks the area of a coming blast and returns the mark, which becomes clearer until the blast. Projects without the
 * starter library's picture get a plain circle, because players have to see what to avoid.
 */
export function showDangerArea(
  scene: GameScene,
  { x, y, radius }: WorldCircle,
  durationMs: number,
): Phaser.GameObjects.GameObject {
  const { dangerArea } = DEFAULT_EFFECTS;
  const marker = scene.textures.exists(dangerArea)
    ? scene.add.image(x, y, dangerArea)
    : scene.add.circle(x, y, radius, DANGER_COLORS.area, 0.4).setStrokeStyle(2, DANGER_COLORS.edge);
  marker
    .setDepth(DEPTH.onGround)
    .setAlpha(FAINT_DANGER)
    .setScale((2 * radius) / marker.width);
  scene.tweens.add({ targets: marker, alpha: 1, duration: durationMs });
  return marker;
}

/** Plays a skill's effect: the author's battle animation, or else a single effect where the skill hits. */
export function playSkillEffect(
  scene: GameScene,
  { battleAnimationId, effectAssetId }: Skill,
  at: Point,
  userId: string,
  usualEffect: string = DEFAULT_EFFECTS.impact,
): void {
  const { bundle, layers, followers, cameras } = scene;
  const animation =
    battleAnimationId && bundle.database.battleAnimations.find(({ id }) => id === battleAnimationId);
  if (!animation) {
    showEffect(scene, effectAssetId ?? usualEffect, at.x, at.y);
  } else if (animation.anchor === "screen") {
    const { width, height } = cameras.main;
    void layers.battleAnimations.play(animation, { x: width / 2, y: height / 2 }, true);
  } else {
    const user = animation.anchor === "attacker" && followers.allySprite(userId);
    const place = user ? { x: user.x, y: aboveHead(scene, user) } : at;
    void layers.battleAnimations.play(animation, place);
  }
}

import type { AnimationBox } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import { syncBodyPosition } from "../../core/body-position";
import type { EntitySprite } from "../../core/game-world";
import { recordsOf } from "../../core/project-records";
import { ENGINE_DEFAULT_SHADOW_KEY } from "./default-sprites";
import { SHADOW_OPACITY } from "./depths";

const DEFAULT_BODY = { widthShare: 0.38, heightShare: 0.24, minimumWidth: 10, minimumHeight: 8 };
const STARTER_SHADOW_ID = "asset-shadow-character";
/**
 * The largest width of a default shadow. It can be wider than the frame, because its edge is soft and the feet hide
 * half of it.
 */
const WIDEST_SHADOW_IN_FRAMES = 1.5;
/**
 * If the project rounds positions to whole pixels, this also rounds scaled characters, which would otherwise shimmer
 * as they walk.
 */
const ROUNDED = "fullAuto";

interface BodyBox {
  width: number;
  height: number;
  offsetX: number;
  offsetY: number;
}

/** The position of the feet as a fraction of the frame: the sheet's own origin, or else the bottom center. */
export function sheetOrigin(asset: Asset | undefined, frameWidth: number, frameHeight: number): Point {
  const { originX, originY } = asset?.metadata ?? {};
  if (originX === undefined || originY === undefined) return { x: 0.5, y: 1 };
  return { x: originX / frameWidth, y: originY / frameHeight };
}

/** The "body" box on the first frame of the character's idle animation. */
export function authoredBodyBox(bundle: ProjectBundle, assetId: string): AnimationBox | undefined {
  const idle = bundle.animations.filter(
    (clip) => clip.action === "idle" && (clip.assetId === assetId || clip.ownerId === assetId),
  );
  const clip = idle.find(({ direction }) => direction === "south") ?? idle[0];
  return clip?.frames[0]?.boxes.find(({ kind }) => kind === "body");
}

/** Returns the physics body in frame pixels. `feet` is the position of the feet in the frame. */
export function bodyBox(
  box: AnimationBox | undefined,
  frameWidth: number,
  frameHeight: number,
  feet: Point,
): BodyBox {
  if (box) {
    const { shape } = box;
    const width = shape.shape === "circle" ? shape.radius * 2 : shape.width;
    const height = shape.shape === "circle" ? shape.radius * 2 : shape.height;
    return {
      width,
      height,
      offsetX: feet.x + shape.x - width / 2,
      // Round down: half a pixel below the feet is already the next cell, and a wall there would block the character.
      offsetY: Math.floor(feet.y + shape.y - height / 2),
    };
  }
  const width = Math.round(Math.max(DEFAULT_BODY.minimumWidth, frameWidth * DEFAULT_BODY.widthShare));
  const height = Math.round(Math.max(DEFAULT_BODY.minimumHeight, frameHeight * DEFAULT_BODY.heightShare));
  return {
    width,
    height,
    offsetX: Math.round(feet.x - width / 2),
    offsetY: Math.round(feet.y - height / 2),
  };
}

/** Creates a sprite with its feet at this point. The texture must be loaded. */
export function createEntitySprite(
  scene: Phaser.Scene,
  bundle: ProjectBundle,
  assetId: string,
  x: number,
  y: number,
  scale = 1,
  staticBody = false,
): EntitySprite {
  const asset = recordsOf(bundle).assets.get(assetId);
  const texture = scene.textures.get(assetId);
  const firstFrame = texture.has("0") ? 0 : undefined;
  const { realWidth: frameWidth, realHeight: frameHeight } = texture.get(firstFrame);
  const origin = sheetOrigin(asset, frameWidth, frameHeight);
  const feet = { x: origin.x * frameWidth, y: origin.y * frameHeight };
  const body = bodyBox(authoredBodyBox(bundle, assetId), frameWidth, frameHeight, feet);

  const sprite = scene.physics.add.sprite(x, y, assetId, firstFrame);
  sprite.setOrigin(origin.x, origin.y).setScale(scale).setVertexRoundMode(ROUNDED);
  sprite.body.setSize(body.width, body.height, false).setOffset(body.offsetX, body.offsetY);
  if (staticBody) {
    sprite.body.setImmovable(true);
    sprite.body.moves = false;
  }
  // A character created between two physics steps would otherwise be moved by the body's offset.
  syncBodyPosition(sprite);
  return sprite;
}

/** Uses the character's own shadow at its full size, or else the default shadow, scaled down for small characters. */
export function createShadow(
  scene: Phaser.Scene,
  bundle: ProjectBundle,
  assetId: string | undefined,
  figure: Pick<EntitySprite, "x" | "y" | "scale" | "width">,
): Phaser.GameObjects.Image | undefined {
  const candidates = [
    assetId,
    bundle.visualTheme?.shadowAssetId,
    STARTER_SHADOW_ID,
    ENGINE_DEFAULT_SHADOW_KEY,
  ];
  const texture = candidates.find((candidate) => candidate && scene.textures.exists(candidate));
  if (!texture) return undefined;
  const shadow = scene.add.image(figure.x, figure.y - 1, texture);
  const fit = texture === assetId ? 1 : Math.min(1, (figure.width * WIDEST_SHADOW_IN_FRAMES) / shadow.width);
  return shadow
    .setScale(figure.scale * fit)
    .setVertexRoundMode(ROUNDED)
    .setAlpha(SHADOW_OPACITY);
}

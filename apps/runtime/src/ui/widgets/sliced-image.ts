import type Phaser from "phaser";

/** The edges of a picture that keep their shape, in pixels of the picture. */
export interface SliceBorders {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/**
 * Nine-slice scaling: draws a picture into a rectangle of any size. Corners keep their shape, edges stretch in one
 * direction, and the middle stretches in both.
 */
export function slicedImage(
  scene: Phaser.Scene,
  assetId: string,
  width: number,
  height: number,
  { left, right, top, bottom }: SliceBorders,
  cornerScale = 1,
): Phaser.GameObjects.Container {
  const source = scene.textures.get(assetId).getSourceImage();
  const across = [0, left, source.width - right, source.width];
  const down = [0, top, source.height - bottom, source.height];
  const toAcross = [0, left * cornerScale, width - right * cornerScale, width];
  const toDown = [0, top * cornerScale, height - bottom * cornerScale, height];
  const pieces: Phaser.GameObjects.Image[] = [];
  for (let row = 0; row < 3; row += 1) {
    for (let column = 0; column < 3; column += 1) {
      const x = across[column]!;
      const y = down[row]!;
      const fromWidth = across[column + 1]! - x;
      const fromHeight = down[row + 1]! - y;
      const toWidth = toAcross[column + 1]! - toAcross[column]!;
      const toHeight = toDown[row + 1]! - toDown[row]!;
      if (Math.min(fromWidth, fromHeight, toWidth, toHeight) <= 0) continue;
      const scaleX = toWidth / fromWidth;
      const scaleY = toHeight / fromHeight;
      pieces.push(
        scene.add
          .image(toAcross[column]! - x * scaleX, toDown[row]! - y * scaleY, assetId)
          .setOrigin(0)
          .setScale(scaleX, scaleY)
          .setCrop(x, y, fromWidth, fromHeight),
      );
    }
  }
  return scene.add.container(0, 0, pieces);
}

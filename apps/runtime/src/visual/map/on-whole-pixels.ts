import Phaser from "phaser";

const { PRE_RENDER } = Phaser.Cameras.Scene2D.Events;

/**
 * Aligns a map chunk with whole pixels. Phaser rounds the positions of sprites, but not of blitters. With the camera
 * between two pixels, neighboring cells could be drawn one pixel apart, and the layer below would show through as
 * thin lines.
 */
export function keepOnWholePixels(pictures: Phaser.GameObjects.Blitter): void {
  const { x, y } = pictures;
  const camera = pictures.scene.cameras.main;
  const toNextPixel = (moved: number, zoom: number) =>
    camera.renderRoundPixels ? (Math.round(moved) - moved) / zoom : 0;
  function place() {
    const { a, d, e, f } = camera.getViewMatrix(true);
    pictures.setPosition(x + toNextPixel(e, a), y + toNextPixel(f, d));
  }
  camera.on(PRE_RENDER, place);
  pictures.once(Phaser.GameObjects.Events.DESTROY, () => camera.off(PRE_RENDER, place));
}

import Phaser from "phaser";

const shift = new Phaser.GameObjects.Components.TransformMatrix();

/**
 * The engine puts figures on whole pixels, but not these pictures. With the camera half way between two pixels, each
 * strip of cells would fall on either of them, and what lies below would show through in lines.
 */
export function drawOnWholePixels(pictures: Phaser.GameObjects.Blitter): void {
  pictures.addRenderStep((renderer, object, context, parent, step = 0, list, index) => {
    const { camera } = context;
    const rounds = camera?.renderRoundPixels && !parent;
    if (rounds) {
      const { a, d, e, f } = camera.getViewMatrix(!context.useCanvas);
      shift.loadIdentity().translate((Math.round(e) - e) / a, (Math.round(f) - f) / d);
    }
    pictures.renderWebGLStep(renderer, object, context, rounds ? shift : parent, step + 1, list, index);
  }, 0);
}

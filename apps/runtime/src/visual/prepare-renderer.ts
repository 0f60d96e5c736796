import Phaser from "phaser";
import { compileShaders } from "./plain-pictures";

/** Call this before anything is drawn. */
export function prepareRenderer(renderer: Phaser.Renderer.WebGL.WebGLRenderer): void {
  uploadPicturesOnce(renderer);
  // Phaser compiles a shader for every number of textures in a batch: a battle would stutter at each new one.
  renderer.renderNodes.setMaxParallelTextureUnits(1);
  compileShaders(renderer);
}

/**
 * Sets only the filter of a texture. Phaser would upload the whole picture again each time, which takes long for a
 * photo from a camera.
 */
function uploadPicturesOnce(renderer: Phaser.Renderer.WebGL.WebGLRenderer): void {
  const { gl, glTextureUnits } = renderer;
  renderer.setTextureFilter = (texture, filter) => {
    const wanted = filter === Phaser.Textures.FilterMode.LINEAR ? gl.LINEAR : gl.NEAREST;
    if (texture.minFilter === wanted && texture.magFilter === wanted) return renderer;
    Object.assign(texture, { minFilter: wanted, magFilter: wanted });
    const [bound] = glTextureUnits.units;
    glTextureUnits.bind(texture, 0);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, wanted);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, wanted);
    if (bound) glTextureUnits.bind(bound, 0);
    return renderer;
  };
}

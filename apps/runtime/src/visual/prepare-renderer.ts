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
 * Skips texture filters that are already set. Phaser sets the filter of every new texture, and uploads the whole
 * picture again each time.
 */
function uploadPicturesOnce(renderer: Phaser.Renderer.WebGL.WebGLRenderer): void {
  const setFilter = renderer.setTextureFilter;
  renderer.setTextureFilter = (texture, filter) => {
    const wanted = filter === Phaser.Textures.FilterMode.LINEAR ? renderer.gl.LINEAR : renderer.gl.NEAREST;
    const isSet = texture.minFilter === wanted && texture.magFilter === wanted;
    return isSet ? renderer : setFilter.call(renderer, texture, filter);
  };
}

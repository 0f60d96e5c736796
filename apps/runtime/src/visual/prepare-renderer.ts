import Phaser from "phaser";
import { makePrograms } from "./plain-pictures";

/** Before anything is drawn. */
export function prepareRenderer(renderer: Phaser.Renderer.WebGL.WebGLRenderer): void {
  uploadPicturesOnce(renderer);
  // The engine builds a program for every number of textures that meet: a fight would stop at each new one.
  renderer.renderNodes.setMaxParallelTextureUnits(1);
  makePrograms(renderer);
}

/**
 * The engine sets the filter of every new texture, also to the one that it has, and hands the whole picture to the
 * graphics card again for it.
 */
function uploadPicturesOnce(renderer: Phaser.Renderer.WebGL.WebGLRenderer): void {
  const setFilter = renderer.setTextureFilter;
  renderer.setTextureFilter = (texture, filter) => {
    const wanted = filter === Phaser.Textures.FilterMode.LINEAR ? renderer.gl.LINEAR : renderer.gl.NEAREST;
    const isSet = texture.minFilter === wanted && texture.magFilter === wanted;
    return isSet ? renderer : setFilter.call(renderer, texture, filter);
  };
}

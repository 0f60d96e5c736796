import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import type Phaser from "phaser";
import { addDrawnTexture, createDrawing } from "../assets/drawn-texture";
import { addTextureLater } from "../assets/undrawn-pictures";
import { drawGroundShadow, drawThornling, drawWayfarer } from "./default-sprite-art";

export const ENGINE_DEFAULT_ACTOR_KEY = "engine-default-actor";
export const ENGINE_DEFAULT_ENEMY_KEY = "engine-default-enemy";
export const ENGINE_DEFAULT_SHADOW_KEY = "engine-default-shadow";

interface DefaultSprite {
  key: string;
  name: string;
  draw: () => ImageBuffer;
}

/** Placeholders for art that a project doesn't have. Each has one frame. */
export const ENGINE_DEFAULT_SPRITES: readonly DefaultSprite[] = [
  { key: ENGINE_DEFAULT_ACTOR_KEY, name: "Wayfarer", draw: drawWayfarer },
  { key: ENGINE_DEFAULT_ENEMY_KEY, name: "Thornling", draw: drawThornling },
  { key: ENGINE_DEFAULT_SHADOW_KEY, name: "Ground shadow", draw: drawGroundShadow },
];

/** Most games never show these sprites, so each is drawn when it is first needed. */
export function preloadEngineDefaultSprites(scene: Phaser.Scene): void {
  for (const { key, draw } of ENGINE_DEFAULT_SPRITES) {
    if (scene.textures.exists(key)) continue;
    addTextureLater(scene.textures, key, undefined, () => {
      const { width, height, data } = draw();
      const drawing = createDrawing(width, height, (context) =>
        context.putImageData(new ImageData(data, width, height), 0, 0),
      );
      addDrawnTexture(scene, key, drawing).add(0, 0, 0, 0, width, height);
    });
  }
}

/** The assigned sprite if it is loaded, otherwise the built-in one. */
export function resolveSpriteTexture(
  scene: Phaser.Scene,
  declaredAssetId: string | undefined,
  fallbackKey: string,
): string {
  return declaredAssetId && scene.textures.exists(declaredAssetId) ? declaredAssetId : fallbackKey;
}

import type { Point } from "@halvane/shared/model/identifiers";
import { FOOTSTEP_VOLUME, findFootstep } from "../sound/footsteps";
import type { GameScene } from "./game-scene";

export function playFirstSfx(scene: GameScene, assetIds: readonly string[], volume: number): void {
  const { audio } = scene.world;
  const there = assetIds.find((assetId) => audio?.canPlay(assetId));
  if (there) audio?.playSfx(there, volume);
}

/**
 * Plays a sound on the map, with volume and pan relative to the player. Sounds further away than the width of the
 * view are silent.
 */
export function playSfxFrom(scene: GameScene, assetId: string, volume: number, source: Point): void {
  const { player, audio } = scene.world;
  if (player) audio?.playSfxAt(assetId, volume, source, player, scene.cameras.main.displayWidth);
  else audio?.playSfx(assetId, volume);
}

export function playFootstep(scene: GameScene, source: Point): void {
  const { world, bundle } = scene;
  world.footstepSfxId ??= findFootstep(bundle.assets) ?? null;
  if (world.footstepSfxId) playSfxFrom(scene, world.footstepSfxId, FOOTSTEP_VOLUME, source);
}

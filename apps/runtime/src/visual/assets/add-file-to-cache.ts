import { spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import type Phaser from "phaser";
import type { GameFile } from "../../loading/file-requests";
import { addOwnFont } from "./own-fonts";
import { addPictureLater } from "./sheet-texture";

const ROLES_WITH_FRAMES: ReadonlySet<AssetRole> = new Set<AssetRole>([
  "sprite-sheet",
  "object",
  "tileset",
  "effect",
  "weapon-overlay",
  "effect-overlay",
]);

/** Adds a picture, a sound or a font to Phaser's cache. Sounds are skipped if the browser has no Web Audio. */
export async function addFileToCache(scene: Phaser.Scene, asset: Asset, file: GameFile): Promise<void> {
  if (!(file instanceof ArrayBuffer)) addPicture(scene, asset, file);
  else if (asset.type === "font") scene.events.once("destroy", await addOwnFont(file));
  else if ("context" in scene.sound) {
    scene.cache.audio.add(asset.id, await scene.sound.context.decodeAudioData(file));
  }
}

function addPicture({ textures, game }: Phaser.Scene, asset: Asset, image: HTMLImageElement): void {
  const { frameWidth, frameHeight, role } = asset.metadata;
  const frames =
    frameWidth && frameHeight && role && ROLES_WITH_FRAMES.has(role)
      ? { ...spriteSheetGrid(asset, image), spaced: !game.config.pixelArt && role !== "tileset" }
      : undefined;
  addPictureLater(textures, asset.id, image, frames);
}

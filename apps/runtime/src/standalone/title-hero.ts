import { clipOwnerKey } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import { recordsOf } from "../core/project-records";
import type { AssetResolver } from "../core/theme-styles";
import { createDrawing } from "../visual/assets/drawn-texture";
import { drawWayfarer } from "../visual/figures/default-sprite-art";
import { sheetOrigin } from "../visual/figures/entity-sprite";

export interface TitleHero {
  figure: CanvasRenderingContext2D;
  feet: Point;
}

/** The game's hero as he stands and looks at the player; the built-in traveller where he has no picture. */
export async function drawHero(bundle: ProjectBundle, addressOf: AssetResolver): Promise<TitleHero> {
  try {
    return (await projectHero(bundle, addressOf)) ?? wayfarer();
  } catch {
    return wayfarer();
  }
}

async function projectHero(bundle: ProjectBundle, addressOf: AssetResolver): Promise<TitleHero | undefined> {
  const { actors, assets } = recordsOf(bundle);
  const hero = actors.get(bundle.manifest.settings.startingActorId);
  const figureKey = hero?.animationSetId ?? hero?.spriteAssetId;
  const standing = bundle.animations.find(
    (clip) => clipOwnerKey(clip) === figureKey && clip.action === "idle" && clip.direction === "south",
  );
  const sheet = assets.get(standing?.assetId ?? hero?.spriteAssetId ?? "");
  const address = addressOf(sheet?.id);
  if (!address) return undefined;
  const picture = new Image();
  picture.src = address;
  await picture.decode();
  const { frameWidth = picture.width, frameHeight = picture.height } = sheet?.metadata ?? {};
  const columns = Math.max(1, Math.floor(picture.width / frameWidth));
  const cell = standing?.frames[0]?.frame ?? 0;
  const figure = createDrawing(frameWidth, frameHeight);
  const left = (cell % columns) * frameWidth;
  const top = Math.floor(cell / columns) * frameHeight;
  figure.drawImage(picture, -left, -top);
  const { x, y } = sheetOrigin(sheet, frameWidth, frameHeight);
  return { figure, feet: { x: x * frameWidth, y: y * frameHeight } };
}

function wayfarer(): TitleHero {
  const { data, width, height } = drawWayfarer();
  const figure = createDrawing(width, height);
  figure.putImageData(new ImageData(data, width, height), 0, 0);
  return { figure, feet: { x: width / 2, y: height } };
}

import { clipOwnerKey } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import { recordsOf } from "../core/project-records";
import type { AssetResolver } from "../core/theme-styles";
import { drawWayfarer } from "../visual/figures/default-sprite-art";
import { sheetOrigin } from "../visual/figures/entity-sprite";

interface TitleHero {
  figure: HTMLCanvasElement;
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
  const figure = newFigure(frameWidth, frameHeight);
  const left = (cell % columns) * frameWidth;
  const top = Math.floor(cell / columns) * frameHeight;
  figure.getContext("2d")?.drawImage(picture, -left, -top);
  const { x, y } = sheetOrigin(sheet, frameWidth, frameHeight);
  return { figure, feet: { x: x * frameWidth, y: y * frameHeight } };
}

function wayfarer(): TitleHero {
  const { data, width, height } = drawWayfarer();
  const figure = newFigure(width, height);
  figure.getContext("2d")?.putImageData(new ImageData(data, width, height), 0, 0);
  return { figure, feet: { x: width / 2, y: height } };
}

function newFigure(width: number, height: number): HTMLCanvasElement {
  const figure = document.createElement("canvas");
  figure.width = width;
  figure.height = height;
  return figure;
}

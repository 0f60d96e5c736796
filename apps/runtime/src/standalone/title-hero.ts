import type { Point } from "@halvane/shared/model/identifiers";
import { readPicture } from "../arrival/read-patiently";
import { createDrawing } from "../visual/assets/drawn-texture";
import { drawWayfarer } from "../visual/figures/default-sprite-art";
import { sheetOrigin } from "../visual/figures/entity-sprite";
import type { TitleRecords } from "./title-records";

export interface TitleHero {
  figure: CanvasRenderingContext2D;
  feet: Point;
}

/** The game's hero as he stands and looks at the player; the built-in traveller where he has no picture. */
export async function drawHero(hero: TitleRecords["hero"], address: string | undefined): Promise<TitleHero> {
  try {
    if (hero && address) return await projectHero(hero, address);
  } catch {
    // His picture can't be had.
  }
  return wayfarer();
}

async function projectHero(
  { sheet, cell }: NonNullable<TitleRecords["hero"]>,
  address: string,
): Promise<TitleHero> {
  const picture = await readPicture(address);
  const { frameWidth = picture.width, frameHeight = picture.height } = sheet.metadata;
  const columns = Math.max(1, Math.floor(picture.width / frameWidth));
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

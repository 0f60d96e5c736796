import { cellPosition, characterCells } from "@halvane/shared/animation/sheet-grid";
import type { Point } from "@halvane/shared/model/identifiers";
import { readPicture } from "../loading/retry-while-offline";
import { createDrawing } from "../visual/assets/drawn-texture";
import { drawWayfarer } from "../visual/figures/default-sprite-art";
import type { TitleRecords } from "./title-records";

export interface TitleHero {
  figure: CanvasRenderingContext2D;
  feet: Point;
}

/** Draws the game's hero, facing the player, or the built-in traveler if the hero has no picture. */
export async function drawHero(hero: TitleRecords["hero"], address: string | undefined): Promise<TitleHero> {
  try {
    if (hero && address) return await projectHero(hero, address);
  } catch {
    // The picture can't be loaded.
  }
  return wayfarer();
}

async function projectHero(
  { sheet, cell }: NonNullable<TitleRecords["hero"]>,
  address: string,
): Promise<TitleHero> {
  const picture = await readPicture(address);
  const { grid, origin } = characterCells(sheet, picture);
  const figure = createDrawing(grid.frameWidth, grid.frameHeight);
  const { x, y } = cellPosition(grid, cell);
  figure.drawImage(picture, -x, -y);
  return { figure, feet: origin };
}

function wayfarer(): TitleHero {
  const { data, width, height } = drawWayfarer();
  const figure = createDrawing(width, height);
  figure.putImageData(new ImageData(data, width, height), 0, 0);
  return { figure, feet: { x: width / 2, y: height } };
}

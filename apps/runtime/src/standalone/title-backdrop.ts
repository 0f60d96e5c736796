import { readPicture } from "../loading/retry-while-offline";
import { createDrawing } from "../visual/assets/drawn-texture";
import eveningHills from "./evening-hills.png";
import type { TitleHero } from "./title-hero";

const WIDTH = 480;
const HEIGHT = 270;
/** The position of the hero's feet. */
const HILLTOP = { x: 352, y: 220 };
/** The hero's tint at dusk, with the sun behind. */
const DUSK = "rgb(47 24 76 / 40%)";

/** Draws the hero on a hill at dusk, as the background of games without a title picture. */
export function titleBackdrop(hero: () => Promise<TitleHero>): HTMLCanvasElement {
  const draw = async (drawing: CanvasRenderingContext2D) => {
    const figure = hero();
    drawing.drawImage(await readPicture(eveningHills), 0, 0);
    standOnHill(drawing, await figure);
  };
  // If drawing fails, the background stays a dark sky.
  return createDrawing(WIDTH, HEIGHT, (drawing) => void draw(drawing).catch(() => {})).canvas;
}

function standOnHill(backdrop: CanvasRenderingContext2D, { figure, feet }: TitleHero): void {
  figure.globalCompositeOperation = "source-atop";
  figure.fillStyle = DUSK;
  figure.fillRect(0, 0, figure.canvas.width, figure.canvas.height);
  backdrop.drawImage(figure.canvas, Math.round(HILLTOP.x - feet.x), Math.round(HILLTOP.y - feet.y));
}

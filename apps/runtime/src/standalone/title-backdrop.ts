import { readPicture } from "../loading/retry-while-offline";
import { createDrawing } from "../visual/assets/drawn-texture";
import eveningHills from "./evening-hills.png";
import type { TitleHero } from "./title-hero";

const WIDTH = 480;
const HEIGHT = 270;
/** Where the hero's feet are. */
const HILLTOP = { x: 352, y: 220 };
/** In the dusk, with the sun behind. */
const DUSK = "rgb(47 24 76 / 40%)";

/** The hero in the evening, high over the land, for games that bring no title picture. */
export function titleBackdrop(hero: Promise<TitleHero>): HTMLCanvasElement {
  const drawing = createDrawing(WIDTH, HEIGHT);
  const draw = async () => {
    drawing.drawImage(await readPicture(eveningHills), 0, 0);
    standOnHill(drawing, await hero);
  };
  // Without it the title stands before a dark sky.
  draw().catch(() => {});
  return drawing.canvas;
}

function standOnHill(backdrop: CanvasRenderingContext2D, { figure, feet }: TitleHero): void {
  figure.globalCompositeOperation = "source-atop";
  figure.fillStyle = DUSK;
  figure.fillRect(0, 0, figure.canvas.width, figure.canvas.height);
  backdrop.drawImage(figure.canvas, Math.round(HILLTOP.x - feet.x), Math.round(HILLTOP.y - feet.y));
}

import Phaser from "phaser";
import { addDrawnTexture, createDrawing } from "../assets/drawn-texture";

const FAMILY = 'ui-monospace, "Cascadia Mono", monospace';
const OUTLINE = { color: "#1a0f0a", width: 3 } as const;
const CHARACTERS = "0123456789 !ImuneRsitWak";

/** Letters are drawn once for each size; texts put together from them cost nothing that a fight would feel. */
export function addOutlinedText(
  scene: Phaser.Scene,
  x: number,
  y: number,
  text: string,
  size: number,
  color: string,
): Phaser.GameObjects.BitmapText {
  return scene.add
    .bitmapText(x, y, outlinedFont(scene, size), text)
    .setLetterSpacing(-2 * OUTLINE.width)
    .setOrigin(0.5)
    .setTint(Phaser.Display.Color.HexStringToColor(color).color);
}

function outlinedFont(scene: Phaser.Scene, size: number): string {
  const key = `engine:outlined-${size}`;
  const fonts = scene.cache.bitmapFont;
  if (fonts.exists(key)) return key;
  const measure = createDrawing(1, 1);
  measure.font = `${size}px ${FAMILY}`;
  const width = Math.ceil(measure.measureText("0").width) + 2 * OUTLINE.width;
  const height = size + 2 * OUTLINE.width;
  const drawing = createDrawing(width * CHARACTERS.length, height);
  Object.assign(drawing, {
    font: measure.font,
    textAlign: "center",
    textBaseline: "middle",
    lineJoin: "round",
    lineWidth: OUTLINE.width,
    strokeStyle: OUTLINE.color,
    fillStyle: "#ffffff",
  });
  for (const [index, character] of Array.from(CHARACTERS).entries()) {
    const x = (index + 0.5) * width;
    drawing.strokeText(character, x, height / 2);
    drawing.fillText(character, x, height / 2);
  }
  if (!scene.textures.exists(key)) addDrawnTexture(scene, key, drawing);
  const config = { image: key, width, height, chars: CHARACTERS, charsPerRow: CHARACTERS.length };
  fonts.add(
    key,
    Phaser.GameObjects.RetroFont.Parse(scene, config as Phaser.Types.GameObjects.BitmapText.RetroFontConfig),
  );
  return key;
}

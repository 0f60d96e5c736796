/*
 * Draws a fixed set of characters side by side into one texture per size and registers it as a
 * bitmap font, which later texts of that size share. The letters are filled with white, so that
 * each text can get its own color as a tint.
 */
import Phaser from "phaser";
import { LETTERING } from "../../ui/letters";
import { addDrawnTexture, createDrawing } from "../assets/drawn-texture";

const { fontFamily, fontStyle, stroke, strokeThickness } = LETTERING;
/**
 * Only these characters have a glyph. Their order here is also the order of their cells in the
 * drawing.
 */
const CHARACTERS = "0123456789 !ImuneRsitWak";

/** Adds text in a bitmap font: its letters are drawn once per size, so new texts are cheap enough for battles. */
export function addOutlinedText(
  scene: Phaser.Scene,
  x: number,
  y: number,
  text: string,
  size: number,
  color: string,
): Phaser.GameObjects.BitmapText {
  // Takes out the outline's share of each advance, so that the outlines of neighboring letters
  // overlap.
  return scene.add
    .bitmapText(x, y, outlinedFont(scene, size), text)
    .setLetterSpacing(-2 * strokeThickness)
    .setOrigin(0.5)
    .setTint(Phaser.Display.Color.HexStringToColor(color).color);
}

function outlinedFont(scene: Phaser.Scene, size: number): string {
  const key = `engine:outlined-${size}`;
  const fonts = scene.cache.bitmapFont;
  if (fonts.exists(key)) return key;
  // The real drawing's size depends on the widths of the letters, so they are measured on a
  // separate one first.
  const measure = createDrawing(1, 1);
  const lettering = `${fontStyle} ${size}px ${fontFamily}`;
  measure.font = lettering;
  const characters = Array.from(CHARACTERS);
  const widths = characters.map((character) => Math.ceil(measure.measureText(character).width));
  // The font is cut from a grid of equal cells, so the widest character decides for all.
  const width = Math.max(...widths) + 2 * strokeThickness;
  const height = size + 2 * strokeThickness;
  const drawing = createDrawing(width * CHARACTERS.length, height, (context) => {
    Object.assign(context, {
      font: lettering,
      textBaseline: "middle",
      lineJoin: "round",
      lineWidth: strokeThickness,
      strokeStyle: stroke,
      fillStyle: "#ffffff",
    });
    for (const [index, character] of characters.entries()) {
      const x = index * width + strokeThickness;
      context.strokeText(character, x, height / 2);
      context.fillText(character, x, height / 2);
    }
  });
  if (!scene.textures.exists(key)) addDrawnTexture(scene, key, drawing);
  const config = { image: key, width, height, chars: CHARACTERS, charsPerRow: CHARACTERS.length };
  const font = Phaser.GameObjects.RetroFont.Parse(
    scene,
    config as Phaser.Types.GameObjects.BitmapText.RetroFontConfig,
  ) as unknown as { data: { chars: Record<number, { xAdvance: number }> } };
  for (const [index, character] of characters.entries()) {
    // Parsing gives each letter the advance of a whole cell, which would space out narrow ones.
    // With an outline of 2, a letter 7 wide gets 11, and the letter spacing of -4 brings it back
    // to 7.
    font.data.chars[character.charCodeAt(0)]!.xAdvance = widths[index]! + 2 * strokeThickness;
  }
  fonts.add(key, font);
  return key;
}

/** The font family of all the project's fonts: together they supply the letters that the game's own fonts lack. */
export const OWN_FONTS = "Project Fonts";

/** Loads the font and returns a function that removes it. Fails if the file isn't a font. */
export async function addOwnFont(file: ArrayBuffer): Promise<() => void> {
  const font = await new FontFace(OWN_FONTS, file).load();
  document.fonts.add(font);
  return () => document.fonts.delete(font);
}

/** All fonts of the project have this one name: together they draw the letters that the game's own lack. */
export const OWN_FONTS = "Project Fonts";

/** Answers what takes it away again. Fails when it is no font. */
export async function addOwnFont(file: ArrayBuffer): Promise<() => void> {
  const font = await new FontFace(OWN_FONTS, file).load();
  document.fonts.add(font);
  return () => document.fonts.delete(font);
}

/**
 * Returns the scroll offset in the picture's texture. A picture that doesn't repeat in this direction stops at its
 * end.
 */
export function parallaxTileOffset(
  scroll: number,
  speed: number,
  textureSize: number,
  viewSize: number,
  repeats: boolean,
  zoom: number,
): number {
  const offset = scroll * speed * zoom;
  return repeats ? offset : Math.min(Math.max(0, offset), Math.max(0, textureSize - viewSize));
}

export function parallaxImagePosition(scroll: number, speed: number, base: number): number {
  return base - scroll * speed;
}

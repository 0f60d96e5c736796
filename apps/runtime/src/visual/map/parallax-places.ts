/** How far into its texture a repeated picture begins. One that does not repeat this way stops at its end. */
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

interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * Where the middle of a line at the lower edge goes: the middle of the screen, or on small screens beside the
 * widgets that it would cover.
 */
export function placeBesideWidgets(
  line: Pick<Area, "width" | "height">,
  widgets: readonly Area[],
  screenWidth: number,
  bottom: number,
  gap: number,
): number {
  const middle = screenWidth / 2;
  const left = middle - line.width / 2;
  const rightEdges = widgets
    .filter(({ y, height }) => y < bottom && y + height > bottom - line.height)
    .filter(({ x, width }) => x < left + line.width && x + width + gap > left)
    .map(({ x, width }) => x + width);
  if (rightEdges.length === 0) return middle;
  const beside = Math.max(...rightEdges) + gap;
  return beside + line.width + gap <= screenWidth ? beside + line.width / 2 : middle;
}

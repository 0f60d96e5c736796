/** In cells. */
export interface CellRectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Covers exactly the given cells of a grid with few rectangles. */
export function cellRectangles(cells: ReadonlySet<number>, across: number, along: number): CellRectangle[] {
  const rectangles: CellRectangle[] = [];
  // The rectangles that reach the previous row. Only these can grow, so a gap ends a rectangle.
  let above: CellRectangle[] = [];
  for (let y = 0; y < along; y += 1) {
    const here: CellRectangle[] = [];
    for (let x = 0; x < across; x += 1) {
      const start = x;
      while (x < across && cells.has(y * across + x)) x += 1;
      if (x === start) continue;
      const width = x - start;
      // Both edges must match, or the taller rectangle would cover cells outside the set or miss
      // some.
      const grown = above.find((rectangle) => rectangle.x === start && rectangle.width === width);
      // This also changes the entry in `rectangles`, because it is the same object.
      if (grown) grown.height += 1;
      else rectangles.push({ x: start, y, width, height: 1 });
      here.push(grown ?? rectangles.at(-1)!);
    }
    above = here;
  }
  return rectangles;
}

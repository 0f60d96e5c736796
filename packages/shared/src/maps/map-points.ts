import type { Cell } from "./cells";

export interface CellRect {
  x: number;
  y: number;
  width: number;
  height: number;
}

export const contains = ({ x, y, width, height }: CellRect, cell: Cell): boolean =>
  cell.x >= x && cell.y >= y && cell.x < x + width && cell.y < y + height;

/** Whether two areas share more than an edge. */
export const overlap = (a: CellRect, b: CellRect): boolean =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;

/** The smallest rectangle that contains all areas. */
export function enclosing(areas: readonly CellRect[]): CellRect {
  const x = Math.min(...areas.map((area) => area.x));
  const y = Math.min(...areas.map((area) => area.y));
  const right = Math.max(...areas.map((area) => area.x + area.width));
  const bottom = Math.max(...areas.map((area) => area.y + area.height));
  return { x, y, width: right - x, height: bottom - y };
}

/** The rectangle between two corner cells, including both. */
export function regionFromCorners(ax: number, ay: number, bx: number, by: number): CellRect {
  return {
    x: Math.min(ax, bx),
    y: Math.min(ay, by),
    width: Math.abs(bx - ax) + 1,
    height: Math.abs(by - ay) + 1,
  };
}

/** The cells of a line without gaps (Bresenham), beginning with the start cell. */
export function linePoints(startX: number, startY: number, endX: number, endY: number): Cell[] {
  let x = Math.trunc(startX);
  let y = Math.trunc(startY);
  const lastX = Math.trunc(endX);
  const lastY = Math.trunc(endY);
  const stepX = x < lastX ? 1 : -1;
  const stepY = y < lastY ? 1 : -1;
  const deltaX = Math.abs(lastX - x);
  const deltaY = -Math.abs(lastY - y);
  let error = deltaX + deltaY;
  const points: Cell[] = [{ x, y }];
  while (x !== lastX || y !== lastY) {
    const doubled = 2 * error;
    if (doubled >= deltaY) {
      error += deltaY;
      x += stepX;
    }
    if (doubled <= deltaX) {
      error += deltaX;
      y += stepY;
    }
    points.push({ x, y });
  }
  return points;
}

/** Adds a cell to each diagonal step of a line, so that every cell shares an edge with the next. */
export function withCorners(line: readonly Cell[]): Cell[] {
  return line.flatMap((cell, index) => {
    const { x, y } = line[index - 1] ?? cell;
    return x !== cell.x && y !== cell.y ? [{ x: cell.x, y }, cell] : [cell];
  });
}

/** The cells of a rectangle or of its outline, row by row. */
export function rectanglePoints(rect: CellRect, filled: boolean): Cell[] {
  const points: Cell[] = [];
  for (let row = 0; row < rect.height; row += 1) {
    const edgeRow = row === 0 || row === rect.height - 1;
    for (let column = 0; column < rect.width; column += 1) {
      if (filled || edgeRow || column === 0 || column === rect.width - 1) {
        points.push({ x: rect.x + column, y: rect.y + row });
      }
    }
  }
  return points;
}

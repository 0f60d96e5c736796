/** A range of chunks; `right` and `bottom` are included. */
export interface ChunkWindow {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

export interface ChunkGrid {
  columns: number;
  rows: number;
  /** In pixels. */
  chunkWidth: number;
  chunkHeight: number;
}

/** Writes the chunks that the view touches into `window`, and returns whether they have changed. */
export function moveWindow(
  window: ChunkWindow,
  grid: ChunkGrid,
  viewX: number,
  viewY: number,
  viewWidth: number,
  viewHeight: number,
): boolean {
  const left = Math.max(0, Math.floor(viewX / grid.chunkWidth));
  const top = Math.max(0, Math.floor(viewY / grid.chunkHeight));
  const right = Math.min(grid.columns - 1, Math.floor((viewX + viewWidth) / grid.chunkWidth));
  const bottom = Math.min(grid.rows - 1, Math.floor((viewY + viewHeight) / grid.chunkHeight));
  const moved =
    left !== window.left || top !== window.top || right !== window.right || bottom !== window.bottom;
  window.left = left;
  window.top = top;
  window.right = right;
  window.bottom = bottom;
  return moved;
}

/** Chebyshev distance in chunks from the window; 0 inside it. */
export function distanceFrom(window: ChunkWindow, column: number, row: number): number {
  const across = Math.max(window.left - column, column - window.right, 0);
  const along = Math.max(window.top - row, row - window.bottom, 0);
  return Math.max(across, along);
}

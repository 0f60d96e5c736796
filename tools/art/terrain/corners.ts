export type Corner = readonly [x: number, y: number];

/** Parses the corners of a shape, written like "16,2 22,7 10,7". */
export const corners = (text: string): Corner[] =>
  text.split(" ").map((corner) => {
    const [x, y] = corner.split(",").map(Number);
    return [x!, y!];
  });

/** "3,4 12,-1" are two cells. Hundreds of them stay readable only in a line. */
export const cells = (text: string) =>
  text.split(" ").map((pair) => {
    const [x = Number.NaN, y = Number.NaN] = pair.split(",").map(Number);
    return [x, y] as const;
  });

/** Parses cells written as "3,4 12,-1". In this form, hundreds of cells stay readable. */
export const cells = (text: string) =>
  text.split(" ").map((pair) => {
    const [x = Number.NaN, y = Number.NaN] = pair.split(",").map(Number);
    return [x, y] as const;
  });

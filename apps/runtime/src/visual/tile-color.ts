const WHITE = 0xffffff;

/** The colour number of "#rrggbb" or "#rgb"; white when it cannot be read. */
export function tileColorValue(color: string): number {
  const digits = color.replace(/^#/, "");
  const full = digits.length === 3 ? [...digits].map((digit) => digit + digit).join("") : digits;
  const value = Number.parseInt(full.slice(0, 6), 16);
  return Number.isNaN(value) ? WHITE : value;
}

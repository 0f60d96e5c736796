/** As the `ref` of what a list has chosen, or of a message: scrolls to it once it is there. */
export function keepInSight(element: HTMLElement | null) {
  element?.scrollIntoView({ block: "nearest" });
}

/** Scrolls to the selected entry of a list. */
export const keepSelectedInSight = (list: HTMLElement) =>
  keepInSight(
    list.querySelector<HTMLElement>("[aria-selected=true], [aria-current=true], [aria-pressed=true]"),
  );

interface Rows {
  height: number;
  /** Where the first row begins, below other content. */
  start?: number;
  /** Rows before and behind it that stay in sight as well. */
  around?: number;
}

/** The same for a row of a long list, in which only the rows in sight exist. */
export function keepRowInSight(
  list: HTMLElement,
  row: number,
  { height, start = 0, around = 0 }: Rows,
): void {
  const top = start + (row - around) * height;
  const bottom = start + (row + 1 + around) * height;
  if (top < list.scrollTop) list.scrollTop = top;
  else if (bottom > list.scrollTop + list.clientHeight) list.scrollTop = bottom - list.clientHeight;
}

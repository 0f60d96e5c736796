/** Scrolls to an element when it appears: use it as the `ref` of a selected list entry or a message. */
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
  /** The offset of the first row, below other content. */
  start?: number;
  /** The number of rows above and below that also stay visible. */
  around?: number;
}

/** Scrolls a virtual list to a row, which may not be rendered yet. */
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

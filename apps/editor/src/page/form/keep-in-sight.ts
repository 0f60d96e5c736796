/** Scrolls to an element when it appears: use it as the `ref` of a selected list entry or a message. */
export function keepInSight(element: HTMLElement | null) {
  element?.scrollIntoView({ block: "nearest" });
}

const selectedIn = (list: HTMLElement) =>
  list.querySelector<HTMLElement>("[aria-selected=true], [aria-current=true], [aria-pressed=true]");

/** Scrolls to the selected entry of a list. */
export const keepSelectedInSight = (list: HTMLElement) => keepInSight(selectedIn(list));

/** If the selected entry is visible, it stays visible when the list shrinks, for example with the window. */
export function keepSelectedInSightOnResize(list: HTMLElement): ResizeObserver {
  let { width, height } = list.getBoundingClientRect();
  const observer = new ResizeObserver(() => {
    const view = list.getBoundingClientRect();
    const entry = selectedIn(list)?.getBoundingClientRect();
    const right = entry ? entry.right - view.left : 0;
    const bottom = entry ? entry.bottom - view.top : 0;
    if (right <= width && bottom <= height) {
      list.scrollBy(Math.max(0, right - view.width), Math.max(0, bottom - view.height));
    }
    ({ width, height } = view);
  });
  observer.observe(list);
  return observer;
}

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

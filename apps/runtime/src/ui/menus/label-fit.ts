/**
 * Font sizes in multiples of the --halv-unit variable, tried from the largest down in steps of 1:
 * 16 to 12 on one line, then 16 to 10 with wrapping, before the label is scaled.
 */
const LARGEST = 16;
const SMALLEST_LINE = 12;
const SMALLEST = 10;

/** Sets a button's label to the largest size that fits: on one line, or else on several, or else scaled down. */
export function fitLabel(label: HTMLElement): void {
  const button = label.parentElement;
  // A button without a size can't be measured yet.
  if (!button || button.clientWidth === 0 || button.clientHeight === 0) return;
  const { paddingLeft, paddingRight, paddingTop, paddingBottom } = getComputedStyle(button);
  const insets = (...sides: string[]) => sides.reduce((sum, side) => sum + Number.parseFloat(side), 0);
  const width = Math.max(1, button.clientWidth - insets(paddingLeft, paddingRight));
  const height = Math.max(1, button.clientHeight - insets(paddingTop, paddingBottom));
  const fits = () => label.scrollWidth <= width && label.offsetHeight <= height;

  // Replaces the whole style, so that a width or scale from an earlier call doesn't distort the
  // measurements.
  label.style.cssText = "white-space: nowrap";
  if (
    hasFittingSize(label, SMALLEST_LINE, () => label.offsetWidth <= width && label.offsetHeight <= height)
  ) {
    return;
  }
  label.style.whiteSpace = "normal";
  label.style.width = `${width}px`;
  if (hasFittingSize(label, SMALLEST, fits)) return;
  // The size is still 10 here. A label 100 wide and 24 high in a space of 80 by 30 gets min(1,
  // 0.8, 1.25) = 0.8.
  const scale = Math.min(1, width / Math.max(1, label.scrollWidth), height / Math.max(1, label.offsetHeight));
  label.style.transform = `scale(${scale})`;
}

/**
 * Leaves the label at the first size that fits, or at the smallest one if none does.
 */
function hasFittingSize(label: HTMLElement, smallest: number, fits: () => boolean): boolean {
  for (let size = LARGEST; size >= smallest; size -= 1) {
    label.style.fontSize = `calc(${size} * var(--halv-unit))`;
    if (fits()) return true;
  }
  return false;
}

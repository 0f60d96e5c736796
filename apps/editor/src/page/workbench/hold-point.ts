/** Resizes the content of a scrolled view, and scrolls so that the content at a point of the window stays there. */
export function holdPoint(
  view: Element,
  content: Element,
  { clientX, clientY }: { clientX: number; clientY: number },
  resize: () => void,
): void {
  const before = content.getBoundingClientRect();
  const pointX = (clientX - before.left) / before.width;
  const pointY = (clientY - before.top) / before.height;
  resize();
  const after = content.getBoundingClientRect();
  view.scrollLeft += after.left + pointX * after.width - clientX;
  view.scrollTop += after.top + pointY * after.height - clientY;
}

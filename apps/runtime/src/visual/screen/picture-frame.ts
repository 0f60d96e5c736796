interface Size {
  width: number;
  height: number;
}

/**
 * Keeps bars beside the picture, as the element's border, wherever the element has another shape: so whatever lies
 * over the game has the picture's own edges. Answers how to end it.
 */
export function framePicture(element: HTMLElement, picture: Size, onChange: () => void): () => void {
  const frame = () => {
    const [upper, side] = barsBeside(picture, { width: element.offsetWidth, height: element.offsetHeight });
    element.style.borderWidth = `${upper}px ${side}px`;
  };
  frame();
  const observer = new ResizeObserver(() => {
    frame();
    onChange();
  });
  // What it has within its border changes with the border.
  observer.observe(element, { box: "border-box" });
  return () => {
    observer.disconnect();
    element.style.removeProperty("border-width");
  };
}

/** Above and below, and on either side. Borders are whole pixels. */
export function barsBeside(picture: Size, { width, height }: Size): [number, number] {
  if (width === 0 || height === 0) return [0, 0];
  const scale = Math.min(width / picture.width, height / picture.height);
  const bar = (room: number, length: number) => Math.floor((room - length * scale) / 2 + 1e-6);
  return [bar(height, picture.height), bar(width, picture.width)];
}

interface Size {
  width: number;
  height: number;
}

/**
 * Letterboxes the game: where the element's proportions differ from the picture's, a border fills the rest. Menus
 * over the game are then exactly as large as the picture. Returns a function that removes the border.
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
  // The border changes the content box, so this observes the border box.
  observer.observe(element, { box: "border-box" });
  return () => {
    observer.disconnect();
    element.style.removeProperty("border-width");
  };
}

/** Returns the bars above and below, and those on either side. Borders are whole pixels. */
export function barsBeside(picture: Size, { width, height }: Size): [number, number] {
  if (width === 0 || height === 0) return [0, 0];
  const scale = Math.min(width / picture.width, height / picture.height);
  const bar = (room: number, length: number) => Math.floor((room - length * scale) / 2 + 1e-6);
  return [bar(height, picture.height), bar(width, picture.width)];
}

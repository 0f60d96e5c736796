/**
 * Smooths pictures that are scaled down, because they would otherwise lose thin lines. Enlarged pixel art stays
 * sharp. Returns a function that stops this.
 */
export function smoothShrunkPictures(root: HTMLElement): () => void {
  const onLoad = ({ target }: Event) => {
    if (target instanceof HTMLImageElement) smoothIfShrunk(target);
  };
  // `load` events don't bubble, so listen in the capture phase.
  root.addEventListener("load", onLoad, true);
  const observer = new ResizeObserver(() => {
    for (const picture of root.querySelectorAll("img")) smoothIfShrunk(picture);
  });
  observer.observe(root);
  return () => {
    observer.disconnect();
    root.removeEventListener("load", onLoad, true);
  };
}

function smoothIfShrunk(picture: HTMLImageElement): void {
  const { naturalWidth, naturalHeight, clientWidth, clientHeight, style } = picture;
  const reaches = getComputedStyle(picture).objectFit === "cover" ? Math.max : Math.min;
  const scale = reaches(clientWidth / naturalWidth, clientHeight / naturalHeight) * devicePixelRatio;
  style.imageRendering = scale < 1 ? "auto" : "";
}

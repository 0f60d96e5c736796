/**
 * Enlarged pixels stay sharp. A painting that is shown smaller than it is would lose its thin lines that way: it is
 * smoothed, for as long as it is so small. Answers how to end it.
 */
export function smoothShrunkPictures(root: HTMLElement): () => void {
  const onLoad = ({ target }: Event) => {
    if (target instanceof HTMLImageElement) smoothIfShrunk(target);
  };
  // The event doesn't bubble.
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

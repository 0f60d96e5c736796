/** Answers the picture as a PNG file, or nothing when that fails. Encoding a large sheet takes a second. */
self.onmessage = async ({ data: picture }: MessageEvent<ImageData>) => {
  try {
    const canvas = new OffscreenCanvas(picture.width, picture.height);
    canvas.getContext("2d")!.putImageData(picture, 0, 0);
    self.postMessage(await canvas.convertToBlob({ type: "image/png" }));
  } catch (failure) {
    console.error(failure);
    self.postMessage(undefined);
  }
};

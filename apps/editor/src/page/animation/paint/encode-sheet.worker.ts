/** Some rows of the sheet, from the top down. */
export interface SheetStrip {
  y: number;
  pixels: Uint8ClampedArray<ArrayBuffer>;
  width: number;
  /** Of the whole sheet. */
  height: number;
}

let canvas: OffscreenCanvas | undefined;

/** Answers the sheet as a PNG file once all of it has come, or nothing when that fails. */
self.onmessage = async ({ data: { y, pixels, width, height } }: MessageEvent<SheetStrip>) => {
  try {
    canvas ??= new OffscreenCanvas(width, height);
    const strip = new ImageData(pixels, width);
    canvas.getContext("2d")!.putImageData(strip, 0, y);
    if (y + strip.height === height) self.postMessage(await canvas.convertToBlob({ type: "image/png" }));
  } catch (failure) {
    console.error(failure);
    self.postMessage(undefined);
  }
};

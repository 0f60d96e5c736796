/** Some rows of the sheet, sent from top to bottom. */
export interface SheetStrip {
  y: number;
  pixels: Uint8ClampedArray<ArrayBuffer>;
  width: number;
  /** The height of the whole sheet. */
  height: number;
}

let canvas: OffscreenCanvas | undefined;

/** Encodes the sheet as a PNG file once all its rows have arrived. Posts undefined if that fails. */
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

import { crc32 } from "node:zlib";

const ORIENTATION = 0x0112;
const EXIF_NAME = "Exif\0\0";
/** Metadata that a JPEG file needs to be drawn. All other metadata describes its origin. */
const NEEDED_IN_JPEG = /^(?:JFIF|ICC_PROFILE|Adobe)\0/;
const TEXTS_IN_PNG = ["tEXt", "zTXt", "iTXt"];
/** The new name of stripped PNG chunks. No program reads chunks with this name. */
const STRIPPED_PNG_CHUNK = "noNe";

/**
 * Strips a picture's metadata in place, except for the orientation. Photos contain where, when and by whom they were
 * taken; other pictures contain the artist and the program. The file keeps its length.
 */
export function stripPictureMetadata(picture: Buffer): void {
  if (picture.toString("latin1", 0, 2) === "\xff\xd8") stripJpeg(picture);
  else if (picture.toString("latin1", 1, 4) === "PNG") stripPng(picture);
  else if (picture.toString("latin1", 8, 12) === "WEBP") stripWebp(picture);
  else if (picture.toString("latin1", 0, 3) === "GIF") stripGif(picture);
}

function stripJpeg(jpeg: Buffer): void {
  let at = jpeg.indexOf(0xff, 2);
  while (at >= 0 && at + 4 <= jpeg.length) {
    const marker = jpeg[at + 1]!;
    if (marker === 0xd9) {
      // Phones append a short video, with its location, after the picture.
      jpeg.fill(0, at + 2);
      return;
    }
    const isAmongPixels = marker === 0 || marker === 0xff || (marker >= 0xd0 && marker <= 0xd7);
    const end = isAmongPixels ? at + 1 : at + 2 + jpeg.readUInt16BE(at + 2);
    const part = jpeg.subarray(at + 4, end);
    const isNote = (marker >= 0xe0 && marker <= 0xef) || marker === 0xfe;
    if (isNote && !NEEDED_IN_JPEG.test(part.toString("latin1", 0, 12))) keepOrientation(part);
    at = jpeg.indexOf(0xff, end);
  }
}

function stripPng(png: Buffer): void {
  for (let at = 8; at + 12 <= png.length; ) {
    const name = png.toString("latin1", at + 4, at + 8);
    const end = at + 8 + png.readUInt32BE(at);
    if (end + 4 > png.length) return;
    const isText = TEXTS_IN_PNG.includes(name);
    if (isText) png.write(STRIPPED_PNG_CHUNK, at + 4, "latin1");
    if (isText || name === "eXIf") {
      keepOrientation(png.subarray(at + 8, end));
      png.writeUInt32BE(crc32(png.subarray(at + 4, end)), end);
    }
    at = end + 4;
  }
}

function stripWebp(webp: Buffer): void {
  for (let at = 12; at + 8 <= webp.length; ) {
    const name = webp.toString("latin1", at, at + 4);
    const length = webp.readUInt32LE(at + 4);
    if (name === "EXIF" || name === "XMP ") keepOrientation(webp.subarray(at + 8, at + 8 + length));
    at += 8 + length + (length % 2);
  }
}

function stripGif(gif: Buffer): void {
  const colorTableBytes = (flags: number) => (flags & 0x80 ? 3 * 2 ** ((flags & 7) + 1) : 0);
  for (let at = 13 + colorTableBytes(gif[10]!); at + 2 < gif.length; ) {
    const isPicture = gif[at] === 0x2c;
    if (!isPicture && gif[at] !== 0x21) return;
    const from = isPicture ? at + 11 + colorTableBytes(gif[at + 9]!) : at + 2;
    let end = from;
    while (gif[end]) end += 1 + gif[end]!;
    const isComment = gif[at + 1] === 0xfe;
    if (!isPicture && (isComment || gif.toString("latin1", from + 1, from + 9) === "XMP Data")) {
      const note = gif.subarray(isComment ? from : from + 12, end);
      // Replaces the text with blocks of one byte, each after its length.
      note.fill(1);
      if (note.length % 2 === 1) note[0] = 2;
    }
    at = end + 1;
  }
}

function keepOrientation(part: Buffer): void {
  const exif = part.subarray(
    part.toString("latin1", 0, EXIF_NAME.length) === EXIF_NAME ? EXIF_NAME.length : 0,
  );
  const orientation = orientationIn(exif);
  if (!orientation) {
    part.fill(0);
    return;
  }
  exif.fill(0);
  // EXIF data with the orientation as its only entry.
  exif.write(`MM\0*\0\0\0\b\0\x01\x01\x12\0\x03\0\0\0\x01\0${String.fromCharCode(orientation)}`, "latin1");
}

function orientationIn(exif: Buffer): number | undefined {
  const order = exif.toString("latin1", 0, 4);
  if (order !== "II*\0" && order !== "MM\0*") return undefined;
  const numberAt = (at: number, bytes: number) => {
    if (at + bytes > exif.length) return 0;
    return order === "II*\0" ? exif.readUIntLE(at, bytes) : exif.readUIntBE(at, bytes);
  };
  const list = numberAt(4, 4);
  for (let entry = 0; entry < numberAt(list, 2); entry += 1) {
    const at = list + 2 + entry * 12;
    if (numberAt(at, 2) === ORIENTATION) return numberAt(at + 8, 2);
  }
  return undefined;
}

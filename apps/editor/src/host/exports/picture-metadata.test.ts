import { crc32 } from "node:zlib";
import { expect, it } from "vitest";
import { stripPictureMetadata } from "./picture-metadata";

const bytes = (text: string) => Buffer.from(text, "latin1");
const number = (value: number, length: number) => {
  const written = Buffer.alloc(length);
  written.writeUIntBE(value, 0, length);
  return written;
};

/** EXIF data as phones write it: the phone's maker, and that the photo has to be rotated to the right. */
const EXIF = bytes(
  "II*\0\b\0\0\0\x02\0\x0f\x01\x02\0\x07\0\0\0\x26\0\0\0\x12\x01\x03\0\x01\0\0\0\x06\0\0\0\0\0\0\0secret\0",
);
const TURNED = bytes("MM\0*\0\0\0\b\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0");

const jpegPart = (marker: number, content: Buffer) =>
  Buffer.concat([Buffer.of(0xff, marker), number(content.length + 2, 2), content]);
const pngPart = (name: string, content: Buffer) => {
  const named = Buffer.concat([bytes(name), content]);
  return Buffer.concat([number(content.length, 4), named, number(crc32(named), 4)]);
};
const webpPart = (name: string, content: Buffer) =>
  Buffer.concat([
    bytes(name),
    number(content.length, 4).reverse(),
    content,
    Buffer.alloc(content.length % 2),
  ]);

const COUNTDOWN = [...Array.from({ length: 256 }, (_, at) => 255 - at), 0];

const HEAD = jpegPart(0xe0, bytes("JFIF\0\x01\x02"));
const COLORS = jpegPart(0xe2, bytes("ICC_PROFILE\0\x01\x01colors"));
// Image data with bytes that look like the end marker, but are part of a table.
const PIXELS = Buffer.concat([
  jpegPart(0xda, bytes("\0")),
  bytes("ab\xff\0c\xff\xd0d"),
  jpegPart(0xc4, bytes("\xff\xd9")),
  jpegPart(0xda, bytes("\0")),
  bytes("efg\xff\xd9"),
]);

it.each([
  [
    "a JPEG",
    [
      bytes("\xff\xd8"),
      HEAD,
      jpegPart(0xe1, Buffer.concat([bytes("Exif\0\0"), EXIF])),
      jpegPart(0xe1, bytes("http://ns.adobe.com/xap/1.0/\0secret")),
      COLORS,
      jpegPart(0xfe, bytes("secret")),
      PIXELS,
      bytes("a film of a secret"),
    ],
    [HEAD, COLORS, PIXELS],
  ],
  [
    "a PNG",
    [
      bytes("\x89PNG\r\n\x1a\n"),
      pngPart("IHDR", bytes("size")),
      pngPart("tEXt", bytes("Author\0secret")),
      pngPart("eXIf", EXIF),
      pngPart("IDAT", bytes("pixels")),
      pngPart("IEND", bytes("")),
    ],
    [pngPart("IHDR", bytes("size")), pngPart("IDAT", bytes("pixels")), pngPart("IEND", bytes(""))],
  ],
  [
    "a WebP",
    [
      bytes("RIFF\0\0\0\0WEBP"),
      webpPart("VP8 ", bytes("pixel")),
      webpPart("EXIF", EXIF),
      webpPart("XMP ", bytes("secret")),
    ],
    [webpPart("VP8 ", bytes("pixel"))],
  ],
  [
    "a GIF",
    [
      bytes("GIF89a\x01\0\x01\0\x80\0\0rgbrgb"),
      bytes("!\xfe\x06secret\x06secret\0"),
      // XMP data ends with a countdown, so that decoders that read the text as block lengths still find the end of
      // the block.
      Buffer.concat([bytes("!\xff\x0bXMP DataXMP<secret/>\x01"), Buffer.from(COUNTDOWN)]),
      bytes("!\xff\x0bNETSCAPE2.0\x03\x01\0\0\0"),
      bytes(",\0\0\0\0\x01\0\x01\0\0\x02\x02\x44\x01\0;"),
    ],
    [bytes("!\xff\x0bNETSCAPE2.0\x03\x01\0\0\0,\0\0\0\0\x01\0\x01\0\0\x02\x02\x44\x01\0;")],
  ],
])("%s keeps its orientation, and no other metadata", (what, parts, kept) => {
  const picture = Buffer.concat(parts);
  const { length } = picture;
  stripPictureMetadata(picture);
  expect(picture.includes("secret")).toBe(false);
  for (const part of [...(what === "a GIF" ? [] : [TURNED]), ...kept])
    expect(picture.includes(part)).toBe(true);
  expect(picture).toHaveLength(length);
});

it("doesn't change incomplete pictures", () => {
  for (const start of ["", "\xff\xd8", "\xff\xd8\xff\xe1", "\x89PNG\r\n\x1a\n\0\0", "RIFF\0\0\0\0WEBPEXIF"]) {
    const picture = bytes(start);
    stripPictureMetadata(picture);
    expect(picture).toEqual(bytes(start));
  }
});

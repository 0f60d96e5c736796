import { expect, it } from "vitest";
import { stripSoundMetadata } from "./sound-metadata";

const bytes = (text: string) => Buffer.from(text, "latin1");
const number = (value: number) => {
  const written = Buffer.alloc(4);
  written.writeUInt32LE(value);
  return written;
};
const wavPart = (name: string, content: string) =>
  Buffer.concat([bytes(name), number(content.length), bytes(content), Buffer.alloc(content.length % 2)]);
const mp4Part = (name: string, ...content: Buffer[]): Buffer =>
  Buffer.concat([
    number(content.reduce((sum, part) => sum + part.length, 8)).reverse(),
    bytes(name),
    ...content,
  ]);
const oggPage = (sum: number, lengths: number[], content: Buffer) =>
  Buffer.concat([
    bytes(`OggS${"\0".repeat(14)}\x01\0\0\0`),
    number(sum),
    Buffer.of(lengths.length, ...lengths),
    content,
  ]);
const oggNotes = (...notes: string[]) =>
  Buffer.concat([
    ...[bytes("OpusTags"), number(6), bytes("ffmpeg"), number(notes.length)],
    ...notes.flatMap((note) => [number(note.length), bytes(note)]),
  ]);

const SOUND = wavPart("data", "LIST of tones");
const GAPLESS = mp4Part("----", bytes("iTunSMPB 00000000 00000840"));
const HANDLER = mp4Part("hdlr", bytes("mdir"));
const LONG_NOTES = oggNotes("PLACE=secret", "secret".repeat(60));

it.each<[string, Buffer[], Buffer[]]>([
  [
    "a WAV file",
    [bytes("RIFF\0\0\0\0WAVE"), wavPart("LIST", "INFOIART secret"), SOUND, wavPart("id3 ", "secret")],
    [bytes("RIFF\0\0\0\0WAVEJUNK"), SOUND],
  ],
  [
    "a WAV file without a length",
    [bytes("RIFF\0\0\0\0WAVE"), wavPart("bext", "secret"), wavPart("data", ""), SOUND],
    [wavPart("data", ""), SOUND],
  ],
  [
    "a truncated WAV file",
    [bytes("RIFF\0\0\0\0WAVE"), SOUND, bytes("LIST"), number(500), bytes("INFOIART secret")],
    [SOUND],
  ],
  ["a truncated MP3 file", [bytes("ID3\x03\0\0\0\0\x01\x02"), bytes("secret")], []],
  [
    "a truncated Ogg file",
    [
      oggPage(
        1,
        [26],
        Buffer.concat([bytes("OpusTags"), number(0), number(1), number(500), bytes("secret")]),
      ),
    ],
    [],
  ],
  [
    "an MP3 file",
    [
      bytes("ID3\x03\0\x40\0\0\x01\x02"),
      bytes("secret".padEnd(130)),
      bytes("tones"),
      bytes("TAGsecret".padEnd(128)),
    ],
    [bytes("ID3\x03\0\0\0\0\x01\x02\0"), bytes("\0tonesTAG\0")],
  ],
  [
    "an M4A file",
    [
      mp4Part("ftyp", bytes("M4A ")),
      mp4Part(
        "moov",
        mp4Part("mvhd", bytes("length")),
        mp4Part(
          "udta",
          mp4Part("\xa9xyz", bytes("secret")),
          mp4Part("meta", number(0), HANDLER, mp4Part("ilst", GAPLESS, mp4Part("\xa9ART", bytes("secret")))),
        ),
        mp4Part("meta", HANDLER, mp4Part("ilst", mp4Part("\0\0\0\x01", bytes("secret")))),
      ),
      mp4Part("mdat", bytes("tones")),
    ],
    [mp4Part("mvhd", bytes("length")), HANDLER, GAPLESS, mp4Part("mdat", bytes("tones"))],
  ],
  [
    "an Ogg file",
    [
      oggPage(1, [3], bytes("ton")),
      oggPage(2, [255], LONG_NOTES.subarray(0, 255)),
      oggPage(3, [LONG_NOTES.length - 255, 5], Buffer.concat([LONG_NOTES.subarray(255), bytes("tones")])),
    ],
    [bytes("ton"), oggNotes("=".repeat(12)).subarray(-16), bytes("====tones")],
  ],
])("strips the metadata of %s", (_who, parts, kept) => {
  const sound = Buffer.concat(parts);
  const { length } = sound;
  stripSoundMetadata(sound);
  expect(sound.toString("latin1")).not.toMatch(/secret|cret|secr/);
  expect(sound).toHaveLength(length);
  for (const part of kept) expect(sound.includes(part)).toBe(true);
});

it("updates the checksums of changed pages", () => {
  const page = oggPage(0x54be9549, [46], oggNotes("encoder=Lavc libopus"));
  stripSoundMetadata(page);
  expect(page).toEqual(oggPage(0xbf3fe95b, [46], oggNotes("=".repeat(20))));
});

it("accepts incomplete sounds", () => {
  for (const start of [
    "",
    "ID",
    "RIFF\0\0\0\0WAVE",
    "OggS",
    "\0\0\0\x04ftyp",
    `OggS${"\0".repeat(22)}\x01\x09OpusTags`,
  ]) {
    const sound = bytes(start);
    stripSoundMetadata(sound);
    expect(sound).toHaveLength(start.length);
  }
});

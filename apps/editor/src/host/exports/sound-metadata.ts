/** The chunks that a WAV file needs to be played. */
const NEEDED_IN_WAV = ["fmt ", "fact", "data"];
/** Boxes of an MP4 file that contain other boxes. */
const HOLDS_PARTS = ["moov", "trak", "udta", "meta", "ilst"];
/** Boxes of an MP4 file that only contain metadata. */
const HOLDS_NOTES = ["udta", "ilst"];
/**
 * The comment with the length of the silence at the start. Music players skip this silence; without the comment,
 * looped music would have a gap.
 */
const SILENCE_BEFORE = "iTunSMPB";
/** The start of the metadata in Vorbis and Opus files. */
const OGG_NOTES = ["\x03vorbis", "OpusTags"];

/**
 * Strips a sound's metadata in place. Phones store who made a recording and where; other programs store whose song it
 * is. The file keeps its length.
 */
export function stripSoundMetadata(sound: Buffer): void {
  const start = sound.toString("latin1", 0, 4);
  if (start === "RIFF") stripWav(sound);
  else if (start === "OggS") stripOgg(sound);
  else if (sound.toString("latin1", 4, 8) === "ftyp") stripMp4(sound, false);
  else stripMp3(sound);
}

function stripWav(wav: Buffer): void {
  for (let at = 12; at + 8 <= wav.length; ) {
    const name = wav.toString("latin1", at, at + 4);
    const length = wav.readUInt32LE(at + 4);
    // Programs that write the file while they record leave the length at 0. The rest of the file is then audio data.
    if (name === "data" && length === 0) return;
    if (!NEEDED_IN_WAV.includes(name)) {
      wav.write("JUNK", at, "latin1");
      wav.subarray(at + 8, at + 8 + length).fill(0);
    }
    at += 8 + length + (length % 2);
  }
}

function stripMp3(mp3: Buffer): void {
  if (mp3.toString("latin1", 0, 3) === "ID3") {
    // The length has seven bits in each byte.
    const length = mp3.subarray(6, 10).reduce((sum, byte) => sum * 128 + byte, 0);
    // Clears the flags that describe the metadata. Only the one for a footer stays.
    mp3[5]! &= 0x10;
    mp3.subarray(10, 10 + length).fill(0);
  }
  const end = Math.max(0, mp3.length - 128);
  if (mp3.toString("latin1", end, end + 3) === "TAG") mp3.fill(0, end + 3);
}

function stripMp4(parts: Buffer, areNotes: boolean): void {
  for (let at = 0; at + 8 <= parts.length; ) {
    const name = parts.toString("latin1", at + 4, at + 8);
    const length = parts.readUInt32BE(at);
    // Size 1: a 64-bit size follows. Size 0: the box reaches to the end of the file.
    const head = length === 1 && at + 16 <= parts.length ? 16 : 8;
    const end = at + (head === 16 ? Number(parts.readBigUInt64BE(at + 8)) : length || parts.length);
    if (end < at + head) return;
    const content = parts.subarray(at + head, end);
    if (HOLDS_PARTS.includes(name)) {
      const hasVersion = name === "meta" && content.toString("latin1", 4, 8) !== "hdlr";
      stripMp4(content.subarray(hasVersion ? 4 : 0), HOLDS_NOTES.includes(name));
    } else if (name === "uuid" || (areNotes && !content.includes(SILENCE_BEFORE))) {
      parts.write("free", at + 4, "latin1");
      content.fill(0);
    }
    at = end;
  }
}

/** Strips the metadata packet, which may span several pages. */
function stripOgg(ogg: Buffer): void {
  const pages: Buffer[] = [];
  let packet: Buffer[] = [];
  for (let at = 0; ogg.toString("latin1", at, at + 4) === "OggS"; at += pages.at(-1)!.length) {
    const lengths = ogg.subarray(at + 27, at + 27 + ogg[at + 26]!);
    let from = at + 27 + lengths.length;
    pages.push(ogg.subarray(at, from + lengths.reduce((sum, length) => sum + length, 0)));
    for (const length of lengths) {
      packet.push(ogg.subarray(from, from + length));
      from += length;
      if (length === 255) continue;
      const start = OGG_NOTES.find((name) => packet[0]!.toString("latin1", 0, name.length) === name);
      if (start) {
        stripOggPacket(packet, start.length);
        for (const page of pages) page.writeUInt32LE(checksum(page), 22);
        return;
      }
      packet = [];
    }
  }
}

/** Strips the comments of a metadata packet. They follow the program's name, each with its length. */
function stripOggPacket(parts: readonly Buffer[], program: number): void {
  const packet = Buffer.concat(parts);
  const lengthAt = (at: number) => (at + 4 <= packet.length ? packet.readUInt32LE(at) : 0);
  const list = program + 4 + lengthAt(program);
  let at = list + 4;
  for (let left = lengthAt(list); left > 0 && at < packet.length; left -= 1) {
    const end = at + 4 + lengthAt(at);
    packet.subarray(at + 4, end).fill("=");
    at = end;
  }
  let from = 0;
  for (const part of parts) {
    packet.copy(part, 0, from);
    from += part.length;
  }
}

/** Computes OGG's variant of CRC-32. The usual CRC-32 functions use the opposite bit order. */
function checksum(page: Buffer): number {
  let sum = 0;
  for (const [at, byte] of page.entries()) {
    // The checksum field itself counts as zero.
    sum ^= (at >= 22 && at < 26 ? 0 : byte) << 24;
    for (let bit = 0; bit < 8; bit += 1) sum = (sum << 1) ^ (sum < 0 ? 0x04c11db7 : 0);
  }
  return sum >>> 0;
}

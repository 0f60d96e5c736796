/** Each reading takes a moment, so small parts are read together; more than this would hold the page up. */
const MOST_READ_TOGETHER = 4 * 1024 * 1024;
/** Behind a large part there is often another one, which is read by itself. */
const FIRST_READ_TOGETHER = 64 * 1024;
const GROWTH = 8;

/** Answers the next so many bytes of the files that arrive, and reads on while the page works on those. */
export function byteReader(
  nextFile: () => Promise<Blob | undefined>,
): (count: number) => Promise<ArrayBuffer> {
  let arrived = new Blob();
  const read = (start: number, count: number) => arrived.slice(start, start + count).arrayBuffer();

  let position = 0;
  /** What was read behind `position`, and what is being read behind that. */
  let held = new Uint8Array();
  let following: Promise<ArrayBuffer> | undefined;
  let together = FIRST_READ_TOGETHER;

  const holdMore = async (least: number) => {
    const more = new Uint8Array(await (following ?? read(position + held.length, Math.max(least, together))));
    held = held.length === 0 ? more : joined(held, more);
    together = Math.min(together * GROWTH, MOST_READ_TOGETHER);
    const end = position + held.length;
    following = together === MOST_READ_TOGETHER && end < arrived.size ? read(end, together) : undefined;
    // Whoever needs it hears of a failure.
    following?.catch(() => undefined);
  };

  return async (count) => {
    while (position + count > arrived.size) {
      const file = await nextFile();
      if (!file) throw new Error("The message is cut off.");
      arrived = new Blob([arrived, file]);
    }
    if (count >= MOST_READ_TOGETHER) {
      const start = position;
      position += count;
      held = held.subarray(count);
      following = undefined;
      together = FIRST_READ_TOGETHER;
      return read(start, count);
    }
    while (held.length < count) await holdMore(count - held.length);
    const bytes = held.slice(0, count).buffer;
    held = held.subarray(count);
    position += count;
    return bytes;
  };
}

function joined(first: Uint8Array, second: Uint8Array): Uint8Array<ArrayBuffer> {
  const both = new Uint8Array(first.length + second.length);
  both.set(first);
  both.set(second, first.length);
  return both;
}

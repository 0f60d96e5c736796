/**
 * Each read has an overhead, so small parts are read together. Reading more than this at once would block the page.
 */
const MOST_READ_TOGETHER = 4 * 1024 * 1024;
/**
 * The first read after a large part is small. Another large part often follows, and large parts are read separately.
 */
const FIRST_READ_TOGETHER = 64 * 1024;
const GROWTH = 8;

/**
 * Returns a function that reads the next bytes of the arriving files. It reads ahead while the page processes them.
 */
export function byteReader(
  nextFile: () => Promise<Blob | undefined>,
): (count: number) => Promise<ArrayBuffer> {
  let arrived = new Blob();
  const read = (start: number, count: number) => arrived.slice(start, start + count).arrayBuffer();

  let position = 0;
  /**
   * `held` contains the bytes that have been read, starting at `position`. `following` is a read of the bytes after
   * them.
   */
  let held = new Uint8Array();
  let following: Promise<ArrayBuffer> | undefined;
  let together = FIRST_READ_TOGETHER;

  const holdMore = async (least: number) => {
    const more = new Uint8Array(await (following ?? read(position + held.length, Math.max(least, together))));
    held = held.length === 0 ? more : joined(held, more);
    together = Math.min(together * GROWTH, MOST_READ_TOGETHER);
    const end = position + held.length;
    following = together === MOST_READ_TOGETHER && end < arrived.size ? read(end, together) : undefined;
    // Prevents an unhandled rejection. The next read still reports the failure.
    following?.catch(() => undefined);
  };

  return async (count) => {
    while (position + count > arrived.size) {
      const file = await nextFile();
      if (!file) throw new Error("The message is incomplete.");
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

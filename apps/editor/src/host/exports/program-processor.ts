import { open } from "node:fs/promises";

export type Processor = "x64" | "arm64";

const HEAD_BYTES = 4096;

/** The processors' numbers in each system's program files. */
const LINUX: Record<number, Processor> = { 62: "x64", 183: "arm64" };
const MACOS: Record<number, Processor> = { 16777223: "x64", 16777228: "arm64" };
const WINDOWS: Record<number, Processor> = { 34404: "x64", 43620: "arm64" };

/**
 * Returns the processor that a program was built for, from the program's header. Undefined for scripts, and for
 * programs that run on several processors.
 */
export async function processorOf(program: string): Promise<Processor | undefined> {
  const head = Buffer.alloc(HEAD_BYTES);
  const file = await open(program).catch(() => undefined);
  if (!file) return undefined;
  await file.read(head).finally(() => file.close());
  if (head.readUInt32BE() === 0x7f454c46) return LINUX[head.readUInt16LE(18)];
  if (head.readUInt32LE() === 0xfeedfacf) return MACOS[head.readUInt32LE(4)];
  const windowsPart = head.toString("latin1", 0, 2) === "MZ" ? head.readUInt32LE(0x3c) : HEAD_BYTES;
  return windowsPart + 6 < HEAD_BYTES ? WINDOWS[head.readUInt16LE(windowsPart + 4)] : undefined;
}

import { readdir } from "node:fs/promises";

/** Windows reserves these names for devices, whatever their extension, and can't unpack or clone such files. */
export const isDeviceName = (name: string) => /^(con|prn|aux|nul|com\d|lpt\d)(\.|$)/i.test(name);

/**
 * Returns the names that a new file in this folder can't have. Case doesn't count: on some disks, "Hero.png" would
 * replace "hero.png" once the project is copied there.
 */
export async function namesTakenIn(folder: string) {
  const taken = new Set((await readdir(folder).catch(() => [])).map((name) => name.toLowerCase()));
  return {
    has: (name: string) => taken.has(name.toLowerCase()) || isDeviceName(name),
    add: (name: string) => void taken.add(name.toLowerCase()),
  };
}

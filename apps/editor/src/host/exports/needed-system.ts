import { createReadStream } from "node:fs";

/** How much of a program to search. The names of the library versions that it needs are near the beginning. */
const NAMES_BYTES = 32 * 1024 * 1024;
const LONGEST_NAME = 16;

/**
 * The version of the C library (glibc 2.31, 2.36 …) in each system's releases. Games always use the system's own C
 * library.
 */
const SYSTEMS: Readonly<Record<string, readonly [release: string, library: number][]>> = {
  Debian: [
    ["11", 31],
    ["12", 36],
    ["13", 41],
  ],
  Ubuntu: [
    ["20.04", 31],
    ["22.04", 35],
    ["24.04", 39],
  ],
};

/**
 * Returns a list with one sentence for players, about the Linux systems on which all these programs start. The list
 * is empty if none of them needs glibc.
 */
export async function neededSystem(programs: readonly string[]): Promise<string[]> {
  const needed = Math.max(...(await Promise.all(programs.map(neededLibrary))));
  if (needed === 0) return [];
  const first = Object.entries(SYSTEMS).flatMap(([system, releases]) => {
    const release = releases.find(([, library]) => library >= needed);
    return release ? [`${system} ${release[0]}`] : [];
  });
  const examples = first.length > 0 ? `, such as ${first.join(" and ")}` : "";
  return [
    `The game needs a system with glibc 2.${needed} or newer${examples}. Older systems can't start it.`,
  ];
}

async function neededLibrary(program: string): Promise<number> {
  let newest = 0;
  let rest = "";
  for await (const chunk of createReadStream(program, { encoding: "latin1", end: NAMES_BYTES })) {
    const text = rest + chunk;
    for (const [, version] of text.matchAll(/GLIBC_2\.(\d+)\0/g)) newest = Math.max(newest, Number(version));
    rest = text.slice(-LONGEST_NAME);
  }
  return newest;
}

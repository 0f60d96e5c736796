declare global {
  interface Navigator {
    /** Not every browser tells, and none does to a page in a frame that isn't allowed to know. */
    keyboard?: { getLayoutMap(): Promise<ReadonlyMap<string, string>> };
  }
}

/** Physical key → the letter on it. */
let letters: ReadonlyMap<string, string> = new Map();

export async function readKeyLetters(): Promise<void> {
  try {
    letters = (await navigator.keyboard?.getLayoutMap()) ?? letters;
  } catch {
    // The game names the letters of an American keyboard.
  }
}

/** What the player finds on the keys of these places, such as "ZQSD" in France. */
export function keyLetters(...codes: `Key${string}`[]): string {
  return codes.map((code) => (letters.get(code) ?? code.slice("Key".length)).toUpperCase()).join("");
}

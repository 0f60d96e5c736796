/** Letters that no mark can be taken off, and signs that keyboards lack. */
const PLAIN: Record<string, string> = {
  ł: "l",
  đ: "d",
  ð: "d",
  ø: "o",
  ı: "i",
  ß: "ss",
  æ: "ae",
  œ: "oe",
  "’": "'",
  "“": '"',
  "”": '"',
};

/** What people leave out: accents, the points of Hebrew and Arabic, and the dots below letters of Indian scripts. */
const MARKS =
  /[\u0300-\u036f\u0591-\u05bd\u05bf\u05c1\u05c2\u05c4\u05c5\u05c7\u064b-\u065f\u0670\u093c\u09bc\u0a3c\u0abc\u0b3c]/g;

/** A text as searches compare it: "ipek", "zoe" and "o'hara" find İpek, Zoë and O’Hara. */
export const foldForSearch = (text: string) =>
  text
    // Also the broad letters of Japanese texts, and what Koreans have typed so far of a syllable.
    .normalize("NFKD")
    .replace(MARKS, "")
    .toLowerCase()
    .replace(/[łđðøıßæœ’“”]/g, (letter) => PLAIN[letter]!);

/** Tells which texts hold what is searched for. */
export function textSearch(search: string): (text: string) => boolean {
  const wanted = foldForSearch(search);
  // Long lists are looked through at every change, mostly for nothing.
  return (text) => wanted === "" || foldForSearch(text).includes(wanted);
}

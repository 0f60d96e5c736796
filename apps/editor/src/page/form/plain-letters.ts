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

/** A text as searches compare it: "ipek", "zoe" and "o'hara" find İpek, Zoë and O’Hara. */
export const plainLetters = (text: string) =>
  text
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLowerCase()
    .replace(/[łđðøıßæœ’“”]/g, (letter) => PLAIN[letter]!);

/** Tells which texts hold what is searched for. */
export function textSearch(search: string): (text: string) => boolean {
  const wanted = plainLetters(search);
  // Long lists are looked through at every change, mostly for nothing.
  return (text) => wanted === "" || plainLetters(text).includes(wanted);
}

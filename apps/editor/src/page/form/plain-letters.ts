/** Letters that no mark can be taken off. */
const PLAIN: Record<string, string> = { ł: "l", đ: "d", ð: "d", ø: "o", ı: "i", ß: "ss", æ: "ae", œ: "oe" };

/** A text as searches compare it: "ipek", "zoe" and "lucja" find İpek, Zoë and Łucja. */
export const plainLetters = (text: string) =>
  text
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLowerCase()
    .replace(/[łđðøıßæœ]/g, (letter) => PLAIN[letter]!);

/** Tells which texts hold what is searched for. */
export function textSearch(search: string): (text: string) => boolean {
  const wanted = plainLetters(search);
  // Long lists are looked through at every change, mostly for nothing.
  return (text) => wanted === "" || plainLetters(text).includes(wanted);
}

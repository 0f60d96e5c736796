/** Letters that no mark can be taken off. */
const PLAIN: Record<string, string> = { ł: "l", đ: "d", ð: "d", ø: "o", ı: "i", ß: "ss", æ: "ae", œ: "oe" };

/** A text as searches compare it: "ipek", "zoe" and "lucja" find İpek, Zoë and Łucja. */
export const plainLetters = (text: string) =>
  text
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLowerCase()
    .replace(/[łđðøıßæœ]/g, (letter) => PLAIN[letter]!);

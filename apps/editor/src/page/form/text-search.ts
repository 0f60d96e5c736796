/** Replacements for letters whose accent can't be removed, and for characters that keyboards lack. */
const PLAIN: Record<string, string> = {
  ł: "l",
  đ: "d",
  ð: "d",
  þ: "th",
  ø: "o",
  ı: "i",
  ß: "ss",
  æ: "ae",
  œ: "oe",
  "‘": "'",
  "’": "'",
  "‚": "'",
  "“": '"',
  "”": '"',
  "„": '"',
  // The hyphen, and the non-breaking one, which `normalize` converts to it.
  "\u2010": "-",
  "–": "-",
  "—": "-",
  "−": "-",
  // The soft hyphen, which is invisible inside a line.
  "\u00ad": "",
  // File names often have underscores instead of spaces.
  _: " ",
};

/**
 * Marks that people leave out in a search: accents, Hebrew and Arabic vowel points, and the dots below letters of
 * Indian scripts.
 */
const MARKS =
  /[\u0300-\u036f\u0591-\u05bd\u05bf\u05c1\u05c2\u05c4\u05c5\u05c7\u064b-\u065f\u0670\u093c\u09bc\u0a3c\u0abc\u0b3c]/g;

/** Normalizes a text for searching: "ipek", "zoe" and "o'hara" find İpek, Zoë and O’Hara. */
export const foldForSearch = (text: string) =>
  text
    // Also converts full-width letters of Japanese texts, and splits Korean syllables so that unfinished ones match.
    .normalize("NFKD")
    .replace(MARKS, "")
    .toLowerCase()
    .replace(/[łđðþøıßæœ‘’‚“”„\u2010–—−\u00ad_]/g, (letter) => PLAIN[letter]!)
    // Katakana to hiragana, which input methods write first.
    .replace(/[\u30a1-\u30f6]/g, (letter) => String.fromCharCode(letter.charCodeAt(0) - 0x60));

/** Returns a function that checks whether a text contains the search text. */
export function textSearch(search: string): (text: string) => boolean {
  const wanted = foldForSearch(search);
  // An empty search is checked first, because long lists are filtered on every change and usually without a search.
  return (text) => wanted === "" || foldForSearch(text).includes(wanted);
}

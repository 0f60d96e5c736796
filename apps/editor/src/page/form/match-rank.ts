import { foldForSearch } from "./text-search";

/**
 * What people type for things that a list calls otherwise: what is typed, and what the list has for it, the nearest
 * first. Both are words or phrases between commas.
 */
export type OtherWords = readonly (readonly [typed: string, meant: string])[];

/** How near a thing is to what is searched for: the smaller, the nearer. */
export type Distance = number;
export const NOT_FOUND: Distance = Number.POSITIVE_INFINITY;

const LETTER = "[\\p{L}\\p{M}\\p{N}]";
const escaped = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");
const wordBeginning = (text: string) => new RegExp(`(?<!${LETTER})${escaped(text)}`, "u");
const wholeWord = (text: string) => new RegExp(`(?<!${LETTER})${escaped(text)}(?!${LETTER})`, "u");

/** What a list has for the words that the test accepts. */
function meantBy(otherWords: OtherWords, isTyped: (word: string) => boolean): RegExp[] {
  return otherWords
    .filter(([typed]) => typed.split(", ").some(isTyped))
    .flatMap(([, meant]) => meant.split(", ").map((word) => wholeWord(foldForSearch(word))));
}

/**
 * Tells how near things are to what is searched for, by their names and by what else is told of them. Their very name
 * comes first, then what people mean with this word, then names that begin with it or have a word that does. The table
 * of other words names things as `meantAs` does.
 */
export function matchRank(
  search: string,
  otherWords: OtherWords = [],
): (name: string, details?: string, meantAs?: string) => Distance {
  const wanted = foldForSearch(search.trim());
  if (wanted === "") return () => 0;
  const beginning = wordBeginning(wanted);
  const singular = wholeWord(wanted.replace(/s$/, ""));
  const words = wanted.split(/\s+/).map(wordBeginning);
  const meant = meantBy(otherWords, (word) => word === wanted || `${word}s` === wanted);
  const perhapsMeant = meantBy(otherWords, beginsWith(wanted));
  return (name, details = "", meantAs = name) => {
    const plain = foldForSearch(name);
    if (plain === wanted) return 0;
    const called = meantAs === name ? plain : foldForSearch(meantAs);
    const place = meant.findIndex((word) => word.test(called));
    if (place >= 0) return 1 + place / meant.length;
    // Of names that begin alike the shortest has the least that wasn't asked for.
    if (plain.startsWith(wanted)) return 3 - wanted.length / plain.length;
    if (beginning.test(plain)) return 3;
    if (perhapsMeant.some((word) => word.test(called))) return 4;
    const all = `${plain} ${foldForSearch(details)}`;
    if (beginning.test(all) || singular.test(all)) return 4;
    return all.includes(wanted) || words.every((word) => word.test(all)) ? 5 : NOT_FOUND;
  };
}

/** Who types "monsters" means "monster", and who has typed "tele" so far may mean "teleport". */
const beginsWith = (wanted: string) => (word: string) => word.startsWith(wanted) || `${word}s` === wanted;

/**
 * Formats a time for the author's locale. The month is a word, because 4/3 is the third of April to some and the
 * fourth of March to others.
 */
export const shownTime = (time: string) =>
  new Date(time).toLocaleString([], { dateStyle: "medium", timeStyle: "short" });

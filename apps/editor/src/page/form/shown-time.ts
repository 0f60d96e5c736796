/** In the author's own way, with the month's name: others read 4/3 as the fourth of March. */
export const shownTime = (time: string) =>
  new Date(time).toLocaleString([], { dateStyle: "medium", timeStyle: "short" });

/** Adds "fn" to function keys such as F5 on a Mac: without fn held, F5 starts dictation. */
export const functionKeysHere = (text: string) =>
  /^Mac/.test(navigator.platform) ? text.replace(/\bF\d\b/g, "fn $&") : text;

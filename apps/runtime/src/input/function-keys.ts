/** A text in which a key such as F5 is named as it is pressed here: on a Mac it takes dictation unless fn is held. */
export const functionKeysHere = (text: string) =>
  /^Mac/.test(navigator.platform) ? text.replace(/\bF\d\b/g, "fn $&") : text;

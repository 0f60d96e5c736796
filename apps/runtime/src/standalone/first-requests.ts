/** The file's path in a build. */
export const CONFIG_URL = "./runtime-config.json";
const DEFAULT_TITLE_URL = "./game/title.json";

// The page imports this file first, so that the data downloads while the other scripts load.
const requests = new Map([CONFIG_URL, DEFAULT_TITLE_URL].map((url) => [url, fetchFresh(url)]));

// Preloads the fonts. If they arrive later, the text is laid out twice, and the browser first searches the system's
// fonts.
for (const font of ['700 16px "Alegreya"', '500 16px "Alegreya Sans"', '700 16px "Alegreya Sans"']) {
  document.fonts.load(font).catch(() => {});
}

/** Checks with the server before using the cache, so that a new build doesn't read an old build's data. */
function fetchFresh(url: string): Promise<Response> {
  const response = fetch(url, { cache: "no-cache" });
  // The caller of `requestFile` handles the error.
  response.catch(() => {});
  return response;
}

export function requestFile(url: string): Promise<Response> {
  const response = requests.get(url) ?? fetchFresh(url);
  requests.delete(url);
  return response;
}

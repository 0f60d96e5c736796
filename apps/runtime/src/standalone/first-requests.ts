/** Where exports put them. */
export const CONFIG_URL = "./runtime-config.json";
const DEFAULT_TITLE_URL = "./game/title.json";

// The page imports this file before all others: its data travels while the rest of the script gets ready.
const requests = new Map([CONFIG_URL, DEFAULT_TITLE_URL].map((url) => [url, fetchAnew(url)]));

// Letters that come later would be laid out twice: first the browser looks through the machine's own fonts.
for (const font of ['700 16px "Alegreya"', '500 16px "Alegreya Sans"', '700 16px "Alegreya Sans"']) {
  document.fonts.load(font).catch(() => {});
}

/** A new build of the game must not meet the old one's data. */
function fetchAnew(url: string): Promise<Response> {
  const response = fetch(url, { cache: "no-cache" });
  // Whoever asks for the file hears of it.
  response.catch(() => {});
  return response;
}

export function requestFile(url: string): Promise<Response> {
  const response = requests.get(url) ?? fetchAnew(url);
  requests.delete(url);
  return response;
}

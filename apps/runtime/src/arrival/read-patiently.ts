import { bytesOfDataUrl } from "@halvane/shared/assets/data-url";

/** From a hiccup of the network to a tunnel: half a minute. Whoever waits goes on soon after its end. */
const PAUSES_MS = [500, 1000, ...new Array<number>(14).fill(2000)];

/** There is nothing to be read, however often one asks. */
export class MissingFile extends Error {}

/** The file may well be there. */
export class LineIsDown extends Error {}

export function readBytes(address: string): Promise<ArrayBuffer> {
  // The editor's page may not fetch these.
  if (address.startsWith("data:")) return Promise.resolve(bytesOfDataUrl(address).buffer);
  return readPatiently(async () => (await answerOf(address)).arrayBuffer());
}

export function readPicture(address: string): Promise<HTMLImageElement> {
  return readPatiently(async () => {
    try {
      return await showPicture(address);
    } catch {
      // An element doesn't say why it shows nothing.
      if (!address.startsWith("data:")) await answerOf(address);
      return showPicture(address).catch(() => {
        throw new MissingFile("It is no picture.");
      });
    }
  });
}

/** Reads again and again while the line is down. At last whoever waits has to go on without the file. */
export async function readPatiently<Content>(
  read: () => Promise<Content>,
  pauses: readonly number[] = PAUSES_MS,
): Promise<Content> {
  try {
    return await read();
  } catch (cause) {
    if (cause instanceof MissingFile) throw cause;
    const [pause, ...later] = pauses;
    if (pause === undefined) throw new LineIsDown("The line has been down for too long.", { cause });
    await new Promise((resolve) => setTimeout(resolve, pause));
    return readPatiently(read, later);
  }
}

async function answerOf(address: string): Promise<Response> {
  const response = await fetch(address);
  if (isForNow(response)) throw new Error(`${address} answers ${response.status}.`);
  if (!response.ok) throw new MissingFile(`${address} answers ${response.status}.`);
  return response;
}

function showPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image();
  return new Promise((resolve, reject) => {
    picture.onload = () => resolve(picture);
    picture.onerror = reject;
    picture.src = address;
  });
}

/** The server has too much to do. */
function isForNow({ status }: Response): boolean {
  return status === 429 || status >= 500;
}

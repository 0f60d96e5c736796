import { bytesOfDataUrl } from "@halvane/shared/assets/data-url";
import { isOffline, isTemporaryFailure, showOfflineNotice } from "./offline";

/** Whoever waits goes on soon after the line is back. */
const PAUSES_MS = [500, 1000];
const LATER_PAUSES_MS = 2000;
/** Half a minute, for a server that has too much to do. */
const TRIES_WITH_LINE = 16;

/** There is nothing to be read, however often one asks. */
export class MissingFile extends Error {}

/** The server answers something else than the file. */
export class RefusedFile extends Error {
  readonly status: number;

  constructor({ url, status }: Response) {
    super(`${url} answers ${status}.`);
    this.status = status;
  }
}

export function readBytes(address: string): Promise<ArrayBuffer> {
  // The editor's page may not fetch these.
  if (address.startsWith("data:")) return Promise.resolve(bytesOfDataUrl(address).buffer);
  return retryWhileOffline(async () => (await answerOf(address)).arrayBuffer());
}

export function readPicture(address: string): Promise<HTMLImageElement> {
  return retryWhileOffline(async () => {
    try {
      return await showPicture(address);
    } catch {
      // An element doesn't say why it shows nothing.
      if (!(await holdsPicture(address))) throw new MissingFile("It is not a picture.");
      return showPicture(address);
    }
  });
}

/** Fails while nobody knows. */
async function holdsPicture(address: string): Promise<boolean> {
  if (address.startsWith("data:")) return false;
  const content = await (await answerOf(address)).blob();
  return createImageBitmap(content).then(
    () => true,
    () => false,
  );
}

/**
 * Reads again and again, for as long as the line is down. A file that doesn't come although the line is there holds up
 * nobody for ever.
 */
export async function retryWhileOffline<Content>(read: () => Promise<Content>): Promise<Content> {
  let triesWithLine = 0;
  for (let failures = 0; ; failures += 1) {
    try {
      const content = await read();
      if (failures > 0) showOfflineNotice(false);
      return content;
    } catch (cause) {
      if (isFinal(cause) || triesWithLine === TRIES_WITH_LINE) throw cause;
    }
    const pauseMs = PAUSES_MS[failures] ?? LATER_PAUSES_MS;
    await new Promise((resolve) => setTimeout(resolve, pauseMs));
    if (!(await isOffline())) triesWithLine += 1;
  }
}

function isFinal(cause: unknown): boolean {
  if (cause instanceof RefusedFile) return !isTemporaryFailure(cause);
  // What a disk refuses it refuses for good.
  return cause instanceof MissingFile || globalThis.location?.protocol === "file:";
}

async function answerOf(address: string): Promise<Response> {
  const response = await fetch(address);
  if (!response.ok) throw new RefusedFile(response);
  return response;
}

function showPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image();
  // In a frame without an origin of its own, the game may draw no others.
  if (origin === "null" && location.protocol !== "file:") picture.crossOrigin = "anonymous";
  return new Promise((resolve, reject) => {
    picture.onload = () => resolve(picture);
    picture.onerror = reject;
    picture.src = address;
  });
}

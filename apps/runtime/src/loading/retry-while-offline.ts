import { bytesOfDataUrl } from "@halvane/shared/assets/data-url";
import { isOffline, isTemporaryFailure, showOfflineNotice } from "./offline";

/** The first retries are quick, so that the game continues soon after the connection is back. */
const PAUSES_MS = [500, 1000];
const LATER_PAUSES_MS = 2000;
/** About half a minute, for an overloaded server. */
const TRIES_WHILE_ONLINE = 16;

/** The file doesn't exist or isn't a picture, so a retry is pointless. */
export class MissingFile extends Error {}

/** The server returned an error status instead of the file. */
export class RefusedFile extends Error {
  readonly status: number;

  constructor({ url, status }: Response) {
    super(`${url} returned status ${status}.`);
    this.status = status;
  }
}

export function readBytes(address: string): Promise<ArrayBuffer> {
  // The editor's page isn't allowed to fetch data URLs.
  if (address.startsWith("data:")) return Promise.resolve(bytesOfDataUrl(address).buffer);
  return retryWhileOffline(async () => (await fetchFile(address)).arrayBuffer());
}

export function readPicture(address: string): Promise<HTMLImageElement> {
  return retryWhileOffline(async () => {
    try {
      return await loadPicture(address);
    } catch {
      // An `<img>` doesn't say why it failed, so this checks whether the file is a picture at all.
      if (!(await isPicture(address))) throw new MissingFile("It is not a picture.");
      return loadPicture(address);
    }
  });
}

/** Throws if the file can't be fetched. */
async function isPicture(address: string): Promise<boolean> {
  // The editor's page isn't allowed to fetch these.
  if (/^(data|blob):/.test(address)) return false;
  const content = await (await fetchFile(address)).blob();
  return createImageBitmap(content).then(
    () => true,
    () => false,
  );
}

/**
 * Retries for as long as the game is offline. If the game is online and the file still fails, it gives up after a
 * limited number of tries.
 */
export async function retryWhileOffline<Content>(read: () => Promise<Content>): Promise<Content> {
  let triesWhileOnline = 0;
  for (let failures = 0; ; failures += 1) {
    try {
      const content = await read();
      if (failures > 0) showOfflineNotice(false);
      return content;
    } catch (cause) {
      if (isFinal(cause) || triesWhileOnline === TRIES_WHILE_ONLINE) throw cause;
    }
    const pauseMs = PAUSES_MS[failures] ?? LATER_PAUSES_MS;
    await new Promise((resolve) => setTimeout(resolve, pauseMs));
    if (!(await isOffline())) triesWhileOnline += 1;
  }
}

function isFinal(cause: unknown): boolean {
  if (cause instanceof RefusedFile) return !isTemporaryFailure(cause);
  // A file that can't be read from the disk won't be readable later.
  return cause instanceof MissingFile || globalThis.location?.protocol === "file:";
}

async function fetchFile(address: string): Promise<Response> {
  const response = await fetch(address);
  if (!response.ok) throw new RefusedFile(response);
  return response;
}

function loadPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image();
  // In a sandboxed frame (origin "null"), WebGL only accepts pictures that were requested with CORS.
  if (origin === "null" && location.protocol !== "file:") picture.crossOrigin = "anonymous";
  return new Promise((resolve, reject) => {
    picture.onload = () => resolve(picture);
    picture.onerror = reject;
    picture.src = address;
  });
}

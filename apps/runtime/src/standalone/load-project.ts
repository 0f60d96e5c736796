import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { t } from "../core/runtime-text";
import { RefusedFile, retryWhileOffline } from "../loading/retry-while-offline";
import { assetAddress } from "../visual/assets/asset-address";
import { CONFIG_URL, requestFile } from "./first-requests";
import { loadsFasterCompressed, readPacked } from "./packed-files";
import { readRecords } from "./records-file";
import type { WrittenTitle } from "./title-records";

const TITLE_FILE = "title.json";

/** The game that was published with the page. */
export interface PublishedGame {
  title: WrittenTitle;
  projectUrl: string;
  debug: boolean;
  findAddress(asset: Asset): string | undefined;
}

/** Reads the data of the title screen. Throws errors that players can read. */
export async function loadTitle(): Promise<PublishedGame> {
  try {
    const config = await requestWhole(CONFIG_URL);
    const { projectUrl, debug } = configOf(jsonIn(config.bytes));
    const { bytes, headers } = await requestWhole(projectUrl.replace(/[^/]*$/, TITLE_FILE));
    const title = jsonIn(bytes) as WrittenTitle;
    return { title, projectUrl, debug, findAddress: addressesOfBuild(title, headers) };
  } catch (error) {
    throw errorForPlayers(error);
  }
}

/** Reads the game's records. Throws errors that players can read. */
export async function loadRecords({ projectUrl, title }: PublishedGame): Promise<ProjectBundle> {
  const read = async (url: string) => (await requestWhole(url)).bytes;
  try {
    if (loadsFasterCompressed() && (await isAsBuilt(projectUrl, title))) {
      // If the compressed copy is missing, some servers return an HTML page instead of an error.
      const packed = await readPacked(projectUrl, read)
        .then(readRecords)
        .catch(() => undefined);
      if (packed) return packed;
    }
    return await readRecords(await read(projectUrl));
  } catch (error) {
    throw errorForPlayers(error);
  }
}

/** Whether the records are unchanged since the build. If they were edited by hand, the compressed copy is stale. */
async function isAsBuilt(projectUrl: string, { projectBytes }: WrittenTitle): Promise<boolean> {
  const answer = await fetch(projectUrl, { method: "HEAD", cache: "no-cache" }).catch(() => undefined);
  return answer?.headers.get("content-length") === String(projectBytes);
}

function configOf(data: unknown): { projectUrl: string; debug: boolean } {
  const { projectUrl, debug = false } = Object(data);
  if (typeof projectUrl !== "string" || typeof debug !== "boolean") {
    throw new Error('The game\'s configuration has no valid "projectUrl".');
  }
  return { projectUrl, debug };
}

/**
 * Adds the build to the address of each picture and sound, because browsers cache them for days and would use an
 * earlier build's files. The address also contains the title's response headers, which change when files are edited
 * by hand. Games opened without a server need none of this: nothing is cached.
 */
function addressesOfBuild({ builtAt }: WrittenTitle, headers: Headers): (asset: Asset) => string | undefined {
  const build = [builtAt, headers.get("etag"), headers.get("last-modified")].join("");
  const isKept = document.baseURI.startsWith("http");
  return (asset) => {
    const address = assetAddress(asset, {});
    if (!address || !isKept) return address;
    const url = new URL(address, document.baseURI);
    url.search = encodeURIComponent(build);
    return url.href;
  };
}

/** Retries the whole download if the connection breaks in the middle of a large file. */
function requestWhole(url: string): Promise<{ headers: Headers; bytes: ArrayBuffer }> {
  return retryWhileOffline(async () => {
    const response = await requestFile(url);
    if (!response.ok) throw new RefusedFile(response);
    return { headers: response.headers, bytes: await response.arrayBuffer() };
  });
}

function jsonIn(bytes: ArrayBuffer): unknown {
  return JSON.parse(new TextDecoder().decode(bytes));
}

function errorForPlayers(cause: unknown): Error {
  const message =
    cause instanceof RefusedFile
      ? t("fatal.projectRequestFailed", "Project data request failed with status {status}.", {
          status: cause.status,
        })
      : t("fatal.invalidProject", "The project data is missing or invalid.");
  return new Error(message, { cause });
}

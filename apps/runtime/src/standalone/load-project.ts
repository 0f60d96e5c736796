import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { t } from "../core/runtime-text";
import { RefusedFile, retryWhileOffline } from "../loading/retry-while-offline";
import { assetAddress } from "../visual/assets/asset-address";
import { CONFIG_URL, requestFile } from "./first-requests";
import { readPacked, travelsBetterPacked } from "./packed-files";
import { readRecords } from "./records-file";
import type { WrittenTitle } from "./title-records";

const TITLE_FILE = "title.json";

/** The game that lies beside the page. */
export interface PublishedGame {
  title: WrittenTitle;
  projectUrl: string;
  debug: boolean;
  findAddress(asset: Asset): string | undefined;
}

/** Reads what the title needs. Fails with a sentence for the player. */
export async function loadTitle(): Promise<PublishedGame> {
  try {
    const config = await requestWhole(CONFIG_URL);
    const { projectUrl, debug } = configOf(jsonIn(config.bytes));
    const { bytes, headers } = await requestWhole(projectUrl.replace(/[^/]*$/, TITLE_FILE));
    const title = jsonIn(bytes) as WrittenTitle;
    return { title, projectUrl, debug, findAddress: addressesOfBuild(title, headers) };
  } catch (error) {
    throw forPlayers(error);
  }
}

/** Fails with a sentence for the player. */
export async function loadRecords({ projectUrl, title }: PublishedGame): Promise<ProjectBundle> {
  const read = async (url: string) => (await requestWhole(url)).bytes;
  try {
    if (travelsBetterPacked() && (await isAsBuilt(projectUrl, title))) {
      // Where there is no packed copy, some servers answer with a page of their own.
      const packed = await readPacked(projectUrl, read)
        .then(readRecords)
        .catch(() => undefined);
      if (packed) return packed;
    }
    return await readRecords(await read(projectUrl));
  } catch (error) {
    throw forPlayers(error);
  }
}

/** Whoever has changed the records by hand has not packed them anew. */
async function isAsBuilt(projectUrl: string, { projectBytes }: WrittenTitle): Promise<boolean> {
  const answer = await fetch(projectUrl, { method: "HEAD", cache: "no-cache" }).catch(() => undefined);
  return answer?.headers.get("content-length") === String(projectBytes);
}

function configOf(data: unknown): { projectUrl: string; debug: boolean } {
  const { projectUrl, debug = false } = Object(data);
  if (typeof projectUrl !== "string" || typeof debug !== "boolean") {
    throw new Error("The game's configuration names no records.");
  }
  return { projectUrl, debug };
}

/**
 * Browsers keep pictures and sounds for days: those of an earlier build must not meet this one's data. What the server
 * says of the title tells also of files that were changed by hand; where there is no server, nothing is kept.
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

/** The line may break off in the middle of a large file. */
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

function forPlayers(cause: unknown): Error {
  const message =
    cause instanceof RefusedFile
      ? t("fatal.projectRequestFailed", "Project data request failed with status {status}.", {
          status: cause.status,
        })
      : t("fatal.invalidProject", "The project data is missing or invalid.");
  return new Error(message, { cause });
}

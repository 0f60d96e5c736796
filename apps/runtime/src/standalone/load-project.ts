import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { t } from "../core/runtime-text";
import { type AssetUrls, assetAddress } from "../visual/assets/asset-address";
import { CONFIG_URL, requestFile } from "./first-requests";
import { readRecords } from "./records-file";

export interface LoadedProject {
  bundle: ProjectBundle;
  assetUrls: AssetUrls;
  debug: boolean;
}

/** Reads the game that lies beside the page. Fails with a sentence for the player. */
export async function loadProject(): Promise<LoadedProject> {
  const config = await readFile(CONFIG_URL, async (response) => configOf(await response.json()));
  return readFile(config.projectUrl, async (response) => {
    const file = await response.arrayBuffer();
    fetchEngine();
    const bundle = await readRecords(file);
    const build = buildOf(response);
    return { bundle, assetUrls: build ? urlsOfBuild(bundle, build) : {}, debug: config.debug };
  });
}

/** The engine's script travels and is read while the title is being made; it runs when it is imported. */
function fetchEngine(): void {
  const engine = document.querySelector<HTMLLinkElement>("#engine");
  if (engine) engine.rel = "modulepreload";
}

function configOf(data: unknown): { projectUrl: string; debug: boolean } {
  const { projectUrl, debug = false } = Object(data);
  if (typeof projectUrl !== "string" || typeof debug !== "boolean") {
    throw new Error("The game's configuration names no records.");
  }
  return { projectUrl, debug };
}

/** What the server tells builds apart by; empty when there is no server. */
function buildOf({ headers }: Response): string {
  return ["etag", "last-modified"].map((name) => headers.get(name) ?? "").join("");
}

/** Browsers keep pictures and sounds for days: those of an earlier build must not meet this one's data. */
function urlsOfBuild(bundle: ProjectBundle, build: string): AssetUrls {
  const urlOf = (asset: Asset) => {
    const address = assetAddress(asset, {});
    if (!address) return "";
    const url = new URL(address, document.baseURI);
    url.search = encodeURIComponent(build);
    return url.href;
  };
  return Object.fromEntries(bundle.assets.map((asset) => [asset.id, urlOf(asset)]));
}

async function readFile<Content>(
  url: string,
  read: (response: Response) => Promise<Content>,
): Promise<Content> {
  const response = await requestFile(url).catch(refuse);
  if (!response.ok) {
    throw new Error(
      t("fatal.projectRequestFailed", "Project data request failed with status {status}.", {
        status: response.status,
      }),
    );
  }
  return read(response).catch(refuse);
}

function refuse(cause: unknown): never {
  throw new Error(t("fatal.invalidProject", "The project data is missing or invalid."), { cause });
}

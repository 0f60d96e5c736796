import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { z } from "zod";
import { parseProject } from "../core/parse-project";
import { t } from "../core/runtime-text";
import { type AssetUrls, assetAddress } from "../visual/assets/asset-address";
import { CONFIG_URL, requestFile } from "./first-requests";

const RuntimeConfigSchema = z.object({
  projectUrl: z.string().min(1),
  debug: z.boolean().default(false),
});

export interface LoadedProject {
  bundle: ProjectBundle;
  assetUrls: AssetUrls;
  debug: boolean;
}

/** Reads the game that lies beside the page. Fails with a sentence for the player. */
export async function loadProject(): Promise<LoadedProject> {
  const config = await request(CONFIG_URL);
  const { projectUrl, debug } = parsed(RuntimeConfigSchema.parse, config.data);
  const { data, build } = await request(projectUrl);
  const bundle = parsed(parseProject, data);
  return { bundle, assetUrls: build ? urlsOfBuild(bundle, build) : {}, debug };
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

interface Answer {
  data: unknown;
  /** What the server tells builds apart by; empty when there is no server. */
  build: string;
}

async function request(url: string): Promise<Answer> {
  const response = await requestFile(url).catch((error: unknown) => {
    throw invalidProject(error);
  });
  if (!response.ok) {
    throw new Error(
      t("fatal.projectRequestFailed", "Project data request failed with status {status}.", {
        status: response.status,
      }),
    );
  }
  const data: unknown = await response.json().catch((error: unknown) => {
    throw invalidProject(error);
  });
  const build = ["etag", "last-modified"].map((name) => response.headers.get(name) ?? "").join("");
  return { data, build };
}

function parsed<Result>(parse: (data: unknown) => Result, data: unknown): Result {
  try {
    return parse(data);
  } catch (error) {
    throw invalidProject(error);
  }
}

function invalidProject(cause: unknown): Error {
  return new Error(t("fatal.invalidProject", "The project data is missing or invalid."), { cause });
}

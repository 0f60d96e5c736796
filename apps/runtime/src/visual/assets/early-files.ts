import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { fetchEarly } from "../../sound/read-sound";
import { type AssetUrls, assetAddress } from "./asset-address";
import { assetsAtStart } from "./assets-at-start";

/** Lets the browser fetch the pictures and sounds that a game will load, so that they are there when it begins. */
export function askForFiles(bundle: ProjectBundle, assetUrls: AssetUrls): void {
  for (const asset of assetsAtStart(bundle)) {
    const address = assetAddress(asset, assetUrls);
    if (!address) continue;
    if (asset.type === "image") new Image().src = address;
    if (asset.type === "audio") fetchEarly(address);
  }
}

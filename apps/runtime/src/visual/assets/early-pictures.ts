import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type AssetUrls, assetAddress } from "./asset-address";
import { assetsAtStart } from "./assets-at-start";

/** Lets the browser fetch the pictures that a game will load, so that they are there when it begins. */
export function askForPictures(bundle: ProjectBundle, assetUrls: AssetUrls): void {
  for (const asset of assetsAtStart(bundle)) {
    const address = asset.type === "image" && assetAddress(asset, assetUrls);
    if (address) new Image().src = address;
  }
}

import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { fetchEarly } from "../../sound/read-sound";
import { type AssetUrls, assetAddress } from "./asset-address";
import { assetsAtStart } from "./assets-at-start";

/**
 * Lets the browser fetch the pictures and sounds that a game will load, so that they are there when it begins. Asks
 * while the page has nothing else to do; whoever calls the answer needs all of them now.
 */
export function askForFiles(bundle: ProjectBundle, assetUrls: AssetUrls): () => void {
  const left = [...assetsAtStart(bundle)];
  const askWhile = (hasTime: () => boolean) => {
    while (left.length > 0 && hasTime()) askForFile(left.shift()!, assetUrls);
  };
  const askInIdleTime = (idle: IdleDeadline) => {
    askWhile(() => idle.timeRemaining() > 0);
    if (left.length > 0) requestIdleCallback(askInIdleTime);
  };
  requestIdleCallback(askInIdleTime);
  return () => askWhile(() => true);
}

function askForFile(asset: Asset, assetUrls: AssetUrls): void {
  const address = assetAddress(asset, assetUrls);
  if (!address) return;
  if (asset.type === "image") new Image().src = address;
  if (asset.type === "audio") fetchEarly(address);
}

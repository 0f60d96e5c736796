import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { fetchEarly } from "../../sound/read-sound";
import { type AssetUrls, assetAddress } from "./asset-address";
import { assetsAtStart } from "./assets-at-start";

const SHORT_WHILE_MS = 4;

/**
 * Lets the browser fetch the pictures and sounds that a game will load, so that they are there when it begins. Asks
 * while the page has nothing else to do; whoever calls the answer needs all of them now.
 */
export function askForFiles(bundle: ProjectBundle, assetUrls: AssetUrls): () => void {
  const left = [...assetsAtStart(bundle)];
  const askWhile = (hasTime: () => boolean) => {
    while (left.length > 0 && hasTime()) askForFile(left.shift()!, assetUrls);
  };
  const askInIdleTime = () =>
    whenIdle((hasTime) => {
      askWhile(hasTime);
      if (left.length > 0) askInIdleTime();
    });
  askInIdleTime();
  return () => askWhile(() => true);
}

/** Safari does not tell when it is idle: there, a short while between its own work counts as such. */
function whenIdle(work: (hasTime: () => boolean) => void): void {
  if ("requestIdleCallback" in window) {
    requestIdleCallback((idle) => work(() => idle.timeRemaining() > 0));
    return;
  }
  setTimeout(() => {
    const end = performance.now() + SHORT_WHILE_MS;
    work(() => performance.now() < end);
  });
}

function askForFile(asset: Asset, assetUrls: AssetUrls): void {
  const address = assetAddress(asset, assetUrls);
  if (!address) return;
  if (asset.type === "image") new Image().src = address;
  if (asset.type === "audio") fetchEarly(address);
}

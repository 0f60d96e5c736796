import type { Asset } from "@halvane/shared/model/assets";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useEffect } from "react";
import { failureMessage } from "../../bridge/failure-message";
import { useEditorStore } from "../store/editor-store";
import type { AssetImage } from "./asset-image";
import { useAssetImage } from "./use-asset-image";

const reported = new WeakSet<Asset>();

export function useTilesetAsset(tileset: Tileset | undefined): Asset | undefined {
  return useEditorStore(({ openedProject }) =>
    openedProject?.bundle.assets.find((asset) => asset.id === tileset?.assetId),
  );
}

/** The tileset's decoded sheet, or undefined if there is none, it is still loading, or it can't be read. */
export function useTilesetImage(tileset: Tileset | undefined): AssetImage | undefined {
  const asset = useTilesetAsset(tileset);
  const { image, failure } = useAssetImage(asset);
  useEffect(() => {
    if (asset && failure) reportOnce(asset, failure);
  }, [asset, failure]);
  return image;
}

function reportOnce(asset: Asset, failure: Error) {
  if (reported.has(asset)) return;
  reported.add(asset);
  const message = `The tileset picture "${asset.name}" (${asset.path}) can't be shown, so its tiles appear in plain colors. Save the picture to this path again, or choose another one in the Tileset Editor. ${failureMessage(failure)}`;
  useEditorStore.getState().addOutput("error", message);
}

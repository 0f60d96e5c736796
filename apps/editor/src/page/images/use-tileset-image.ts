import type { Asset } from "@halvane/shared/model/assets";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useEffect, useState } from "react";
import { useEditorStore } from "../store/editor-store";
import { type AssetImage, assetImage } from "./asset-image";

const reported = new WeakSet<Asset>();

export function useTilesetAsset(tileset: Tileset | undefined): Asset | undefined {
  return useEditorStore(({ openedProject }) =>
    openedProject?.bundle.assets.find((asset) => asset.id === tileset?.assetId),
  );
}

/** The tileset's decoded sheet; nothing while it is read, and when it has none that can be read. */
export function useTilesetImage(tileset: Tileset | undefined): AssetImage | undefined {
  const asset = useTilesetAsset(tileset);
  const [loaded, setLoaded] = useState<{ asset: Asset; image: AssetImage }>();

  useEffect(() => {
    if (!asset) return;
    let superseded = false;
    assetImage(asset).then(
      (image) => !superseded && setLoaded({ asset, image }),
      (failure: Error) => reportOnce(asset, failure),
    );
    return () => {
      superseded = true;
    };
  }, [asset]);

  return loaded && loaded.asset === asset ? loaded.image : undefined;
}

function reportOnce(asset: Asset, failure: Error) {
  if (reported.has(asset)) return;
  reported.add(asset);
  const message = `The tileset picture "${asset.name}" (${asset.path}) can't be shown, so its tiles appear in plain colours. Import the picture again or choose another one in the Tileset Editor. ${failure.message}`;
  useEditorStore.getState().addOutput("error", message);
}

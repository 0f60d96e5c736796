import type { Asset } from "@halvane/shared/model/assets";
import { useEffect, useState } from "react";
import { type AssetImage, assetImage, loadedImage } from "./asset-image";

interface LoadedImage {
  image?: AssetImage;
  failure?: Error;
}

/** A decoded picture of the project, or why there is none; neither while it is read. */
export function useAssetImage(asset: Asset | undefined): LoadedImage {
  const [loaded, setLoaded] = useState<LoadedImage & { asset?: Asset }>({});

  useEffect(() => {
    if (!asset) return;
    let superseded = false;
    const show = (result: LoadedImage) => !superseded && setLoaded({ asset, ...result });
    assetImage(asset).then(
      (image) => show({ image }),
      (failure: Error) => show({ failure }),
    );
    return () => {
      superseded = true;
    };
  }, [asset]);

  return loaded.asset === asset ? loaded : { image: asset && loadedImage(asset) };
}

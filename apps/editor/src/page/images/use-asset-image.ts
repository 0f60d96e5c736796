import type { Asset } from "@halvane/shared/model/assets";
import { useEffect, useState } from "react";
import { type AssetImage, assetImage, loadedImage, usePictureRevisions } from "./asset-image";

interface LoadedImage {
  image?: AssetImage;
  failure?: Error;
}

/**
 * Returns a decoded picture of the project, or the reason why it can't be read. Both are missing while the picture is
 * loading. While a changed file is read again, the old picture stays visible.
 */
export function useAssetImage(asset: Asset | undefined): LoadedImage {
  const [loaded, setLoaded] = useState<LoadedImage & { asset?: Asset }>({});

  const revision = usePictureRevisions((revisions) => asset && revisions[asset.path]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: `revision` changes when the picture's file does.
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
  }, [asset, revision]);

  return loaded.asset?.path === asset?.path ? loaded : { image: asset && loadedImage(asset) };
}

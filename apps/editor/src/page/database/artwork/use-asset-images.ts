import type { Asset } from "@halvane/shared/model/assets";
import { useEffect, useState } from "react";
import { useShallow } from "zustand/react/shallow";
import { type AssetImage, assetImage, usePictureRevisions } from "../../images/asset-image";
import { useProject } from "../fields/record-form";

interface LoadedImages {
  images: ReadonlyMap<string, AssetImage>;
  /** Why the pictures can't be shown. */
  failure?: Error;
}

const NO_IMAGES: LoadedImages = { images: new Map() };

/**
 * Loads the pictures of these assets: all of them or none. The previous pictures stay until the new ones are loaded.
 */
export function useAssetImages(ids: readonly string[]): LoadedImages & { assets: readonly Asset[] } {
  const assets = useProject(
    useShallow((bundle) => ids.flatMap((id) => bundle.assets.find((asset) => asset.id === id) ?? [])),
  );
  const revisions = usePictureRevisions(useShallow((known) => assets.map(({ path }) => known[path])));
  const [loaded, setLoaded] = useState(NO_IMAGES);

  // biome-ignore lint/correctness/useExhaustiveDependencies: `revisions` change when a picture's file does.
  useEffect(() => {
    let superseded = false;
    Promise.all(assets.map(async (asset) => [asset.id, await assetImage(asset)] as const)).then(
      (images) => !superseded && setLoaded({ images: new Map(images) }),
      (failure: Error) => !superseded && setLoaded({ ...NO_IMAGES, failure }),
    );
    return () => {
      superseded = true;
    };
  }, [assets, revisions]);

  return { ...loaded, assets };
}

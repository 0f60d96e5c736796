import { useEditorStore } from "../store/editor-store";
import type { AssetImage } from "./asset-image";
import { useAssetImage } from "./use-asset-image";

/** The URL of a project's picture for CSS, or undefined while it is loading or if it can't be read. */
export const useAssetUrl = (assetId: string | undefined): string | undefined => useNamedImage(assetId)?.url;

/** The decoded picture with this asset id, or undefined while it is loading or if it can't be read. */
export function useNamedImage(assetId: string | undefined): AssetImage | undefined {
  const asset = useEditorStore(
    ({ openedProject }) => assetId && openedProject?.bundle.assets.find(({ id }) => id === assetId),
  );
  return useAssetImage(asset || undefined).image;
}

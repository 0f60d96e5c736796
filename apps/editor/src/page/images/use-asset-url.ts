import { useEditorStore } from "../store/editor-store";
import type { AssetImage } from "./asset-image";
import { useAssetImage } from "./use-asset-image";

/** The address of a picture of the project, for styles; nothing while it is read or when it can't be. */
export const useAssetUrl = (assetId: string | undefined): string | undefined => useNamedImage(assetId)?.url;

/** As `useAssetImage`, for a picture that a record names. */
export function useNamedImage(assetId: string | undefined): AssetImage | undefined {
  const asset = useEditorStore(
    ({ openedProject }) => assetId && openedProject?.bundle.assets.find(({ id }) => id === assetId),
  );
  return useAssetImage(asset || undefined).image;
}

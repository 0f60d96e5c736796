import { useEditorStore } from "../store/editor-store";
import { useAssetImage } from "./use-asset-image";

/** The address of a picture of the project, for styles; nothing while it is read or when it can't be. */
export function useAssetUrl(assetId: string | undefined): string | undefined {
  const asset = useEditorStore(
    ({ openedProject }) => assetId && openedProject?.bundle.assets.find(({ id }) => id === assetId),
  );
  return useAssetImage(asset || undefined).image?.url;
}

import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { useEffect, useState } from "react";
import { assetImage } from "../../images/asset-image";
import type { OverlayLayer } from "../../images/draw-figure";

const NO_LAYERS: readonly OverlayLayer[] = [];

/** The pictures of the clip's weapon and effect sheets; empty if one of them is missing. */
export function useOverlayLayers(clip: AnimationClip, assets: readonly Asset[]): readonly OverlayLayer[] {
  const { overlays } = clip;
  const [loaded, setLoaded] = useState<{ overlays: typeof overlays; layers: readonly OverlayLayer[] }>();
  useEffect(() => {
    if (!overlays?.length) return;
    let superseded = false;
    const show = (layers: readonly OverlayLayer[]) => !superseded && setLoaded({ overlays, layers });
    const loads = overlays.map(async (overlay) => {
      const asset = assets.find(({ id }) => id === overlay.assetId);
      if (!asset) throw new Error(`The overlay's sheet "${overlay.assetId}" is missing.`);
      return { overlay, asset, image: (await assetImage(asset)).image };
    });
    Promise.all(loads).then(show, () => show(NO_LAYERS));
    return () => {
      superseded = true;
    };
  }, [overlays, assets]);
  return loaded && loaded.overlays === overlays ? loaded.layers : NO_LAYERS;
}

import type { Asset } from "@halvane/shared/model/assets";
import { useAssetImage } from "../images/use-asset-image";

/** A picture in a small frame, which stays empty while the picture loads. */
export function Portrait({ asset, large = false }: { asset: Asset; large?: boolean }) {
  const { image } = useAssetImage(asset);
  return (
    <span className={`portrait ${large ? "portrait-large" : ""}`}>
      {image && <img src={image.url} alt="" />}
    </span>
  );
}

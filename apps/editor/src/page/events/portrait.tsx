import type { Asset } from "@halvane/shared/model/assets";
import { useAssetImage } from "../images/use-asset-image";

/** A picture in a small frame; the frame stays empty until the picture is read. */
export function Portrait({ asset, large = false }: { asset: Asset; large?: boolean }) {
  const { image } = useAssetImage(asset);
  return (
    <span className={`portrait ${large ? "portrait-large" : ""}`}>
      {image && <img src={image.url} alt="" />}
    </span>
  );
}

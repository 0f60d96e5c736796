import type { Asset } from "@halvane/shared/model/assets";
import type { AssetImage } from "../../images/asset-image";
import { cellStyle } from "../../images/cell-style";
import { gridOf } from "./cell-grid";
import { useAssetImages } from "./use-asset-images";

const LARGEST_PIXELS = 96;
const LARGEST_SCALE = 2;

/** Shows a record's pictures, or nothing if it has none. */
export function ArtworkPreview({ ids }: { ids: readonly string[] }) {
  const { assets, images } = useAssetImages(ids);
  if (ids.length === 0) return null;
  return (
    <section className="artwork-strip" aria-label="Assigned artwork">
      {assets.map((asset) => (
        <figure key={asset.id}>
          <Picture asset={asset} image={images.get(asset.id)} />
          <figcaption>
            <span className="ellipsis" title={asset.name}>
              {asset.name}
            </span>
            <small className="muted">{asset.metadata.role ?? asset.category}</small>
          </figcaption>
        </figure>
      ))}
    </section>
  );
}

function Picture({ asset, image }: { asset: Asset; image: AssetImage | undefined }) {
  if (!image) return <span className="muted">Loading</span>;
  const grid = gridOf(asset);
  if (!grid) return <img src={image.url} alt="" />;
  const scale = Math.min(LARGEST_SCALE, LARGEST_PIXELS / grid.frameWidth, LARGEST_PIXELS / grid.frameHeight);
  return <span className="artwork-cell" style={cellStyle(image, grid, scale)} />;
}

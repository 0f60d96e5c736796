import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import { type AssetImage, cssUrl } from "../images/asset-image";
import { useAssetImage } from "../images/use-asset-image";

interface AssetPictureProps {
  asset: Asset;
  /** As small as a list wants it. */
  compact?: boolean;
}

/** Of these only the first frame is shown. */
const FRAMED_ROLES: ReadonlySet<AssetRole | undefined> = new Set<AssetRole>([
  "sprite-sheet",
  "object",
  "effect",
  "projectile",
  "weapon-overlay",
  "effect-overlay",
]);

const COMPACT_BOX = { width: 72, height: 58, largestScale: 1 };
const FULL_BOX = { width: 180, height: 180, largestScale: 3 };

export function AssetPicture({ asset, compact = false }: AssetPictureProps) {
  const { image } = useAssetImage(asset.type === "image" ? asset : undefined);
  if (!image) {
    return (
      <span className="asset-sign" aria-hidden="true">
        {asset.type === "audio" ? "♫" : "Aa"}
      </span>
    );
  }
  const { frameWidth, frameHeight, role } = asset.metadata;
  if (!frameWidth || !frameHeight || !FRAMED_ROLES.has(role)) {
    return <img className="asset-image" src={image.url} alt={compact ? "" : asset.name} />;
  }
  return <FirstFrame asset={asset} picture={image} frame={[frameWidth, frameHeight]} compact={compact} />;
}

interface FirstFrameProps extends AssetPictureProps {
  picture: AssetImage;
  frame: [width: number, height: number];
}

function FirstFrame({ asset, picture, frame: [frameWidth, frameHeight], compact }: FirstFrameProps) {
  const { width, height, largestScale } = compact ? COMPACT_BOX : FULL_BOX;
  const scale = Math.min(largestScale, width / frameWidth, height / frameHeight);
  const { image, url } = picture;
  return (
    <span
      className="asset-image"
      {...(compact ? { "aria-hidden": true } : { role: "img", "aria-label": `${asset.name}, first frame` })}
      style={{
        width: frameWidth * scale,
        height: frameHeight * scale,
        backgroundImage: cssUrl(url),
        backgroundSize: `${image.naturalWidth * scale}px ${image.naturalHeight * scale}px`,
      }}
    />
  );
}

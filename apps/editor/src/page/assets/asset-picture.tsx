import { spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import { useEffect } from "react";
import { failureMessage } from "../../bridge/failure-message";
import type { AssetImage } from "../images/asset-image";
import { cellStyle } from "../images/cell-style";
import { useAssetImage } from "../images/use-asset-image";
import { useEditorStore } from "../store/editor-store";

interface AssetPictureProps {
  asset: Asset;
  /** Whether the picture is small, as in a list. */
  compact?: boolean;
}

/** Pictures with these roles show only their first frame. */
const FRAMED_ROLES: ReadonlySet<AssetRole | undefined> = new Set<AssetRole>([
  "sprite-sheet",
  "object",
  "effect",
  "projectile",
  "weapon-overlay",
  "effect-overlay",
]);

const SIGNS = { audio: "♫", font: "Aa", image: "", unreadable: "⚠" } as const;

/** The files whose errors were already reported, because a list can show the same picture many times. */
const reported = new Set<string>();

function reportUnreadable({ name, path }: Asset, failure: Error): void {
  const { openedProject, addOutput } = useEditorStore.getState();
  const file = `${openedProject?.rootPath}/${path}`;
  if (reported.has(file)) return;
  reported.add(file);
  addOutput("error", `"${name}" can't be shown: ${failureMessage(failure)}`);
}

const COMPACT_BOX = { width: 72, height: 58, largestScale: 1 };
const FULL_BOX = { width: 180, height: 180, largestScale: 3 };

export function AssetPicture({ asset, compact = false }: AssetPictureProps) {
  const { image, failure } = useAssetImage(asset.type === "image" ? asset : undefined);
  useEffect(() => {
    if (failure) reportUnreadable(asset, failure);
  }, [asset, failure]);
  if (!image) {
    return (
      <span
        className="asset-sign"
        {...(failure ? { title: failureMessage(failure) } : { "aria-hidden": true })}
      >
        {SIGNS[failure ? "unreadable" : asset.type]}
      </span>
    );
  }
  const { frameWidth, frameHeight, role } = asset.metadata;
  if (!frameWidth || !frameHeight || !FRAMED_ROLES.has(role)) {
    return <img className="asset-image" src={image.url} alt={compact ? "" : asset.name} />;
  }
  return <FirstFrame asset={asset} picture={image} compact={compact} />;
}

interface FirstFrameProps extends AssetPictureProps {
  picture: AssetImage;
}

function FirstFrame({ asset, picture, compact }: FirstFrameProps) {
  const { width, height, largestScale } = compact ? COMPACT_BOX : FULL_BOX;
  const grid = spriteSheetGrid(asset, picture.image);
  const scale = Math.min(largestScale, width / grid.frameWidth, height / grid.frameHeight);
  return (
    <span
      className="asset-image"
      {...(compact ? { "aria-hidden": true } : { role: "img", "aria-label": `${asset.name}, first frame` })}
      style={cellStyle(picture, grid, scale)}
    />
  );
}

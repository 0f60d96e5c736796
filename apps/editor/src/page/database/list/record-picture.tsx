import type { DatabaseList, RecordOf } from "@halvane/shared/rules/new-database-records";
import { memo } from "react";
import { Thumbnail } from "../artwork/thumbnail";
import { visualAssetIds } from "../artwork/visual-asset-ids";
import { useProject } from "../fields/record-form";

/** The size of the icons that ship with the editor, which are blurred at smaller sizes. */
const SIZE_PIXELS = 32;

interface RecordPictureProps {
  category: DatabaseList;
  /** Undefined shows a placeholder. */
  record: RecordOf<DatabaseList> | undefined;
}

/** A record's picture in a list, or else its color, or else a placeholder. */
export const RecordPicture = memo(function RecordPicture({ category, record }: RecordPictureProps) {
  const { assetId, cell } = record ? pictureOf(category, record) : {};
  const asset = useProject((bundle) =>
    assetId ? bundle.assets.find(({ id }) => id === assetId) : undefined,
  );
  if (asset) return <Thumbnail asset={asset} size={SIZE_PIXELS} cell={cell} />;
  if (record && "color" in record)
    return <span className="record-swatch" style={{ background: record.color }} />;
  return (
    <span className="record-mark" aria-hidden="true">
      ◆
    </span>
  );
});

function pictureOf(
  category: DatabaseList,
  record: RecordOf<DatabaseList>,
): { assetId?: string; cell?: number } {
  if ("frames" in record) {
    const frame = record.frames[Math.floor(record.frames.length / 2)];
    return { assetId: frame?.assetId, cell: frame?.frameIndex };
  }
  if ("iconAssetId" in record) return { assetId: record.iconAssetId };
  return { assetId: visualAssetIds(category, record)[0] };
}

import type { AssetMetadata } from "../../model/assets";
import { packCharacterSheetAssetId, packCreatureSheetAssetId } from "./pack-paths";

export type SheetGrid = Required<
  Pick<AssetMetadata, "frameWidth" | "frameHeight" | "columns" | "rows" | "originX" | "originY">
>;

/** Sheets whose frames are larger than those of other generated figures, by asset id. */
export const LARGE_FIGURES: ReadonlyMap<string, SheetGrid> = new Map([
  [
    packCharacterSheetAssetId("fantasy", "knight"),
    { frameWidth: 96, frameHeight: 112, columns: 39, rows: 12, originX: 48, originY: 86 },
  ],
  [
    packCreatureSheetAssetId("fantasy", "slime"),
    { frameWidth: 64, frameHeight: 64, columns: 39, rows: 8, originX: 32, originY: 48 },
  ],
]);

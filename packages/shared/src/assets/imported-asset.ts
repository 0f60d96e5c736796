import type { Asset, AssetCategory, AssetMetadata, AssetType } from "../model/assets";
import { createId } from "../model/record-ids";

interface ImportedFile {
  name: string;
  /** The path inside the project folder. */
  relativePath: string;
  type: AssetType;
}

/** Creates the asset record of an imported file. */
export function importedAsset(file: ImportedFile, category: AssetCategory, metadata: AssetMetadata): Asset {
  return {
    id: createId("asset"),
    name: file.name,
    type: file.type,
    category,
    path: file.relativePath,
    tags: [],
    favorite: false,
    source: "imported",
    metadata,
  };
}

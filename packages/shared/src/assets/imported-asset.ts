import type { Asset, AssetCategory, AssetMetadata, AssetType } from "../model/assets";
import { createId } from "../model/record-ids";

interface ImportedFile {
  name: string;
  /** Inside the project. */
  relativePath: string;
  type: AssetType;
}

/** The catalogue's record of a file that has just come into the project. */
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

/** One thing that the migration of legacy placeholder art changed. */
export interface VisualMigrationChange {
  kind: "asset" | "reference" | "map" | "tileset" | "animation" | "branding" | "theme";
  /** Where the change is, its parts joined by " / ". */
  location: string;
  from?: string;
  to?: string;
  message: string;
}

/** What an inspection for legacy placeholder art found, or what its migration did. */
export interface PlaceholderVisualReport {
  detectedPlaceholderAssetIds: string[];
  migratedPlaceholderAssetIds: string[];
  preservedAssetIds: string[];
  changes: VisualMigrationChange[];
  canMigrate: boolean;
}

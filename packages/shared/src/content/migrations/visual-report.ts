/** One thing that the migration of legacy placeholder art changed. */
export interface VisualMigrationChange {
  kind: "asset" | "reference" | "map" | "tileset" | "animation" | "branding" | "theme";
  /** The names of the records around the change, joined by " / ". */
  location: string;
  from?: string;
  to?: string;
  message: string;
}

/** The result of searching a project for legacy placeholder art, or of migrating it. */
export interface PlaceholderVisualReport {
  detectedPlaceholderAssetIds: string[];
  migratedPlaceholderAssetIds: string[];
  preservedAssetIds: string[];
  changes: VisualMigrationChange[];
  canMigrate: boolean;
}

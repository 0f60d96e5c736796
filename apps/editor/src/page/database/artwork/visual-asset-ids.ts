import type { DatabaseList, RecordOf } from "@halvane/shared/rules/new-database-records";

/** Where the kinds of records name their artwork. */
const ARTWORK_FIELDS: { [List in DatabaseList]?: readonly (keyof RecordOf<List>)[] } = {
  actors: ["portraitAssetId", "spriteAssetId", "shadowAssetId"],
  enemies: ["spriteAssetId", "shadowAssetId"],
  skills: ["iconAssetId", "effectAssetId", "projectileAssetId"],
  items: ["iconAssetId"],
};

/** The assets that a record is shown with, each once. */
export function visualAssetIds(category: DatabaseList, entry: object): string[] {
  const fields = (ARTWORK_FIELDS[category] ?? []) as readonly string[];
  const ids = fields.map((field) => (entry as Record<string, string | undefined>)[field]);
  return [...new Set(ids.filter((id) => id !== undefined && id !== ""))] as string[];
}

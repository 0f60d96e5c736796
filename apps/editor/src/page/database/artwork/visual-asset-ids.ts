import type { DatabaseList, RecordOf } from "@halvane/shared/rules/new-database-records";

/** The fields with pictures, for each kind of record. */
const ARTWORK_FIELDS: { [List in DatabaseList]?: readonly (keyof RecordOf<List>)[] } = {
  actors: ["portraitAssetId", "spriteAssetId", "shadowAssetId"],
  enemies: ["spriteAssetId", "shadowAssetId"],
  skills: ["iconAssetId", "effectAssetId", "projectileAssetId"],
  items: ["iconAssetId"],
};

/** The ids of a record's pictures, without duplicates. */
export function visualAssetIds(category: DatabaseList, entry: object): string[] {
  const fields = (ARTWORK_FIELDS[category] ?? []) as readonly string[];
  const ids = fields.map((field) => (entry as Record<string, string | undefined>)[field]);
  return [...new Set(ids.filter((id) => id !== undefined && id !== ""))] as string[];
}

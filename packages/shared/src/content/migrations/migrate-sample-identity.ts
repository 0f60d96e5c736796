import type { ProjectBundle } from "../../model/bundle";
import { DEFAULT_SAMPLE_TITLE } from "../../model/engine";
import { rewriteTexts } from "./rewrite-texts";
import type { VisualMigrationChange } from "./visual-report";

/** Applied in this order: whole titles first, because they contain the name. */
const RENAMINGS: readonly [found: string | RegExp, replacement: string][] = [
  ["Nerio versus Zombies", DEFAULT_SAMPLE_TITLE],
  ["Nerio vs. Zombies", DEFAULT_SAMPLE_TITLE],
  ["Nerio vs Zombies", DEFAULT_SAMPLE_TITLE],
  ["actor-nerio", "actor-tobble"],
  ["asset-sprite-nerio", "asset-sprite-tobble-idle"],
  ["asset-portrait-nerio", "asset-portrait-tobble"],
  [/^nerio\./g, "tobble."],
  ["Nerio", "Tobble"],
];

/** Tests for the name first, because only a few of a project's thousands of texts contain it. */
const renamed = (text: string) =>
  /nerio/i.test(text)
    ? RENAMINGS.reduce((current, [found, replacement]) => current.replaceAll(found, replacement), text)
    : text;

/** Renames the hero of an old copy of the sample game everywhere, in place. */
export function migrateSampleIdentity(bundle: ProjectBundle, changes: VisualMigrationChange[]): void {
  const keptIds = conflictingIds(bundle);
  const rename = (text: string) => (keptIds.has(text) ? text : renamed(text));
  // Files aren't renamed on the disk.
  rewriteTexts(bundle, (text, { key }) => (key === "path" ? text : rename(text)));
  for (const locale of Object.values(bundle.locales)) locale.game = withRenamedKeys(locale.game);
  changes.push({
    kind: "branding",
    location: "Sample project identity",
    from: "Nerio",
    to: "Tobble",
    message: "Migrated protagonist, animation, event, and actor references.",
  });
}

/**
 * Ids that can't be renamed because another record already has the new id. References to these ids also stay
 * unchanged.
 */
function conflictingIds(bundle: ProjectBundle): ReadonlySet<string> {
  const ids = new Set<string>();
  rewriteTexts(bundle, (text, { key }) => {
    if (key === "id") ids.add(text);
    return text;
  });
  return new Set([...ids].filter((id) => renamed(id) !== id && ids.has(renamed(id))));
}

/**
 * Renames the keys of translations, which contain record ids and source texts. An existing translation under the new
 * key wins.
 */
function withRenamedKeys(translations: Readonly<Record<string, string>>): Record<string, string> {
  const entries = Object.entries(translations);
  return Object.fromEntries([
    ...entries.map(([key, text]) => [renamed(key), text]),
    ...entries.filter(([key]) => renamed(key) === key),
  ]);
}

import type { ProjectBundle } from "../../model/bundle";
import { DEFAULT_SAMPLE_TITLE } from "../../model/engine";
import { rewriteTexts } from "./rewrite-texts";
import type { VisualMigrationChange } from "./visual-report";

/** Applied one after another: whole titles come before the name that is in them. */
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

/** Of a project's many thousands of texts, few name him. */
const renamed = (text: string) =>
  /nerio/i.test(text)
    ? RENAMINGS.reduce((current, [found, replacement]) => current.replaceAll(found, replacement), text)
    : text;

/** Gives the hero of an old copy of the sample game his present name, everywhere and in place. */
export function migrateSampleIdentity(bundle: ProjectBundle, changes: VisualMigrationChange[]): void {
  const keptIds = idsThatWouldMeet(bundle);
  const rename = (text: string) => (keptIds.has(text) ? text : renamed(text));
  // A file keeps its name on the disk.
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

/** Ids whose new form another record has already. They stay as they are, and so does what names them. */
function idsThatWouldMeet(bundle: ProjectBundle): ReadonlySet<string> {
  const ids = new Set<string>();
  rewriteTexts(bundle, (text, { key }) => {
    if (key === "id") ids.add(text);
    return text;
  });
  return new Set([...ids].filter((id) => renamed(id) !== id && ids.has(renamed(id))));
}

/** Translations are found by record ids and source texts. One that is there under the new key already wins. */
function withRenamedKeys(translations: Readonly<Record<string, string>>): Record<string, string> {
  const entries = Object.entries(translations);
  return Object.fromEntries([
    ...entries.map(([key, text]) => [renamed(key), text]),
    ...entries.filter(([key]) => renamed(key) === key),
  ]);
}

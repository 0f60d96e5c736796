import type { ProjectBundle } from "../../model/bundle";
import { ASSET_BINDING } from "../../model/gui";
import { humanizeKey } from "../../text/humanize";
import { AnimationSets, type Replacements } from "./animation-sets";
import { isShippedClip } from "./authors-clips";
import { rewriteTexts, type TextField } from "./rewrite-texts";
import type { VisualMigrationChange } from "./visual-report";

/** Records name their assets in fields such as "assetId" and "battleMusicAssetId". */
const ASSET_FIELD = /^(.*)assetId$/i;

const fieldLabel = (key: string) => humanizeKey(ASSET_FIELD.exec(key)?.[1] || "asset");

/**
 * Returns the pictures whose single cells are used by tilesets, battle animations or the author's own clips. These
 * pictures can't be replaced, because the cells of the new picture show something else.
 */
export function picturesUsedByCell({ tilesets, animations, database }: ProjectBundle): ReadonlySet<string> {
  const used = new Set<string>();
  for (const { assetId } of tilesets) if (assetId) used.add(assetId);
  for (const clip of animations) {
    if (isShippedClip(clip)) continue;
    used.add(clip.assetId);
    for (const { assetId } of clip.overlays ?? []) used.add(assetId);
  }
  for (const { assetId, frameIndex } of database.battleAnimations.flatMap(({ frames }) => frames)) {
    if (frameIndex > 0) used.add(assetId);
  }
  return used;
}

/**
 * Replaces old asset ids in all records, and the animation sets that belong to them. Tilesets and clips keep their
 * sheets, because they refer to single cells of these sheets.
 */
export function replaceAssetReferences(
  bundle: ProjectBundle,
  replacements: Replacements,
  changes: VisualMigrationChange[],
): void {
  const sets = new AnimationSets(bundle.animations, replacements);
  const replace = (text: string, field: TextField): string => {
    if (field.key === "animationSetId") return sets.successorOf(text);
    const prefix = field.key === "binding" && text.startsWith(ASSET_BINDING) ? ASSET_BINDING : "";
    if (!prefix && !ASSET_FIELD.test(field.key)) return text;
    const from = text.slice(prefix.length);
    const to = replacements.get(from);
    if (to === undefined) return text;
    if (from !== to) {
      const location = [...field.place, fieldLabel(field.key)].join(" / ");
      changes.push({ kind: "reference", location, from, to, message: "Updated a visual asset reference." });
    }
    if (isLookOfFigure(field)) sets.replaceSetOf(field.record, from);
    return prefix + to;
  };

  const { actors, enemies, skills, items, ...otherRecords } = bundle.database;
  const { maps, mapStamps, commonEvents, gui, audio, visualTheme } = bundle;
  const others = { mapStamps, commonEvents, gui, audio, visualTheme };
  const lists = { actors, enemies, skills, items, maps, ...otherRecords, ...others };
  for (const [list, records] of Object.entries(lists)) rewriteTexts(records, replace, [humanizeKey(list)]);
  for (const { name, frames } of bundle.animations) rewriteTexts(frames, replace, ["Animations", name]);
  for (const actor of actors) addShadow(actor, "asset-shadow-character");
  for (const enemy of enemies) addShadow(enemy, `asset-shadow-${enemy.boss ? "boss" : "character"}`);
}

/**
 * Whether the field is a figure's sprite, which needs a matching animation set. Excludes commands that change an
 * actor's sprite, because the game finds their animation set by itself.
 */
const isLookOfFigure = ({ key, record }: TextField) =>
  key === "spriteAssetId" ? record.type === undefined : key === "assetId" && record.type === "graphic";

function addShadow(
  figure: { spriteAssetId?: string; shadowAssetId?: string; spriteScale?: number },
  shadow: string,
): void {
  if (!figure.spriteAssetId?.startsWith("asset-sprite-")) return;
  figure.shadowAssetId ??= shadow;
  figure.spriteScale ??= 1;
}

/*
 * Turns a copy of an old project into one with the current art, and records what it did in a
 * report. Control runs straight through migratePlaceholderVisuals, whose helpers edit the same
 * bundle in place. Old assets are first sorted into replaced and preserved ones, and the resulting
 * map from old to new ids then drives the references and the removal of clips. The order of steps
 * matters, because later ones rely on ids and clips that earlier ones added or removed.
 */
import type { Asset } from "../../model/assets";
import type { ProjectBundle } from "../../model/bundle";
import { DEFAULT_SAMPLE_TITLE } from "../../model/engine";
import { STARTER_VISUAL_THEME } from "../starter/pictures/visual-theme";
import type { Replacements } from "./animation-sets";
import { picturesUsedByCell, replaceAssetReferences } from "./asset-references";
import { isShippedClip, unmarkAuthorsClips } from "./authors-clips";
import { inspectPlaceholderVisuals } from "./inspect-placeholder-visuals";
import { addCurrentAssets, addCurrentClips, addCurrentStamps } from "./install-current-art";
import {
  isKnownLegacyAsset,
  isKnownLegacyStarterAsset,
  isKnownProductionSpriteAsset,
  legacyReplacement,
} from "./legacy-assets";
import { isLegacyBundledSample } from "./legacy-sample";
import { migrateLegacyMaps } from "./migrate-legacy-maps";
import { migrateSampleIdentity } from "./migrate-sample-identity";
import type { PlaceholderVisualReport, VisualMigrationChange } from "./visual-report";

interface MigrationOptions {
  /**
   * The ids of old assets whose files haven't changed since they were shipped. Only these assets are replaced.
   * Without this list, all old assets are replaced.
   */
  verifiedAssetIds?: readonly string[];
}

/** Migrates a project of an earlier version to the current art, and returns a changed copy. */
export function migratePlaceholderVisuals(
  original: ProjectBundle,
  { verifiedAssetIds }: MigrationOptions = {},
): { bundle: ProjectBundle; report: PlaceholderVisualReport } {
  const bundle = structuredClone(original);
  const report = inspectPlaceholderVisuals(original);
  // This is the report's own array, so everything pushed to it below ends up in the returned
  // report.
  const { changes } = report;

  const oldPictures = new Set(bundle.assets.filter(isKnownLegacyAsset).map(({ id }) => id));
  // Has to come before assets and clips are sorted out: an edited clip that still had its shipped
  // tag would be taken for a shipped one, and removed with its picture.
  unmarkAuthorsClips(bundle.animations.filter(({ assetId }) => oldPictures.has(assetId)));
  const replaced = replaceAssets(bundle, report, verifiedAssetIds);
  const isSample = isLegacyBundledSample(bundle);
  // The first map covers removed assets. The second adds old pictures of the hero that stay, so he
  // moves to `asset-sprite-tobble-idle` even while `asset-sprite-nerio` is preserved.
  const retired = isSample ? new Map([...replaced, ...picturesOfSampleHero(bundle)]) : replaced;
  // The new ids must exist before references point to them. They also make migrateSampleIdentity
  // keep `asset-sprite-nerio`, because its new id is then taken.
  addCurrentAssets(bundle, isSample);
  replaceAssetReferences(bundle, retired, changes);
  migrateLegacyMaps(bundle, changes);
  removeShippedClips(bundle, retired, changes);
  if (isSample) migrateSampleIdentity(bundle, changes);
  // Added after the old clips are removed and the hero is renamed, so those steps see just the
  // clips that the project brought along.
  addCurrentClips(bundle);
  removeMissingActions(bundle, original, changes);
  changes.push({
    kind: "animation",
    location: "Animation database",
    message: "Installed starter and production-pack animation clips with runtime frame events.",
  });
  addCurrentStamps(bundle);
  if (!bundle.visualTheme) installTheme(bundle, isSample, changes);
  if (isSample) renameSample(bundle, changes);
  // Applies to this report. A new inspection can still return true while old pictures of the hero
  // remain.
  report.canMigrate = false;
  return { bundle, report };
}

/** Removes the old assets and returns their replacements. */
function replaceAssets(
  bundle: ProjectBundle,
  report: PlaceholderVisualReport,
  verifiedAssetIds: readonly string[] | undefined,
): Map<string, string> {
  const { preservedAssetIds, migratedPlaceholderAssetIds, changes } = report;
  const candidates = bundle.assets.filter(isKnownLegacyAsset);
  // A missing list verifies all candidates, an empty list none.
  const isVerified = ({ id }: Asset) => !verifiedAssetIds || verifiedAssetIds.includes(id);
  for (const { id } of candidates.filter((asset) => !isVerified(asset))) {
    if (!preservedAssetIds.includes(id)) preservedAssetIds.push(id);
  }

  const ownIds = authorsAssetIds(bundle);
  const usedByCell = picturesUsedByCell(bundle);
  const replaced = new Map<string, string>();
  for (const asset of candidates.filter(isVerified)) {
    const replacementId = legacyReplacement(asset.id)!;
    // If the author's asset has the new id, references would show that picture instead. If a
    // record uses single cells of the old picture, the replacement could have something else in
    // them.
    if (ownIds.has(replacementId) || usedByCell.has(asset.id)) {
      preservedAssetIds.push(asset.id);
      continue;
    }
    replaced.set(asset.id, replacementId);
    migratedPlaceholderAssetIds.push(asset.id);
    changes.push({
      kind: "asset",
      location: `Assets / ${asset.name}`,
      from: asset.id,
      to: replacementId,
      message: replacementMessage(asset),
    });
  }
  bundle.assets = bundle.assets.filter(({ id }) => !replaced.has(id));
  return replaced;
}

const SHIPPED_TAGS = ["starter-art", "production-pack"];

/**
 * An asset with neither shipped tag is the author's, including one with no tags at all.
 */
const authorsAssetIds = ({ assets }: ProjectBundle): ReadonlySet<string> =>
  new Set(assets.filter(({ tags }) => !SHIPPED_TAGS.some((tag) => tags.includes(tag))).map(({ id }) => id));

function replacementMessage(asset: Asset): string {
  if (isKnownProductionSpriteAsset(asset)) {
    return "Replaced a pre-pack starter sheet with the production-pack idle sheet.";
  }
  if (isKnownLegacyStarterAsset(asset)) {
    return "Migrated a verified Halvane starter asset to the Tobble identity.";
  }
  return "Replaced a verified legacy placeholder asset.";
}

/**
 * Replacements for the hero's old pictures. He gets his current look even if the old pictures stay in the project.
 */
function picturesOfSampleHero(bundle: ProjectBundle): Replacements {
  // Sees just the pictures that replaceAssets left in the bundle. Where the author owns the new
  // id, the old picture gets no replacement.
  const ownIds = authorsAssetIds(bundle);
  return new Map(
    bundle.assets
      .filter(isKnownLegacyStarterAsset)
      .map(({ id }) => [id, legacyReplacement(id)!] as const)
      .filter(([, replacementId]) => !ownIds.has(replacementId)),
  );
}

function removeShippedClips(
  bundle: ProjectBundle,
  retired: Replacements,
  changes: VisualMigrationChange[],
): void {
  // A clip goes when both hold: its picture is retired and it is still as shipped. If one of 8
  // clips of a retired picture was edited, that one stays and `removed` is 7.
  const kept = bundle.animations.filter((clip) => !retired.has(clip.assetId) || !isShippedClip(clip));
  const removed = bundle.animations.length - kept.length;
  if (removed === 0) return;
  bundle.animations = kept;
  changes.push({
    kind: "animation",
    location: "Animation database",
    message: `Removed ${removed} pre-pack starter clips superseded by the production pack.`,
  });
}

/** Removes actions without a current animation from skills. These skills then use the default animation. */
function removeMissingActions(
  bundle: ProjectBundle,
  original: ProjectBundle,
  changes: VisualMigrationChange[],
): void {
  const actions = new Set(bundle.animations.map(({ action }) => action));
  // Compares with the project before the migration. An action that had no clip there either isn't
  // lost, and stays in the skill.
  const lost = new Set(
    original.animations.map(({ action }) => action).filter((action) => !actions.has(action)),
  );
  for (const skill of bundle.database.skills) {
    const { animationAction } = skill;
    if (!animationAction || !lost.has(animationAction)) continue;
    delete skill.animationAction;
    changes.push({
      kind: "animation",
      location: `Skills / ${skill.name}`,
      from: animationAction,
      message: "No current character has this animation action, so the default plays.",
    });
  }
}

function installTheme(bundle: ProjectBundle, withTitle: boolean, changes: VisualMigrationChange[]): void {
  // The deletions below would otherwise change the shared constant.
  const theme = structuredClone(STARTER_VISUAL_THEME);
  // The title background and logo are for the sample game, so another project gets the theme
  // without them.
  if (!withTitle) {
    delete theme.titleBackgroundAssetId;
    delete theme.logoAssetId;
  }
  bundle.visualTheme = theme;
  changes.push({
    kind: "theme",
    location: "GUI / Visual Theme",
    message: "Installed the stone, gold, and corruption visual theme.",
  });
}

/**
 * Sets both titles outright, whatever they were after the texts were rewritten.
 */
function renameSample({ manifest }: ProjectBundle, changes: VisualMigrationChange[]): void {
  manifest.projectName = DEFAULT_SAMPLE_TITLE;
  manifest.gameTitle = DEFAULT_SAMPLE_TITLE;
  changes.push({
    kind: "branding",
    location: "Project Settings",
    to: DEFAULT_SAMPLE_TITLE,
    message: "Updated the legacy sample-game title.",
  });
}

import type { CheckedProject } from "../checked-project";
import { error } from "../issue";
import type { ValidationIssue } from "../validate-project";

export type AssetTable = CheckedProject["records"]["assets"];

const NONE: readonly ValidationIssue[] = [];

/** Reports an asset id that no asset has. An undefined id is fine. */
export function checkAssetReference(
  assets: AssetTable,
  assetId: string | undefined,
  location: string,
  referenceType: string,
): readonly ValidationIssue[] {
  if (!assetId || assets.has(assetId)) return NONE;
  return [
    error(
      `asset-reference:${location}:${assetId}`,
      location,
      `${referenceType} asset "${assetId}" does not exist.`,
      "Choose an existing asset or import the missing file.",
    ),
  ];
}

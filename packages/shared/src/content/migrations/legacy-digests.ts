import { ownValue } from "../../model/own-value";
import digests from "./legacy-digests.json";

/** SHA-256 of the files that earlier versions shipped, by asset id. Generated from the pictures in `fixtures`. */
const LEGACY_PLACEHOLDER_SHA256: Readonly<Record<string, string>> = digests;

export const legacyPlaceholderSha256 = (assetId: string): string | undefined =>
  ownValue(LEGACY_PLACEHOLDER_SHA256, assetId);

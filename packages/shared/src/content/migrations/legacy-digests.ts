import { ownValue } from "../../model/own-value";
import digests from "./legacy-digests.json";

/** By asset id, the digest of the file that earlier versions shipped; written with the pictures in `fixtures`. */
const LEGACY_PLACEHOLDER_SHA256: Readonly<Record<string, string>> = digests;

export const legacyPlaceholderSha256 = (assetId: string): string | undefined =>
  ownValue(LEGACY_PLACEHOLDER_SHA256, assetId);

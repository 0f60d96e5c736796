import path from "node:path";
import { inspectPlaceholderVisuals } from "@halvane/shared/content/migrations/inspect-placeholder-visuals";
import { legacyPlaceholderSha256 } from "@halvane/shared/content/migrations/legacy-digests";
import { migratePlaceholderVisuals } from "@halvane/shared/content/migrations/migrate-placeholder-visuals";
import { packAssetFiles } from "@halvane/shared/content/packs/pack-assets";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createSampleAssets } from "@halvane/shared/content/sample-game/furnishings/pictures";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { STARTER_AUDIO_ASSETS } from "@halvane/shared/content/starter/audio/starter-audio";
import {
  createProductionPackAssets,
  STARTER_VISUAL_ASSETS,
} from "@halvane/shared/content/starter/pictures/renaissance-art";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ensureInside } from "../files/contained-path";

export interface ShippedFiles {
  templatesRoot: string | undefined;
  content: ShippedContent;
}

/** The shared library's information about the files that ship with the editor. */
export const SHIPPED_CONTENT = {
  starterAssets: [
    ...STARTER_VISUAL_ASSETS,
    ...createProductionPackAssets(),
    ...STARTER_AUDIO_ASSETS,
    ...createSampleAssets(),
  ] as readonly Pick<Asset, "id" | "path">[],
  /** The project-relative paths of a genre pack's files; undefined for an unknown pack. */
  packFiles(packId: string): readonly string[] | undefined {
    const pack = PACKS.find(({ id }) => id === packId);
    return pack && packAssetFiles(pack);
  },
  createSample: createSampleProjectBundle,
  legacyArt: {
    inspect: inspectPlaceholderVisuals,
    /** The hash of the file that earlier versions shipped for an asset. */
    sha256: legacyPlaceholderSha256,
    migrate: (bundle: ProjectBundle, verifiedAssetIds: string[]) =>
      migratePlaceholderVisuals(bundle, { verifiedAssetIds }),
  },
};
export type ShippedContent = typeof SHIPPED_CONTENT;

/** Returns the folder with the starter art. Its `assets` folder has the same paths as a project's. */
export function starterFolder(templatesRoot: string): string {
  return path.join(templatesRoot, "sample-action-rpg");
}

export function starterFilePath(templatesRoot: string, relativePath: string): string {
  const folder = starterFolder(templatesRoot);
  return ensureInside(folder, path.join(folder, relativePath));
}

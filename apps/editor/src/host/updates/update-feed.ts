import { z } from "zod";

/**
 * The address of the update feed, set by the environment variable VITE_UPDATE_FEED_URL when the editor is built. If
 * it is empty, this build has no update source.
 */
export const ENGINE_UPDATE_FEED_URL: string = import.meta.env?.VITE_UPDATE_FEED_URL ?? "";
export const UPDATE_MANIFEST_MAX_BYTES = 64 * 1024;

/** The feed's response: one announced release. */
export const UpdateManifestSchema = z.object({
  latestVersion: z.string().min(1).max(40),
  releaseDate: z.string().max(40).optional(),
  releaseNotes: z.string().max(4000).optional(),
  downloadUrl: z.string().max(2048).optional(),
});
export type UpdateManifest = z.infer<typeof UpdateManifestSchema>;

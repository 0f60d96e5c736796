import type { Asset } from "@halvane/shared/model/assets";

export const FOOTSTEP_VOLUME = 0.25;

/** The project's footstep sound: the first audio file with "footstep" in its id. */
export function findFootstep(assets: readonly Asset[]): string | undefined {
  return assets.find(({ id, type }) => type === "audio" && id.includes("footstep"))?.id;
}

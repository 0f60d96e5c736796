import type { Asset } from "@halvane/shared/model/assets";

export const FOOTSTEP_VOLUME = 0.25;

/** The sound of one step: the project's first whose id says so. */
export function findFootstep(assets: readonly Asset[]): string | undefined {
  return assets.find(({ id, type }) => type === "audio" && id.includes("footstep"))?.id;
}

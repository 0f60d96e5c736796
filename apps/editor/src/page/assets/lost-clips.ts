import { characterOfSheet } from "@halvane/shared/animation/animation-sets";
import { clipOwnerKey } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { counted } from "@halvane/shared/text/counted";
import { summarizeList } from "@halvane/shared/text/listed";

interface Look {
  spriteAssetId?: string | undefined;
  animationSetId?: string | undefined;
}

/**
 * Describes the clips that would be removed with a sheet and the characters that use them, such as "4 clips of
 * Tobble". Undefined if the sheet has no clips.
 */
export function lostClips(
  { animations, database, maps }: Pick<ProjectBundle, "animations" | "database" | "maps">,
  sheetId: string,
): string | undefined {
  const lost = animations.filter(({ assetId }) => assetId === sheetId);
  if (lost.length === 0) return undefined;
  const sets = new Set(lost.map(clipOwnerKey));
  const moves = ({ spriteAssetId = "", animationSetId }: Look) =>
    sets.has(animationSetId ?? characterOfSheet(spriteAssetId, animations) ?? spriteAssetId);
  const owners = [
    ...[...database.actors, ...database.enemies].filter(moves),
    ...maps.flatMap(({ events }) => events).filter((event) => [event, ...event.pages].some(moves)),
  ];
  const names = [...new Set(owners.map(({ name }) => name))];
  return `${counted(lost.length, "clip")}${names.length > 0 ? ` of ${summarizeList(names)}` : ""}`;
}

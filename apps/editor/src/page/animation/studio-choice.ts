import { type AnimationClip, clipOwnerKey } from "@halvane/shared/model/animations";
import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ENGINE_DIRECTIONS_8, type VisualDirection } from "@halvane/shared/model/directions";

const SHEET_ROLES: ReadonlySet<AssetRole | undefined> = new Set<AssetRole>([
  "sprite-sheet",
  "object",
  "effect",
  "weapon-overlay",
  "effect-overlay",
]);

export interface StudioChoice {
  /** The sheets to choose from. */
  sheets: Asset[];
  sheet: Asset | undefined;
  /** The clips of the sheet. */
  clips: AnimationClip[];
  clip: AnimationClip | undefined;
  /** The clips of the same animation set as `clip`. Characters can share a sheet and have their own sets. */
  clipsOfSet: AnimationClip[];
}

type Look = Pick<AnimationClip, "action" | "direction">;

export function directionsOf(clips: readonly AnimationClip[], action: string): VisualDirection[] {
  return ENGINE_DIRECTIONS_8.filter((direction) =>
    clips.some((clip) => clip.action === action && clip.direction === direction),
  );
}

/** The clip with this action and direction, or the closest match. */
export function nearestClip(clips: readonly AnimationClip[], wanted: Look): AnimationClip | undefined {
  const action = clips.some((clip) => clip.action === wanted.action) ? wanted.action : clips[0]?.action;
  if (action === undefined) return undefined;
  const directions = directionsOf(clips, action);
  const direction = directions.includes(wanted.direction) ? wanted.direction : directions[0];
  return clips.find((clip) => clip.action === action && clip.direction === direction);
}

const FIRST_LOOK: Look = { action: "idle", direction: "south" };

/**
 * Chooses what the studio shows for the requested clip and sheet. Either may have been deleted. The sheet has
 * priority, because the author may have selected it after the clip. Pictures whose path is in `inPainting` are listed
 * whatever role they have now, so that their painting can still be saved. Without a request, the studio shows the
 * picture that is being painted, for example a painting restored after a crash, or else the hero.
 */
export function studioChoice(
  { assets, animations }: Pick<ProjectBundle, "assets" | "animations">,
  clipId: string | undefined,
  sheetId: string | undefined,
  inPainting: readonly string[] = [],
  heroSheetId?: string,
): StudioChoice {
  const sheets = assets.filter(
    ({ type, metadata, path }) =>
      type === "image" && (SHEET_ROLES.has(metadata.role) || inPainting.includes(path)),
  );
  const wanted = animations.find(({ id }) => id === clipId);
  const sheetWith = (wantedId: string | undefined) => sheets.find(({ id }) => id === wantedId);
  const painted = sheets.find(({ path }) => inPainting.includes(path));
  const sheet =
    sheetWith(sheetId) ?? sheetWith(wanted?.assetId) ?? painted ?? sheetWith(heroSheetId) ?? sheets[0];
  const clips = animations.filter(({ assetId }) => assetId === sheet?.id);
  const clip = clips.find(({ id }) => id === clipId) ?? nearestClip(clips, wanted ?? FIRST_LOOK);
  const clipsOfSet = clips.filter((other) => clip && clipOwnerKey(other) === clipOwnerKey(clip));
  return { sheets, sheet, clips, clip, clipsOfSet };
}

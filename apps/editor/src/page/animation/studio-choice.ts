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
  /** What the studio offers. */
  sheets: Asset[];
  sheet: Asset | undefined;
  /** Those cut from the sheet. */
  clips: AnimationClip[];
  clip: AnimationClip | undefined;
  /** Those that belong to the same set as the clip: figures may share a sheet and move in their own ways. */
  clipsOfSet: AnimationClip[];
}

type Look = Pick<AnimationClip, "action" | "direction">;

export function directionsOf(clips: readonly AnimationClip[], action: string): VisualDirection[] {
  return ENGINE_DIRECTIONS_8.filter((direction) =>
    clips.some((clip) => clip.action === action && clip.direction === direction),
  );
}

/** The clip that shows the action and facing, or what comes nearest to it among the sheet's clips. */
export function nearestClip(clips: readonly AnimationClip[], wanted: Look): AnimationClip | undefined {
  const action = clips.some((clip) => clip.action === wanted.action) ? wanted.action : clips[0]?.action;
  if (action === undefined) return undefined;
  const directions = directionsOf(clips, action);
  const direction = directions.includes(wanted.direction) ? wanted.direction : directions[0];
  return clips.find((clip) => clip.action === action && clip.direction === direction);
}

const FIRST_LOOK: Look = { action: "idle", direction: "south" };

/**
 * What the studio shows for a clip and a sheet that it was asked for; either may be gone from the project. The sheet
 * comes first: the author may have selected another one since the clip was named. Pictures that
 * are `inPainting`, by path, are offered whatever they are used as now: else nobody could save what was painted. Who has
 * asked for none means his hero rather than somebody else.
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
  const sheet = sheetWith(sheetId) ?? sheetWith(wanted?.assetId) ?? sheetWith(heroSheetId) ?? sheets[0];
  const clips = animations.filter(({ assetId }) => assetId === sheet?.id);
  const clip = clips.find(({ id }) => id === clipId) ?? nearestClip(clips, wanted ?? FIRST_LOOK);
  const clipsOfSet = clips.filter((other) => clip && clipOwnerKey(other) === clipOwnerKey(clip));
  return { sheets, sheet, clips, clip, clipsOfSet };
}

import { clipInDirection } from "@halvane/shared/animation/clip-in-direction";
import { standingFrame } from "@halvane/shared/animation/standing-frame";
import { eventSprite } from "@halvane/shared/events/event-sprite";
import {
  createInitialEventState,
  type EventState,
  selectActiveEventPage,
} from "@halvane/shared/events/state";
import { type AnimationClip, clipOwnerKey, holdsLastFrame } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { VisualDirection } from "@halvane/shared/model/directions";
import { FACING_DIRECTIONS, type MapEvent } from "@halvane/shared/model/map-events";
import { memoize } from "@halvane/shared/model/memoize";

/** An event's picture on the map: one frame of a sprite sheet. */
export interface EventVisual {
  assetId: string;
  frame: number;
  clipId?: string;
  mirrored?: boolean;
  /** True if the event is absent when a game starts. */
  absent?: boolean;
  /** True if the event is drawn over all tiles: its priority is "Above characters". */
  above?: boolean;
}

interface SpriteSource {
  spriteAssetId?: string | undefined;
  animationSetId?: string | undefined;
  animationAction?: string | undefined;
}

type VisualBundle = Pick<ProjectBundle, "animations" | "assets">;

/**
 * Returns how an event looks when the player enters the map in a new game. If no page applies then, returns the look
 * of its first page.
 */
export function resolveEventVisual(
  event: MapEvent,
  bundle: ProjectBundle,
  state: EventState = createInitialEventState(bundle),
): EventVisual | undefined {
  const pageIndex = selectActiveEventPage(event.pages, state, event.id);
  const absent = pageIndex < 0;
  const page = event.pages[absent ? 0 : pageIndex];
  if (!page) return undefined;
  const source = {
    ...eventSprite(event, page, (assetId) => bundle.assets.some(({ id }) => id === assetId)),
    animationAction: page.animationAction ?? event.animationAction,
  };
  const visual = resolveSource(source, bundle, FACING_DIRECTIONS[event.facing] ?? "south");
  return (
    visual && { ...visual, ...(absent && { absent }), ...(page.priority === "above" && { above: true }) }
  );
}

export function resolveSource(
  source: SpriteSource,
  bundle: VisualBundle,
  direction: VisualDirection,
): EventVisual | undefined {
  const { spriteAssetId, animationSetId, animationAction = "idle" } = source;
  for (const owner of [animationSetId, spriteAssetId]) {
    const clip = owner && findDirectionalClip(bundle, owner, animationAction, direction);
    if (clip) return visualOfClip(clip);
  }
  const asset = spriteAssetId && bundle.assets.find((candidate) => candidate.id === spriteAssetId);
  return asset ? { assetId: asset.id, frame: 0 } : undefined;
}

/** The owner's clip of the action, otherwise its idle clip, otherwise the standing frame of its walk clip. */
export function findDirectionalClip(
  { animations }: Pick<ProjectBundle, "animations">,
  ownerKey: string,
  action: string,
  direction: VisualDirection,
): AnimationClip | undefined {
  const clips = clipIndex(animations);
  const find = (wanted: string) =>
    clipInDirection(direction, (facing) => clips.get(clipKey(ownerKey, wanted, facing)));
  const shown = find(action) ?? find("idle");
  const steps = shown ? undefined : find("walk");
  const standing = steps && standingFrame(steps.frames);
  return standing ? { ...steps, frames: [standing] } : shown;
}

/** The first clip of each owner, action and direction. Memoized: projects have thousands of clips. */
const clipIndex = memoize((animations: readonly AnimationClip[]) => {
  const index = new Map<string, AnimationClip>();
  for (const clip of animations) {
    const key = clipKey(clipOwnerKey(clip), clip.action, clip.direction);
    if (!index.has(key)) index.set(key, clip);
  }
  return index;
});

function clipKey(ownerKey: string, action: string, direction: string): string {
  return `${ownerKey} ${direction} ${action}`;
}

function visualOfClip(clip: AnimationClip): EventVisual {
  const shown = clip.frames.at(holdsLastFrame(clip) ? -1 : 0);
  const visual: EventVisual = { assetId: clip.assetId, frame: shown?.frame ?? 0, clipId: clip.id };
  return clip.mirrored ? { ...visual, mirrored: true } : visual;
}

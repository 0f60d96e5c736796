import { figureOf } from "@halvane/shared/animation/animation-sets";
import { type AnimationClip, clipOwnerKey } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import { setOptional } from "../form/field-values";

export function graphicChoices(assets: readonly Asset[]): Asset[] {
  return assets.filter(
    ({ type, metadata }) =>
      type === "image" && (metadata.role === "object" || metadata.role === "sprite-sheet"),
  );
}

export function shadowChoices(assets: readonly Asset[]): Asset[] {
  return assets.filter(({ metadata }) => metadata.role === "shadow");
}

/** What an event shows on a page that chooses no graphic: one that only a later page has is there from the start. */
export function nameOfNoGraphic(
  { spriteAssetId, pages }: MapEvent,
  page: EventPage,
  assets: readonly Asset[],
): string {
  const own = assets.find(({ id }) => id === spriteAssetId);
  if (own) return `The event's own: ${own.name}`;
  const other = pages.find((candidate) => candidate !== page && candidate.spriteAssetId);
  if (!other) return "None";
  return pages.indexOf(other) < pages.indexOf(page) ? "Unchanged" : `As on ${other.name}`;
}

/** What the page's graphic can be shown doing. */
export function actionChoices(page: EventPage, clips: readonly AnimationClip[]): string[] {
  return [...new Set(ownClips(page, clips).map(({ action }) => action))].sort();
}

function ownClips(page: EventPage, clips: readonly AnimationClip[]): AnimationClip[] {
  const animationSet = page.animationSetId ?? page.spriteAssetId;
  return clips.filter((clip) => clipOwnerKey(clip) === animationSet);
}

const CLOSED = "closed";
const OPENED = "opening";

/** Whether there is something to go back to: doors, chests and torches are always in one of their states. */
export function canBeIdle(actions: readonly string[]): boolean {
  return actions.length === 0 || actions.includes("idle") || actions.includes("walk");
}

/** The state in which a thing begins: closed, or as its sheet does. */
function firstAction(page: EventPage, clips: readonly AnimationClip[]): string {
  const actions = actionChoices(page, clips);
  if (canBeIdle(actions)) return "";
  if (actions.includes(CLOSED)) return CLOSED;
  const firstFrame = ({ frames }: AnimationClip) => frames[0]?.frame ?? Number.POSITIVE_INFINITY;
  const first = ownClips(page, clips).reduce((a, b) => (firstFrame(b) < firstFrame(a) ? b : a));
  return first.action;
}

/**
 * Gives the page another graphic, or none. The animation set follows it: figures are drawn from the set first,
 * so the one of the graphic before would go on showing. An action stays where the new graphic has it, too.
 */
export function setGraphic(page: EventPage, assetId: string, clips: readonly AnimationClip[]): void {
  setOptional(page, "spriteAssetId", assetId);
  setOptional(page, "animationSetId", assetId && (figureOf(assetId, clips) ?? assetId));
  const isKept = assetId && page.animationAction && actionChoices(page, clips).includes(page.animationAction);
  if (!isKept) setOptional(page, "animationAction", assetId && firstAction(page, clips));
}

/** The first page shows who the event is: with it, those change that looked the same. */
export function setGraphicOfPage(
  { pages }: MapEvent,
  pageIndex: number,
  assetId: string,
  clips: readonly AnimationClip[],
): void {
  const page = pages[pageIndex] ?? pages[0]!;
  const { spriteAssetId } = page;
  const isShared = page === pages[0] && spriteAssetId && assetId;
  const changed = isShared ? pages.filter((other) => other.spriteAssetId === spriteAssetId) : [page];
  for (const draft of changed) setGraphic(draft, assetId, clips);
}

/** An open door lets people through, and a closed one stops them. An open chest is as solid as before. */
export function setAction(page: EventPage, action: string, assets: readonly Asset[]): void {
  setOptional(page, "animationAction", action);
  const isDoor = assets.find(({ id }) => id === page.spriteAssetId)?.tags.includes("door");
  if (isDoor && (action === CLOSED || action === OPENED)) page.collision = action === CLOSED;
}

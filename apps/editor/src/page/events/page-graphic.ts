import { figureOfSheet } from "@halvane/shared/animation/animation-sets";
import { figureOf, isUnseen } from "@halvane/shared/events/event-figure";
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

/** Stands among the ids of pictures, and can be none of them. */
export const NO_GRAPHIC = "(none)";

/**
 * What a page that has chosen no graphic shows all the same: one that only a later page has is there from the start.
 */
export function nameOfUnchosenGraphic(
  event: MapEvent,
  page: EventPage,
  assets: readonly Asset[],
): string | undefined {
  const { spriteAssetId, pages } = event;
  if (isUnseen(event, pages[pages.indexOf(page) - 1])) return undefined;
  const own = assets.find(({ id }) => id === spriteAssetId);
  if (own) return `The event's own: ${own.name}`;
  const other = pages.find((candidate) => candidate !== page && candidate.spriteAssetId);
  if (!other) return undefined;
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
 * Gives the page another graphic, none, or with an empty id what it shows without a choice. The animation set follows:
 * figures are drawn from it first, so the one of the graphic before would go on showing. An action stays where the new
 * graphic has it, too.
 */
export function setGraphic(page: EventPage, choice: string, clips: readonly AnimationClip[]): void {
  const assetId = choice === NO_GRAPHIC ? "" : choice;
  setOptional(page, "showsNothing", choice === NO_GRAPHIC || undefined);
  setOptional(page, "spriteAssetId", assetId);
  setOptional(page, "animationSetId", assetId && (figureOfSheet(assetId, clips) ?? assetId));
  const isKept = assetId && page.animationAction && actionChoices(page, clips).includes(page.animationAction);
  if (!isKept) setOptional(page, "animationAction", assetId && firstAction(page, clips));
}

/**
 * The first page shows who the event is: with it, those change that looked the same. Pages that are seen from now on
 * become solid, and those that no longer are let people through.
 */
export function setGraphicOfPage(
  event: MapEvent,
  pageIndex: number,
  choice: string,
  clips: readonly AnimationClip[],
): void {
  const { pages } = event;
  const page = pages[pageIndex] ?? pages[0]!;
  const { spriteAssetId } = page;
  const isShared = page === pages[0] && spriteAssetId && choice && choice !== NO_GRAPHIC;
  const changed = isShared ? pages.filter((other) => other.spriteAssetId === spriteAssetId) : [page];
  const isSeen = (one: EventPage) => figureOf(event, one, () => true).spriteAssetId !== undefined;
  const wereSeen = pages.map(isSeen);
  for (const draft of changed) setGraphic(draft, choice, clips);
  for (const [index, draft] of pages.entries()) {
    const isSeenNow = isSeen(draft);
    if (isSeenNow !== wereSeen[index] && !draft.isCollisionChosen) draft.collision = isSeenNow;
  }
}

/** From now on it doesn't follow the graphic. */
export function chooseCollision(page: EventPage, isSolid: boolean): void {
  page.collision = isSolid;
  page.isCollisionChosen = true;
}

/** An open door lets people through, and a closed one stops them. An open chest is as solid as before. */
export function setAction(page: EventPage, action: string, assets: readonly Asset[]): void {
  setOptional(page, "animationAction", action);
  const isDoor = assets.find(({ id }) => id === page.spriteAssetId)?.tags.includes("door");
  if (isDoor && (action === CLOSED || action === OPENED)) page.collision = action === CLOSED;
}

import { characterOfSheet } from "@halvane/shared/animation/animation-sets";
import { eventSprite, hasNoGraphic } from "@halvane/shared/events/event-sprite";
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

/** The option for no graphic. No picture can have this id. */
export const NO_GRAPHIC = "(none)";

/**
 * The text of the option for no graphic of its own, such as "As on Page 2". The page then inherits a graphic, even from
 * a later page, so that the event is visible from the start. Undefined if there is none to inherit.
 */
export function nameOfUnchosenGraphic(
  event: MapEvent,
  page: EventPage,
  assets: readonly Asset[],
): string | undefined {
  const { spriteAssetId, pages } = event;
  if (hasNoGraphic(event, pages[pages.indexOf(page) - 1])) return "Unchanged";
  const own = assets.find(({ id }) => id === spriteAssetId);
  if (own) return `The event's own: ${own.name}`;
  const other = pages.find((candidate) => candidate !== page && candidate.spriteAssetId);
  if (!other) return undefined;
  return pages.indexOf(other) < pages.indexOf(page) ? "Unchanged" : `As on ${other.name}`;
}

/** The actions that the page's graphic has animations for. */
export function actionChoices(page: EventPage, clips: readonly AnimationClip[]): string[] {
  return [...new Set(ownClips(page, clips).map(({ action }) => action))].sort();
}

function ownClips(page: EventPage, clips: readonly AnimationClip[]): AnimationClip[] {
  const animationSet = page.animationSetId ?? page.spriteAssetId;
  return clips.filter((clip) => clipOwnerKey(clip) === animationSet);
}

const CLOSED = "closed";
const OPENED = "opening";

/**
 * Whether the graphic has an idle state. Doors, chests and torches don't: they are always in a state such as "closed"
 * or "lit".
 */
export function canBeIdle(actions: readonly string[]): boolean {
  return actions.length === 0 || actions.includes("idle") || actions.includes("walk");
}

/** The initial state of an object: closed, or else the state that comes first on its sheet. */
function firstAction(page: EventPage, clips: readonly AnimationClip[]): string {
  const actions = actionChoices(page, clips);
  if (canBeIdle(actions)) return "";
  if (actions.includes(CLOSED)) return CLOSED;
  const firstFrame = ({ frames }: AnimationClip) => frames[0]?.frame ?? Number.POSITIVE_INFINITY;
  const first = ownClips(page, clips).reduce((a, b) => (firstFrame(b) < firstFrame(a) ? b : a));
  return first.action;
}

/**
 * Sets the page's graphic: an asset id, `NO_GRAPHIC`, or "" for the inherited one. The animation set changes too,
 * because it takes precedence and would keep showing the previous graphic. The action stays if the new graphic has
 * it.
 */
export function setGraphic(page: EventPage, choice: string, clips: readonly AnimationClip[]): void {
  const assetId = choice === NO_GRAPHIC ? "" : choice;
  setOptional(page, "showsNothing", choice === NO_GRAPHIC || undefined);
  setOptional(page, "spriteAssetId", assetId);
  setOptional(page, "animationSetId", assetId && (characterOfSheet(assetId, clips) ?? assetId));
  const isKept = assetId && page.animationAction && actionChoices(page, clips).includes(page.animationAction);
  if (!isKept) setOptional(page, "animationAction", assetId && firstAction(page, clips));
}

/**
 * Sets the graphic of a page. A new graphic on the first page also replaces the same old graphic on all other pages,
 * so that the character stays the same. Pages that become visible also become solid, and invisible ones become
 * passable, unless the author has set their collision.
 */
export function setGraphicOfPage(
  event: MapEvent,
  pageIndex: number,
  choice: string,
  clips: readonly AnimationClip[],
): void {
  const { pages, spriteAssetId: own } = event;
  const page = pages[pageIndex] ?? pages[0]!;
  const { spriteAssetId = own } = page;
  const replaced = page.showsNothing ? undefined : spriteAssetId;
  const isSeen = (one: EventPage) => eventSprite(event, one, () => true).spriteAssetId !== undefined;
  const wereSeen = pages.map(isSeen);
  setGraphic(page, choice, clips);
  if (page === pages[0] && choice && choice !== NO_GRAPHIC) {
    // After "None" on the first page, pages without a choice would show the event's own graphic again. Pages that
    // showed nothing also get the new graphic as their own, so that the author can choose its action there.
    const isOwnReplaced = own && spriteAssetId === own;
    for (const [index, other] of pages.entries()) {
      const isSame = other.spriteAssetId
        ? other.spriteAssetId === replaced
        : (isOwnReplaced || !wereSeen[index]) && !hasNoGraphic(event, other);
      if (isSame) setGraphic(other, choice, clips);
    }
  }
  for (const [index, draft] of pages.entries()) {
    const isSeenNow = isSeen(draft);
    if (isSeenNow !== wereSeen[index] && !draft.isCollisionChosen) draft.collision = isSeenNow;
  }
}

/** Sets the collision by hand. From then on, the collision no longer follows the graphic. */
export function chooseCollision(page: EventPage, isSolid: boolean): void {
  page.collision = isSolid;
  page.isCollisionChosen = true;
}

/** Sets the page's action. Open doors become passable and closed ones solid; other objects keep their collision. */
export function setAction(page: EventPage, action: string, assets: readonly Asset[]): void {
  setOptional(page, "animationAction", action);
  const isDoor = assets.find(({ id }) => id === page.spriteAssetId)?.tags.includes("door");
  if (isDoor && (action === CLOSED || action === OPENED)) page.collision = action === CLOSED;
}

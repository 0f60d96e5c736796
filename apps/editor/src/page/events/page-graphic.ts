import { figureOf } from "@halvane/shared/animation/animation-sets";
import { type AnimationClip, clipOwnerKey } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { EventPage } from "@halvane/shared/model/map-events";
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

/** What the page's graphic can be shown doing. */
export function actionChoices(
  page: Pick<EventPage, "animationSetId" | "spriteAssetId">,
  clips: readonly AnimationClip[],
): string[] {
  const animationSet = page.animationSetId ?? page.spriteAssetId;
  const own = clips.filter((clip) => clipOwnerKey(clip) === animationSet);
  return [...new Set(own.map((clip) => clip.action))].sort();
}

/** Of doors, chests and levers, which are never idle. */
const CLOSED = "closed";
const OPENED = "opening";

/** Those that begin closed have no "idle" to go back to. */
export function beginsClosed(actions: readonly string[]): boolean {
  return actions.includes(CLOSED) && !actions.includes("idle");
}

/** People stand still on their next page. A thing stays what it is, and what was closed is open. */
export function actionOfNextPage(shown: EventPage, clips: readonly AnimationClip[]): string | undefined {
  const actions = actionChoices(shown, clips);
  if (actions.length === 0 || actions.includes("idle") || actions.includes("walk")) return undefined;
  return shown.animationAction === CLOSED && actions.includes(OPENED) ? OPENED : shown.animationAction;
}

/**
 * Gives the page another graphic, or none. The animation set follows it: figures are drawn from the set first,
 * so the one of the graphic before would go on showing.
 */
export function setGraphic(page: EventPage, assetId: string, clips: readonly AnimationClip[]): void {
  setOptional(page, "spriteAssetId", assetId);
  setOptional(page, "animationSetId", assetId && (figureOf(assetId, clips) ?? assetId));
  const actions = assetId ? actionChoices(page, clips) : [];
  if (actions.includes(page.animationAction ?? "")) return;
  setOptional(page, "animationAction", beginsClosed(actions) ? CLOSED : "");
}

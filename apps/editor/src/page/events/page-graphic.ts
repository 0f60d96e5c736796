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
export function actionChoices(page: EventPage, clips: readonly AnimationClip[]): string[] {
  const animationSet = page.animationSetId ?? page.spriteAssetId;
  const own = clips.filter((clip) => clipOwnerKey(clip) === animationSet);
  return [...new Set(own.map((clip) => clip.action))].sort();
}

/**
 * Gives the page another graphic, or none. The animation set follows it: figures are drawn from the set first,
 * so the one of the graphic before would go on showing.
 */
export function setGraphic(page: EventPage, assetId: string, clips: readonly AnimationClip[]): void {
  setOptional(page, "spriteAssetId", assetId);
  if (!assetId) delete page.animationAction;
  setOptional(page, "animationSetId", assetId && (figureOf(assetId, clips) ?? assetId));
}

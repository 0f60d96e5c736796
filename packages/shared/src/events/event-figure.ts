import type { EventPage, MapEvent } from "../model/map-events";

interface EventFigure {
  spriteAssetId: string | undefined;
  animationSetId: string | undefined;
}

/**
 * Who stands there when the map is entered: the page's figure, else the event's. Where neither has one, that of the
 * first other page whose picture exists stays.
 */
export function figureOf(
  event: MapEvent,
  page: EventPage | undefined,
  exists: (assetId: string) => boolean,
): EventFigure {
  const own = page?.spriteAssetId ?? event.spriteAssetId;
  const other = own
    ? undefined
    : event.pages.find(({ spriteAssetId }) => spriteAssetId && exists(spriteAssetId));
  return {
    spriteAssetId: own ?? other?.spriteAssetId,
    animationSetId: page?.animationSetId ?? event.animationSetId ?? other?.animationSetId,
  };
}

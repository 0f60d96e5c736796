import type { EventPage, MapEvent } from "../model/map-events";

interface EventSprite {
  spriteAssetId: string | undefined;
  animationSetId: string | undefined;
}

/**
 * Returns the sprite that an event shows when the player enters the map: the page's picture, or else the event's, or
 * else the first existing picture of its other pages. If the graphic is "None", both ids are undefined.
 */
export function eventSprite(
  event: MapEvent,
  page: EventPage | undefined,
  exists: (assetId: string) => boolean,
): EventSprite {
  if (hasNoGraphic(event, page)) return { spriteAssetId: undefined, animationSetId: undefined };
  const own = page?.spriteAssetId ?? event.spriteAssetId;
  const other = own
    ? undefined
    : event.pages.find(({ spriteAssetId }) => spriteAssetId && exists(spriteAssetId));
  return {
    spriteAssetId: own ?? other?.spriteAssetId,
    animationSetId: page?.animationSetId ?? event.animationSetId ?? other?.animationSetId,
  };
}

/** Whether the graphic is "None". This setting also applies to later pages, until one of them has a picture. */
export function hasNoGraphic({ pages }: Pick<MapEvent, "pages">, page: EventPage | undefined): boolean {
  const upToPage = page ? pages.slice(0, pages.indexOf(page) + 1) : [];
  return upToPage.findLast((one) => one.showsNothing || one.spriteAssetId)?.showsNothing === true;
}

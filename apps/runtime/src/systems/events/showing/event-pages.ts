import { eventSprite, hasNoGraphic } from "@halvane/shared/events/event-sprite";
import type { EventPage, EventTrigger } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { entryBody, type GameWorld, type RuntimeEventVisual } from "../../../core/game-world";
import { authoredAction, changeSheet, isSprite, showNothing } from "./event-appearance";

/** Shows an event with its new page. */
export function applyPage(
  scene: Phaser.Scene,
  map: GameMap,
  world: GameWorld,
  visual: RuntimeEventVisual,
  pageBefore: EventPage | undefined,
): void {
  const { event, object, direction } = visual;
  const page = event.pages[visual.pageIndex];
  object.setVisible(page !== undefined);
  const body = entryBody(object);
  if (body) body.enable = page?.collision === true;
  if (!page || !isSprite(object)) return;
  if (hasNoGraphic(event, page)) {
    showNothing(map, visual);
    return;
  }
  const figure = eventSprite(event, page, (id) => scene.textures.exists(id));
  const assetId = figure.spriteAssetId;
  const isUnchanged = visual.assetId !== undefined && !page.spriteAssetId && !event.spriteAssetId;
  if (isUnchanged || !assetId || !scene.textures.exists(assetId)) return;
  const setKey = figure.animationSetId ?? assetId;
  changeSheet(world, visual, assetId, setKey);
  visual.isDisguised = false;
  const action = authoredAction(event, page);
  const shown = world.animations?.stand(object, setKey, action, direction);
  // Reset the pose only if the new page changes the action, so that an opened chest stays open.
  const isPosed = !pageBefore || authoredAction(event, pageBefore) !== action;
  if (!shown && isPosed) world.animations?.showSheet(object, assetId);
}

export const TOUCHED: readonly EventTrigger[] = ["player-touch", "event-touch"];

/** Whether the event's current page starts on touch. */
export function startsByTouch({ event, pageIndex }: RuntimeEventVisual): boolean {
  const page = event.pages[pageIndex];
  return page !== undefined && TOUCHED.includes(page.trigger);
}

/** Whether something happens when the player touches the event or interacts with it. */
export function reactsToPlayer(visual: RuntimeEventVisual): boolean {
  const page = visual.event.pages[visual.pageIndex];
  if (!page || page.commands.length === 0) return false;
  return page.trigger === "interaction" || startsByTouch(visual);
}

import { figureOf, isUnseen } from "@halvane/shared/events/event-figure";
import type { EventPage, EventTrigger } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { entryBody, type GameWorld, type RuntimeEventVisual } from "../../../core/game-world";
import { authoredAction, changeSheet, isSprite, showNothing } from "./event-appearance";

/** Shows an event as its new page wants it. */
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
  if (isUnseen(event, page)) {
    showNothing(map, visual);
    return;
  }
  const figure = figureOf(event, page, (id) => scene.textures.exists(id));
  const assetId = figure.spriteAssetId;
  const isUnchanged = visual.assetId !== undefined && !page.spriteAssetId && !event.spriteAssetId;
  if (isUnchanged || !assetId || !scene.textures.exists(assetId)) return;
  const setKey = figure.animationSetId ?? assetId;
  changeSheet(world, visual, assetId, setKey);
  visual.isDisguised = false;
  const action = authoredAction(event, page);
  const shown = world.animations?.stand(object, setKey, action, direction);
  // The pose of another page ends with it; what the player has opened on one that asks for nothing stays open.
  const isPosed = !pageBefore || authoredAction(event, pageBefore) !== action;
  if (!shown && isPosed) world.animations?.showSheet(object, assetId);
}

export const TOUCHED: readonly EventTrigger[] = ["player-touch", "event-touch"];

/** As its page is now. */
export function startsByTouch({ event, pageIndex }: RuntimeEventVisual): boolean {
  const page = event.pages[pageIndex];
  return page !== undefined && TOUCHED.includes(page.trigger);
}

/** Something happens when the player touches it or speaks to it. */
export function answersPlayer(visual: RuntimeEventVisual): boolean {
  const page = visual.event.pages[visual.pageIndex];
  if (!page || page.commands.length === 0) return false;
  return page.trigger === "interaction" || startsByTouch(visual);
}

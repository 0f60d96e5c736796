import { someCommand } from "@halvane/shared/events/visit-commands";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { syncBodyPosition } from "../../../core/body-position";
import type { EntitySprite, EventObject, GameWorld, RuntimeEventVisual } from "../../../core/game-world";
import { DEPTH, SHADOW_OPACITY, setFigureDepth, updateYDepth } from "../../../visual/figures/depths";
import type { Box } from "../../movement/action-motion";

export function authoredAction(
  event: Pick<MapEvent, "animationAction">,
  page: Pick<EventPage, "animationAction"> | undefined,
): string {
  return page?.animationAction ?? event.animationAction ?? "idle";
}

/** The starter's things, as against its people, are told by their ids. */
export function showsObject(assetId: string): boolean {
  return assetId.startsWith("asset-object-");
}

/** People and creatures, as against stones and gates, whatever pictures an author gives them. */
export function canWalk(
  { animations }: Pick<GameWorld, "animations">,
  { assetId, setKey, direction }: RuntimeEventVisual,
): boolean {
  if (!animations || !assetId) return false;
  const sets = [setKey, animations.setOfSheet(assetId)];
  return sets.some((key) => key !== undefined && animations.clip(key, "walk", direction) !== undefined);
}

/** A picture alone may be anything. */
export function isSomebody(world: Pick<GameWorld, "animations">, visual: RuntimeEventVisual): boolean {
  return canWalk(world, visual) || hasName(visual.event.pages);
}

/** Whether somebody speaks there, with his name or his face. */
export function hasName(pages: readonly EventPage[]): boolean {
  return someCommand(
    commandsOf(pages),
    (command) => "speaker" in command && Boolean(command.speaker || command.portraitAssetId),
  );
}

export const commandsOf = (pages: readonly EventPage[]) => pages.flatMap(({ commands }) => commands);

/** Who stands still does not walk on the spot. */
export function restingAction(action: string): string {
  return action === "walk" || action === "run" ? "idle" : action;
}

/** An event without a loaded picture is an invisible rectangle. */
export function isSprite(object: EventObject): object is EntitySprite {
  return "anims" in object;
}

/** A battle hides the event that started it on its map, and in an arena every event. */
export function ownedByBattle({ battleMode, battleSourceEventId }: GameWorld, eventId: string): boolean {
  if (battleMode === "separate-arena") return true;
  return battleMode === "on-map" && battleSourceEventId === eventId;
}

const NO_CAMERA = ~0;
const SHARE_OF_CELL = 0.75;

/** What an event takes up that shows nothing: most of its cell, whose lower edge its feet are on. */
export function bodyWithoutPicture({ tileWidth, tileHeight }: GameMap) {
  const height = tileHeight * SHARE_OF_CELL;
  return { width: tileWidth * SHARE_OF_CELL, height, feet: (tileHeight + height) / 2 };
}

/** It is there all the same: it can be touched and spoken to, and is as solid as its page says. */
export function showNothing(map: GameMap, visual: RuntimeEventVisual): void {
  const { object } = visual;
  if (!isSprite(object)) return;
  const { width, height, feet } = bodyWithoutPicture(map);
  visual.bodyOfPicture ??= bodyOf(object);
  setBody(object, {
    x: -width / 2 / object.scaleX,
    y: -feet / object.scaleY,
    width: width / object.scaleX,
    height: height / object.scaleY,
  });
  object.stop();
  object.anims.currentAnim = null;
  object.cameraFilter = NO_CAMERA;
  visual.isDisguised = false;
  delete visual.assetId;
  delete visual.setKey;
}

/** In pixels of the picture, from the feet. */
function bodyOf({ body, displayOriginX, displayOriginY }: EntitySprite): Box {
  const { offset, sourceWidth: width, sourceHeight: height } = body as Phaser.Physics.Arcade.Body;
  return { x: offset.x - displayOriginX, y: offset.y - displayOriginY, width, height };
}

function setBody(object: EntitySprite, { x, y, width, height }: Readonly<Box>): void {
  const body = object.body as Phaser.Physics.Arcade.Body;
  body.setSize(width, height, false).setOffset(x + object.displayOriginX, y + object.displayOriginY);
  syncBodyPosition(object);
}

/** The picture and the set that the event plays its clips from. */
export function changeSheet(
  world: GameWorld,
  visual: RuntimeEventVisual,
  assetId: string,
  setKey: string,
): void {
  const { object } = visual;
  if (!isSprite(object)) return;
  if (visual.bodyOfPicture) setBody(object, visual.bodyOfPicture);
  delete visual.bodyOfPicture;
  if (visual.assetId !== assetId) world.animations?.showSheet(object, assetId);
  object.cameraFilter = 0;
  visual.assetId = assetId;
  visual.setKey = setKey;
}

/** Once a figure has moved: its order follows it, and its shadow, which is as strong as the figure is seen. */
export function settle(
  object: EntitySprite,
  shadow: Phaser.GameObjects.Image | undefined,
  priority: EventPage["priority"] = "same",
  shadowOpacity = SHADOW_OPACITY * object.alphaTopLeft,
): void {
  if (priority === "same") updateYDepth(object, shadow);
  else setFigureDepth(object, shadow, priority === "above" ? DEPTH.eventAbove : DEPTH.eventBelow, 1);
  shadow?.setVisible(object.visible).setAlpha(shadowOpacity);
}

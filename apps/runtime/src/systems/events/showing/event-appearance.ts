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

/** Whether the picture is one of the starter art's objects, which are recognized by their ids. */
export function showsObject(assetId: string): boolean {
  return assetId.startsWith("asset-object-");
}

/** Whether the event is a character or creature rather than an object such as a gate: it has a walk animation. */
export function canWalk(
  { animations }: Pick<GameWorld, "animations">,
  { assetId, setKey, direction }: RuntimeEventVisual,
): boolean {
  if (!animations || !assetId) return false;
  const sets = [setKey, animations.setOfSheet(assetId)];
  return sets.some((key) => key !== undefined && animations.clip(key, "walk", direction) !== undefined);
}

/**
 * Whether the event is a character. The picture alone can't tell, so a name or portrait in its messages also counts.
 */
export function isSomebody(world: Pick<GameWorld, "animations">, visual: RuntimeEventVisual): boolean {
  return canWalk(world, visual) || hasName(visual.event.pages);
}

/** Whether one of the messages has a speaker's name or portrait. */
export function hasName(pages: readonly EventPage[]): boolean {
  return someCommand(
    commandsOf(pages),
    (command) => "speaker" in command && Boolean(command.speaker || command.portraitAssetId),
  );
}

export const commandsOf = (pages: readonly EventPage[]) => pages.flatMap(({ commands }) => commands);

/** A standing character doesn't play its walk animation. */
export function restingAction(action: string): string {
  return action === "walk" || action === "run" ? "idle" : action;
}

/** An event without a loaded picture is an invisible rectangle. */
export function isSprite(object: EventObject): object is EntitySprite {
  return "anims" in object;
}

/** Whether the battle hides the event: on the map, only the event that started it; in an arena, every event. */
export function ownedByBattle({ battleMode, battleSourceEventId }: GameWorld, eventId: string): boolean {
  if (battleMode === "separate-arena") return true;
  return battleMode === "on-map" && battleSourceEventId === eventId;
}

const NO_CAMERA = ~0;
const SHARE_OF_CELL = 0.75;

/**
 * The body of an event without a picture: most of its cell. `feet` is the distance from the body's top to the cell's
 * lower edge.
 */
export function bodyWithoutPicture({ tileWidth, tileHeight }: GameMap) {
  const height = tileHeight * SHARE_OF_CELL;
  return { width: tileWidth * SHARE_OF_CELL, height, feet: (tileHeight + height) / 2 };
}

/**
 * Hides the event's picture. The event can still be touched and spoken to, and its page decides whether it is solid.
 */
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

/** Returns the body's position and size in pixels of the picture, relative to the feet. */
function bodyOf({ body, displayOriginX, displayOriginY }: EntitySprite): Box {
  const { offset, sourceWidth: width, sourceHeight: height } = body as Phaser.Physics.Arcade.Body;
  return { x: offset.x - displayOriginX, y: offset.y - displayOriginY, width, height };
}

function setBody(object: EntitySprite, { x, y, width, height }: Readonly<Box>): void {
  const body = object.body as Phaser.Physics.Arcade.Body;
  body.setSize(width, height, false).setOffset(x + object.displayOriginX, y + object.displayOriginY);
  syncBodyPosition(object);
}

/** Changes the event's picture and the set that its animations come from. */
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

/** Updates a character's drawing order and shadow after it has moved. The shadow fades with the character. */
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

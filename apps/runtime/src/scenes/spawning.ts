import { eventSprite, hasNoGraphic } from "@halvane/shared/events/event-sprite";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { isEnemyDefeated } from "@halvane/shared/rules/defeated-enemies";
import { syncBodyPosition } from "../core/body-position";
import { feetOf } from "../core/cell-under";
import { facingToDirection } from "../core/directions";
import {
  type EntitySprite,
  type EventObject,
  NO_PLAYER_ACTION,
  type PartyFollower,
  type RuntimeEventVisual,
} from "../core/game-world";
import {
  authoredAction,
  bodyWithoutPicture,
  showNothing,
  showsObject,
} from "../systems/events/showing/event-appearance";
import { footprintOf } from "../systems/movement/action-motion";
import { isWallCell } from "../systems/movement/walls";
import { ENGINE_DEFAULT_ACTOR_KEY, resolveSpriteTexture } from "../visual/figures/default-sprites";
import { DEPTH, updateYDepth } from "../visual/figures/depths";
import { createEntitySprite, createShadow } from "../visual/figures/entity-sprite";
import { removeFigure } from "../visual/figures/remove-figure";
import { activePartyActorIds, currentActor, nameOf, setKeyOf, spriteOf } from "./actors";
import { followMover, followPlayer } from "./camera";
import { isDoor } from "./figures/doors";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";
import { lightOf } from "./sky";

/** Up to this size in cells, the player's body is shrunk to one cell. */
const FITTED_CELLS = 1.5;
const FOLLOWER = { firstDecisionMs: 100, decisionStepMs: 50 } as const;

/**
 * Creates the controlled character at the state's player position. If the picture is missing, the built-in traveler
 * is shown.
 */
export function createPlayer(scene: GameScene, map: GameMap): void {
  const { world, bundle } = scene;
  const actor = currentActor(scene);
  const sprite = spriteOf(scene, actor);
  const texture = resolveSpriteTexture(scene, sprite, ENGINE_DEFAULT_ACTOR_KEY);
  if (sprite && texture !== sprite && !scene.records.assets.has(sprite)) {
    scene.ui.showToast(`Actor "${nameOf(scene, actor)}" is missing sprite "${sprite}".`, "error");
  }
  const { x, y } = feetOf(map, scene.state.playerPosition);
  const player = createEntitySprite(scene, bundle, texture, x, y, actor.spriteScale);
  player.setCollideWorldBounds(true);
  fitIntoCells(player, map);
  if (scene.world.battleMode !== "separate-arena") keepInSight(player, map);
  world.player = player;
  world.playerShadow = createShadow(scene, bundle, actor.shadowAssetId, player);
  world.animations?.play(player, setKeyOf(scene, actor) ?? texture, "idle", world.playerDirection);
  updateYDepth(player, world.playerShadow);
}

/**
 * Shrinks the player's body to the cell size: on small tiles, most characters are a pixel too wide for a doorway.
 * Much larger ones keep their size.
 */
function fitIntoCells(player: EntitySprite, { tileWidth, tileHeight }: GameMap): void {
  const { body, scaleX, scaleY } = player;
  if (!body || !("sourceWidth" in body)) return;
  const { sourceWidth, sourceHeight, offset } = body;
  const cell = { width: tileWidth / scaleX, height: tileHeight / scaleY };
  if (sourceWidth > cell.width * FITTED_CELLS || sourceHeight > cell.height * FITTED_CELLS) return;
  const width = Math.min(sourceWidth, cell.width);
  const height = Math.min(sourceHeight, cell.height);
  // Keeps the feet in place.
  const { x, y } = offset;
  body.setSize(width, height, false).setOffset(x + (sourceWidth - width) / 2, y + sourceHeight - height);
  syncBodyPosition(player);
}

/**
 * Keeps the player visible at the map's upper edge: any higher, only the legs would show. The player can still use
 * exits in the first row.
 */
function keepInSight(player: EntitySprite, map: GameMap): void {
  const { body, scene } = player;
  const { tileWidth, tileHeight } = map;
  const height = body && "sourceWidth" in body ? player.y - footprintOf(player, body).y : 0;
  const top = Math.max(0, tileHeight - height);
  scene.physics.world.setBounds(0, top, map.width * tileWidth, map.height * tileHeight - top);
}

/** Moves the player, the followers and the camera to a place at once. */
export function putPlayer(scene: GameScene, place: Readonly<Point>): void {
  const { state, world } = scene;
  if (!world.player) return;
  const { x, y } = feetOf(currentMap(scene), place);
  state.playerPosition = { ...place };
  world.player.setPosition(x, y);
  syncBodyPosition(world.player);
  createFollowers(scene);
  followPlayer(scene);
}

/** Recreates the player's sprite in place, after a change of the controlled character or its picture. */
export function rebuildPlayer(scene: GameScene): void {
  const { world } = scene;
  const { player, playerShadow } = world;
  if (!player) return;
  const { x, y, alpha, visible } = player;
  removeFigure(world, player, playerShadow);
  // The new character doesn't continue the previous one's guard or attack.
  Object.assign(world, NO_PLAYER_ACTION, { actionLockedUntil: 0 });
  scene.actionQueue.clear();
  createPlayer(scene, currentMap(scene));
  world.player?.setPosition(x, y).setAlpha(alpha).setVisible(visible);
  if (!scene.cameraDetached && world.player) followMover(scene, world.player);
}

export function createMapEvents(scene: GameScene, map: GameMap): void {
  for (const event of map.events) {
    if (isEnemyDefeated(scene.state, map.id, event.id)) continue;
    const pageIndex = scene.eventSystem.activePageIndex(event);
    const visual = createEventVisual(scene, map, event, pageIndex);
    const light = lightOf(event, map, scene.world.eventVisuals.length + 1);
    if (light) visual.light = light;
    scene.world.eventVisuals.push(visual);
  }
}

function createEventVisual(
  scene: GameScene,
  map: GameMap,
  event: MapEvent,
  pageIndex: number,
): RuntimeEventVisual {
  const page = event.pages[pageIndex];
  const isHidden = hasNoGraphic(event, page);
  // An invisible page still gets a picture, because other pages may show it.
  const figure = eventSprite(event, isHidden ? undefined : page, (assetId) => scene.textures.exists(assetId));
  const spriteId = figure.spriteAssetId;
  const direction = facingToDirection(event.facing);
  const feet = feetOf(map, event);
  if (!spriteId || !scene.textures.exists(spriteId)) {
    const object = createInvisibleBody(scene, map, feet, page);
    return { event, pageIndex, object, direction };
  }
  const setKey = figure.animationSetId ?? spriteId;
  const object = createEntitySprite(scene, scene.bundle, spriteId, feet.x, feet.y, event.spriteScale, true);
  keepInWall(object, map, event);
  const { animations } = scene.world;
  const clip = animations?.stand(object, setKey, authoredAction(event, page), direction);
  animations?.skipToLastFrame(object, clip);
  object.setVisible(page !== undefined);
  object.body!.enable = page?.collision === true;
  const visual: RuntimeEventVisual = { event, pageIndex, object, direction, assetId: spriteId, setKey };
  if (isHidden) showNothing(map, visual);
  completeEvent(scene, visual);
  return visual;
}

/**
 * Shrinks the body of an event in a row of wall cells, such as a gate. If the body stuck out of the wall, it would
 * stop a player who walks along the wall. A gate's own cell can be open, so the cells beside it count too.
 */
function keepInWall(object: EntitySprite, map: GameMap, { x, y }: Readonly<Point>): void {
  const { body, displayOriginX, displayOriginY } = object;
  if (!body || !("sourceHeight" in body)) return;
  const isWall = (dx: number, dy: number) => isWallCell(map, x + dx, y + dy);
  const isInRow = [-1, 1].some((side) => endsInWall(map, { x: x + side, y }, side));
  const depth = displayOriginY - body.offset.y;
  if ((isWall(0, 0) || isInRow) && depth > 0 && depth < body.sourceHeight) {
    body.setSize(body.sourceWidth, depth, false);
  }
  const breadth = map.tileWidth / object.scaleX;
  if (isWall(0, -1) && isWall(0, 1) && breadth < body.sourceWidth) {
    body.setSize(breadth, body.sourceHeight, false).setOffset(displayOriginX - breadth / 2, body.offset.y);
  }
  syncBodyPosition(object);
}

/** Whether a row of solid events ends in a wall. A wide gate can consist of several events. */
function endsInWall(map: GameMap, { x, y }: Readonly<Point>, side: number): boolean {
  if (isWallCell(map, x, y)) return true;
  const isFilled = map.events.some(
    (event) => event.x === x && event.y === y && event.pages.some(({ collision }) => collision),
  );
  return isFilled && endsInWall(map, { x: x + side, y }, side);
}

/** Adds the shadow of the event's current picture, and marks doors, which fade. */
export function completeEvent(scene: GameScene, visual: RuntimeEventVisual): void {
  const { bundle } = scene;
  const { event, pageIndex, object, assetId } = visual;
  visual.shadow?.destroy();
  delete visual.shadow;
  if (assetId && castsShadow(scene, event, assetId)) {
    const shadowId = event.pages[pageIndex]?.shadowAssetId ?? event.shadowAssetId;
    const shadow = createShadow(scene, bundle, shadowId, object);
    if (shadow) visual.shadow = shadow;
  }
  if (assetId && isDoor(bundle, event, assetId)) {
    visual.seenThrough ??= 0;
  } else if (visual.seenThrough !== undefined) {
    delete visual.seenThrough;
    // Resets the four corners, which may still have a door's opacity.
    object.setAlpha(object.alpha);
  }
}

/**
 * Whether an event has a shadow. Objects have none, unless they start a battle. Imported objects also have one if the
 * author has chosen it.
 */
function castsShadow({ records }: GameScene, event: MapEvent, spriteId: string): boolean {
  if (!showsObject(spriteId)) {
    if (records.assets.get(spriteId)?.metadata.role !== "object") return true;
    if (event.shadowAssetId || event.pages.some(({ shadowAssetId }) => shadowAssetId)) return true;
  }
  return event.pages.some(({ commands }) => commands.some(({ type }) => type === "startBattle"));
}

function createInvisibleBody(
  scene: GameScene,
  map: GameMap,
  { x, y }: Readonly<Point>,
  page: EventPage | undefined,
): EventObject {
  const { width, height, feet } = bodyWithoutPicture(map);
  const object = scene.add.rectangle(x, y, width, height, 0xffffff, 0);
  object.setOrigin(0.5, feet / height).setDepth(DEPTH.bodyWithoutSprite);
  scene.physics.add.existing(object, true);
  (object.body as Phaser.Physics.Arcade.StaticBody).enable = page?.collision === true;
  return object;
}

/** Recreates the followers. Defeated ones stay on the ground. */
export function createFollowers(scene: GameScene): void {
  const { world, bundle } = scene;
  const memberIds = activePartyActorIds(scene).filter((actorId) => actorId !== world.controlledActorId);
  const lying = new Map<string, PartyFollower>();
  for (const follower of world.partyFollowers) {
    const { actorId, fallen, object, shadow } = follower;
    if (fallen && memberIds.includes(actorId)) lying.set(actorId, follower);
    else removeFigure(world, object, shadow);
  }
  world.partyFollowers.length = 0;
  const { player } = world;
  if (!player) return;
  for (const actorId of memberIds) {
    const actor = scene.records.actors.get(actorId);
    if (!actor) continue;
    const before = lying.get(actorId);
    if (before) {
      world.partyFollowers.push(before);
      continue;
    }
    const texture = resolveSpriteTexture(scene, spriteOf(scene, actor), ENGINE_DEFAULT_ACTOR_KEY);
    const object = createEntitySprite(scene, bundle, texture, player.x, player.y, actor.spriteScale);
    object.body!.enable = false;
    const shadow = createShadow(scene, bundle, actor.shadowAssetId, object);
    world.animations?.play(object, setKeyOf(scene, actor) ?? texture, "idle", "south");
    object.setVisible(world.followersVisible);
    world.partyFollowers.push({
      actorId,
      object,
      direction: "south",
      ai: {
        nextDecisionAt:
          scene.time.now + FOLLOWER.firstDecisionMs + FOLLOWER.decisionStepMs * world.partyFollowers.length,
        decision: {
          ruleId: null,
          action: "follow",
          coolingDown: false,
          reason: "joined the party → follow",
        },
        nextAttackAt: 0,
        guarding: false,
      },
      ...(shadow && { shadow }),
    });
  }
  scene.followers.takePlaces();
}

import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import type { EntitySprite, GameWorld } from "../../core/game-world";
import { groundOfEvents } from "../events/ways/event-cells";
import { restingPlace } from "../followers/resting-place";
import { occupiedGround } from "../movement/action-motion";
import { isWall, type WalledMap } from "../movement/walls";
import { clampToBattleground } from "./battleground";
import type { HiddenEvent } from "./hidden-event";

/** The first enemy's offset from the player if no visible event has started the battle. */
const BESIDE_PLAYER: Readonly<Point> = { x: 56, y: -32 };
/** The offsets of the following enemies: downward, with every second one further to the side. */
const COLUMN = { stagger: 34, spacing: 32 } as const;

/**
 * Returns the starting positions for a battle on the map. The first enemy appears in place of the event that the
 * player touched, and the others next to it. A position in or behind a wall is moved to the nearest free ground, or
 * else to the first enemy.
 */
export function enemyPlaces(
  scene: Phaser.Scene,
  world: GameWorld,
  walls: WalledMap,
  met: HiddenEvent | undefined,
  count: number,
): Point[] {
  const player = world.player!;
  const seen = met && isSeen(scene, player, met) ? met.visual.object : undefined;
  const first = seen ?? { x: player.x + BESIDE_PLAYER.x, y: player.y + BESIDE_PLAYER.y };
  const obstacles = groundOfEvents(world).concat(occupiedGround(player) ?? []);
  const party = world.partyFollowers.map(({ object }) => object);
  const places: Point[] = [];
  for (let index = 0; index < count; index += 1) {
    const wish = clampToBattleground(scene, world, {
      x: first.x + (index % 2) * COLUMN.stagger,
      y: first.y + index * COLUMN.spacing,
    });
    const staysThere = seen && index === 0 && !isWall(walls, wish.x, wish.y);
    const ground = { walls, obstacles, player, followers: [...party, ...places], events: [] };
    places.push((staysThere ? wish : restingPlace(wish, ground)) ?? places[0] ?? wish);
  }
  return places;
}

/** Whether the event is visible once the camera returns to the player, even if a scene has moved the camera. */
function isSeen({ cameras }: Phaser.Scene, player: EntitySprite, { visual, visible }: HiddenEvent): boolean {
  const { object, assetId } = visual;
  const { main: camera } = cameras;
  const { x, y } = camera.getScroll(player.x, player.y);
  return (
    visible &&
    assetId !== undefined &&
    Math.abs(object.x - x - camera.width / 2) <= camera.displayWidth / 2 &&
    Math.abs(object.y - y - camera.height / 2) <= camera.displayHeight / 2
  );
}

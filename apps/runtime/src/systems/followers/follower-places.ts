import type { Point } from "@halvane/shared/model/identifiers";
import type { EntitySprite, PartyFollower } from "../../core/game-world";
import { insideEdge } from "../movement/world-edge";
import type { FollowerServices } from "./follower-system";
import { restingPlace } from "./resting-place";

const TRAIL = { aside: 18, asidePerRow: 12, behind: 26, behindPerRow: 16 } as const;
const RESTS_AFTER_MS = 250;
const STIRS_WITHIN_PIXELS = 8;
/** Beyond this distance, the player has left the starting position in an arena. */
const LEAVES_PLACE_BEYOND_PIXELS = 48;

/**
 * Finds the place of a follower that hasn't decided on an action: behind the player, near the resting player, or in
 * the arena's starting positions.
 */
export class FollowerPlaces {
  readonly #services: FollowerServices;
  /** The player's position, ignoring small steps, and since when. */
  readonly #rest = { x: 0, y: 0, since: 0 };

  constructor(services: FollowerServices) {
    this.#services = services;
  }

  /** Treats the player as resting from the start. */
  beginAtRest({ x, y }: EntitySprite): void {
    Object.assign(this.#rest, { x, y, since: Number.NEGATIVE_INFINITY });
  }

  /**
   * In an arena, followers keep their places until the player leaves the starting position. Then they follow, as on
   * the map.
   */
  leaveArenaStart(player: EntitySprite): void {
    const { world } = this.#services;
    const { arenaStart, partyFollowers } = world;
    if (!arenaStart) return;
    if (Math.hypot(player.x - arenaStart.x, player.y - arenaStart.y) <= LEAVES_PLACE_BEYOND_PIXELS) return;
    world.arenaStart = undefined;
    for (const follower of partyFollowers) follower.arenaAnchor = undefined;
  }

  find(follower: PartyFollower, index: number, player: EntitySprite): Readonly<Point> {
    if (this.#playerRests(player) && !this.#isGathered())
      follower.restingPlace ??= this.#restingPlace(follower, index, player);
    else follower.restingPlace = undefined;
    return follower.arenaAnchor ?? follower.restingPlace ?? this.#placeBehind(player, index);
  }

  #playerRests({ x, y }: EntitySprite): boolean {
    const { now } = this.#services.scene.time;
    const rest = this.#rest;
    if (Math.hypot(x - rest.x, y - rest.y) > STIRS_WITHIN_PIXELS) Object.assign(rest, { x, y, since: now });
    return now - rest.since >= RESTS_AFTER_MS;
  }

  /** Followers can walk through walls and water, but don't rest there. */
  #restingPlace(follower: PartyFollower, index: number, player: EntitySprite): Readonly<Point> | undefined {
    const { callbacks, world } = this.#services;
    const walls = callbacks.wallMap();
    if (!walls) return undefined;
    const wish = this.#placeBehind(player, index);
    const place = restingPlace(wish, {
      walls,
      obstacles: callbacks.motionObstacles(player),
      player,
      followers: world.partyFollowers.flatMap((other, place) =>
        other === follower ? [] : (other.restingPlace ?? this.#placeBehind(player, place)),
      ),
      events: world.eventVisuals.flatMap(({ object, pageIndex }) => (pageIndex < 0 ? [] : object)),
    });
    return place ?? wish;
  }

  #isGathered(): boolean {
    const { busy, followersGathered } = this.#services.world;
    return busy && followersGathered;
  }

  #placeBehind(player: EntitySprite, index: number): Point {
    if (this.#isGathered()) return { x: player.x, y: player.y };
    const { x, y } = this.#offsetBehind(index);
    return insideEdge(this.#services.scene, { x: player.x + x, y: player.y + y });
  }

  #offsetBehind(index: number): Point {
    const offset = this.#services.callbacks.formationOffsets()?.[index + 1];
    if (offset) {
      const { tileWidth, tileHeight } = this.#services.callbacks.currentMap();
      return { x: offset.x * tileWidth, y: offset.y * tileHeight };
    }
    const row = Math.floor(index / 2);
    const side = index % 2 === 0 ? -1 : 1;
    return {
      x: side * (TRAIL.aside + TRAIL.asidePerRow * row),
      y: TRAIL.behind + TRAIL.behindPerRow * row,
    };
  }
}

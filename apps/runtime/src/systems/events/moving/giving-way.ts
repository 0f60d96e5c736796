import type { Point } from "@halvane/shared/model/identifiers";
import {
  type EntitySprite,
  entryBody,
  type GameWorld,
  type RuntimeEventVisual,
} from "../../../core/game-world";
import { restsAgainst, walkingWay } from "../starting/event-reach";
import { walksAbout } from "../ways/event-cells";

const LONGEST_PUSH_MS = 300;

/**
 * Lets the player walk through a wandering character after pushing against it for a moment. Otherwise the character
 * could trap the player in a narrow passage.
 */
export class GivingWay {
  readonly #pushedMs = new WeakMap<RuntimeEventVisual, number>();

  update(world: GameWorld, deltaMs: number): void {
    const { player, eventVisuals } = world;
    if (!player) return;
    for (const visual of eventVisuals) {
      const pushedMs = this.#pushedMs.get(visual) ?? 0;
      const meets = walksAbout(world, visual) && restsAgainst(player, visual);
      if (meets && isAhead(player, visual.object)) this.#push(visual, pushedMs + deltaMs);
      else if (!meets && pushedMs > 0) this.#push(visual, 0);
    }
  }

  #push(visual: RuntimeEventVisual, pushedMs: number): void {
    this.#pushedMs.set(visual, pushedMs);
    entryBody(visual.object)!.checkCollision.none = pushedMs >= LONGEST_PUSH_MS;
  }
}

function isAhead(player: EntitySprite, { x, y }: Readonly<Point>): boolean {
  const way = walkingWay(player);
  return way.x * (x - player.x) + way.y * (y - player.y) > 0;
}

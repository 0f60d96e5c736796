import { visitCalledCommands } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EntitySprite } from "../../../core/game-world";
import type { EventSystemCallbacks } from "../event-system";
import { walkingWay } from "./event-reach";

type TripCallbacks = Pick<EventSystemCallbacks, "state" | "bundle" | "currentMap">;

interface Place extends Readonly<Point> {
  mapId: string;
}

/** In tiles: to what lies further away the player has walked himself. */
const NEAR = 2;
/** The cosine of the angle by which somebody has turned who wants to go elsewhere. */
const TURNED = 0.5;

/**
 * Two exits may lead to each other so that each lies right ahead of whoever arrives from the other: two doors in the
 * upper walls of their rooms. Who keeps on walking isn't led back again before he has chosen another way.
 */
export class RoundTrips {
  readonly #callbacks: TripCallbacks;
  /** From where events have led him on since he began to walk this way. */
  #left: Place[] = [];
  #way: Readonly<Point> = { x: 0, y: 0 };
  /** Unknown until he can walk again. */
  #arrivedAt: Place | undefined;
  /** An event has put him onto what lies here, and he hasn't been free to leave it. */
  #isPut = false;

  constructor(callbacks: TripCallbacks) {
    this.#callbacks = callbacks;
  }

  get #here(): Place {
    const { x, y } = this.#callbacks.state.playerPosition;
    return { mapId: this.#callbacks.currentMap().id, x, y };
  }

  /** In each frame in which he can walk, and has walked into nothing. */
  follow(player: EntitySprite): void {
    this.#isPut = false;
    if (this.#left.length === 0) return;
    this.#arrivedAt ??= this.#here;
    const { x, y } = walkingWay(player);
    const stands = x === 0 && y === 0;
    if (stands || this.#hasTurned(player) || !isNear(this.#here, this.#arrivedAt)) this.#left = [];
  }

  /** An event that he has walked into begins. */
  setOut(player: EntitySprite): void {
    const { x, y } = walkingWay(player);
    this.#way = { x, y };
    this.#left.push(this.#here);
    this.#arrivedAt = this.#here;
  }

  arrive(isPut: boolean): void {
    this.#arrivedAt = undefined;
    this.#isPut = isPut;
  }

  leadsBack(player: EntitySprite, commands: readonly EventCommand[]): boolean {
    if (this.#left.length === 0 || (!this.#isPut && this.#hasTurned(player))) return false;
    // A pit that throws him back by a step leads nowhere else.
    const targets = this.#targetsOf(commands).filter((target) => !isNear(target, this.#here));
    return targets.some((target) => this.#left.some((place) => isNear(target, place)));
  }

  #hasTurned(player: EntitySprite): boolean {
    const { x, y } = walkingWay(player);
    const lengths = Math.hypot(x, y) * Math.hypot(this.#way.x, this.#way.y);
    return x * this.#way.x + y * this.#way.y < TURNED * lengths;
  }

  #targetsOf(commands: readonly EventCommand[]): Place[] {
    const targets: Place[] = [];
    visitCalledCommands(commands, this.#callbacks.bundle.commonEvents, (command) => {
      if (command.type === "transferPlayer") {
        targets.push(command);
      } else if (command.type === "setEventLocation" || command.type === "jumpToPosition") {
        const { target, x, y } = command;
        if (target.kind === "player") targets.push({ mapId: this.#callbacks.currentMap().id, x, y });
      }
    });
    return targets;
  }
}

function isNear(place: Place, other: Place): boolean {
  return place.mapId === other.mapId && Math.hypot(place.x - other.x, place.y - other.y) < NEAR;
}

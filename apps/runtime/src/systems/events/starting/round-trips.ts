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

/** In tiles. Positions closer together than this count as the same place. */
const NEAR = 2;
/** The cosine of the angle that counts as a change of direction. */
const TURNED = 0.5;

/**
 * Prevents endless round trips between two exits that lead to each other, such as two doors in the upper walls of
 * their rooms: after arriving from one, the player walks straight into the other. Players who keep walking aren't
 * sent back until they change direction.
 */
export class RoundTrips {
  readonly #callbacks: TripCallbacks;
  /** The places from which events have moved the player since the last change of direction. */
  #left: Place[] = [];
  #way: Readonly<Point> = { x: 0, y: 0 };
  /** Undefined until the player can walk again. */
  #arrivedAt: Place | undefined;
  /** An event has moved the player here, and the player hasn't been able to leave yet. */
  #isPut = false;

  constructor(callbacks: TripCallbacks) {
    this.#callbacks = callbacks;
  }

  get #here(): Place {
    const { x, y } = this.#callbacks.state.playerPosition;
    return { mapId: this.#callbacks.currentMap().id, x, y };
  }

  /** Call this in each frame in which the player can walk and touches no event. */
  follow(player: EntitySprite): void {
    this.#isPut = false;
    if (this.#left.length === 0) return;
    this.#arrivedAt ??= this.#here;
    const { x, y } = walkingWay(player);
    const stands = x === 0 && y === 0;
    if (stands || this.#hasTurned(player) || !isNear(this.#here, this.#arrivedAt)) this.#left = [];
  }

  /** Call this when the player starts an event by touching it. */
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
    // Ignore targets close to the player, such as the edge of a pit that only throws the player back by a step.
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

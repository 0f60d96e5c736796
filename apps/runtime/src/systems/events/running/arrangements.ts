import type { EventCommand } from "@halvane/shared/model/commands";
import type { Visit } from "../../../core/game-world";

/** What these have done to the map, the screen and the music outlasts a load and a fight. */
const LASTING: ReadonlySet<EventCommand["type"]> = new Set<EventCommand["type"]>([
  "setMoveRoute",
  "setEventLocation",
  "jumpToPosition",
  "changeTransparency",
  "changePlayerFollowers",
  "changeMapTile",
  "changeParallax",
  "tintScreen",
  "setWeather",
  "setTimeOfDay",
  "showPicture",
  "movePicture",
  "erasePicture",
  "setCameraZoom",
  "lockCameraToRegion",
  "playBgm",
  "fadeBgm",
  "stopBgm",
  "resumeBgm",
  "playBgs",
  "fadeBgs",
]);

/**
 * The events that a map begins with play again when a visit goes on after a load or a fight. What they have arranged
 * in it once, they leave then: a guard who has been led to his post would walk on from there, and a bridge that the
 * player has lowered since would be up again.
 */
export class Arrangement {
  readonly eventId: string;
  /** Plays, perhaps for the first time, in a visit that has long begun. */
  readonly isLate: boolean;
  readonly #visit: Visit;
  readonly #before: ReadonlySet<string>;

  constructor(eventId: string, visit: Visit) {
    this.eventId = eventId;
    this.isLate = visit.hasBegun;
    this.#visit = visit;
    this.#before = new Set(visit.arranged);
  }

  /** Asked before each command is run. */
  isDone(command: EventCommand): boolean {
    const mark = `${this.eventId} ${fingerprint(JSON.stringify(command))}`;
    const isRepeated = this.#before.has(mark) || this.#before.has(ledByEarlyVersion(command, this.eventId));
    this.#visit.arranged.add(mark);
    // What happens for the first time may be meant to shut the player in.
    if (!isRepeated && !this.isLate) this.#visit.hadWayOut = false;
    return isRepeated && LASTING.has(command.type);
  }
}

/** Saves of early versions know only whom events have led, and nothing of how much was seen of the player. */
function ledByEarlyVersion(command: EventCommand, eventId: string): string {
  if (!("target" in command) || !("kind" in command.target)) return "";
  const { target, type } = command;
  if (target.kind === "player") return type === "changeTransparency" ? "" : target.kind;
  if (target.kind === "event") return target.eventId;
  return target.kind === "this-event" ? eventId : "";
}

function fingerprint(text: string): string {
  let hash = 0;
  for (let index = 0; index < text.length; index += 1) {
    hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0;
  }
  return (hash >>> 0).toString(36);
}

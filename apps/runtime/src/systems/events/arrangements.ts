import type { EventCommand } from "@halvane/shared/model/commands";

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
  /** By this visit's first events, this one included. */
  readonly #arranged: Set<string>;
  readonly #before: ReadonlySet<string>;

  constructor(eventId: string, arranged: Set<string>) {
    this.eventId = eventId;
    this.#arranged = arranged;
    this.#before = new Set(arranged);
  }

  /** Asked before each command is run. */
  isDone(command: EventCommand): boolean {
    if (!LASTING.has(command.type)) return false;
    const mark = `${this.eventId} ${fingerprint(JSON.stringify(command))}`;
    this.#arranged.add(mark);
    return this.#before.has(mark) || this.#before.has(ledByEarlyVersion(command, this.eventId));
  }
}

/** Saves of early versions know only whom events have led. */
function ledByEarlyVersion(command: EventCommand, eventId: string): string {
  if (!("target" in command) || !("kind" in command.target)) return "";
  if (command.target.kind === "event") return command.target.eventId;
  return command.target.kind === "this-event" ? eventId : "";
}

function fingerprint(text: string): string {
  let hash = 0;
  for (let index = 0; index < text.length; index += 1) {
    hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0;
  }
  return (hash >>> 0).toString(36);
}

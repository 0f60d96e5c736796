/*
 * Turns an object or person in a stamped room into a map event. stampEvent sets the position and
 * reach, and pagesFor chooses the pages by role. Objects that change when used get two pages: the
 * first has no conditions and ends by turning on self-switch A, and the second requires that
 * switch and has no commands.
 */
import type { EventCommand } from "../../../model/commands";
import type { EventPage, MapEvent } from "../../../model/map-events";
import type { GenreStampThing } from "../world-specs";
import { REACH, speechOf } from "./map-events";

type Role = GenreStampThing["role"];

/** The animations of an object before and after its use. Objects without `active` keep the first animation. */
const ROLE_ACTIONS: Readonly<Record<Role, { resting: string; active?: string }>> = {
  door: { resting: "closed", active: "opening" },
  container: { resting: "closed", active: "opening" },
  readable: { resting: "idle" },
  rest: { resting: "idle" },
  switch: { resting: "closed", active: "opening" },
  decor: { resting: "idle" },
  person: { resting: "idle" },
};

const IS_USED: EventPage["conditions"] = [{ type: "self-switch", key: "A", value: true }];
/** Turns on the self-switch of this event, or of another one in the room. */
const turnOn = (eventId?: string): EventCommand => ({
  type: "setSelfSwitch",
  key: "A",
  value: true,
  ...(eventId && { eventId }),
});

/**
 * The common defaults of a page, which callers change by spreading it first and adding their own
 * fields after it. A thing blocks unless it sets collision to false.
 */
export const basePage = (id: string, name: string, thing: GenreStampThing, action: string): EventPage => ({
  id,
  name,
  conditions: [],
  ...(thing.spriteAssetId && { spriteAssetId: thing.spriteAssetId }),
  animationAction: action,
  trigger: "interaction",
  priority: "same",
  collision: thing.collision ?? true,
  commands: [],
});

/** The pages for an object's role. Containers can be emptied once, beds always heal. */
export function pagesFor(eventId: string, thing: GenreStampThing): EventPage[] {
  const { resting, active } = ROLE_ACTIONS[thing.role];
  const restingAction = thing.action ?? resting;
  // A custom resting action doesn't change the active one: a door with only `action` set still
  // switches to "opening".
  const activeAction = thing.activeAction ?? active ?? restingAction;
  const speaker = thing.speaker ?? (thing.role === "person" ? thing.name : "");
  const speech = speechOf(speaker, thing);
  const first = (suffix: string, name: string, commands: EventCommand[]): EventPage => ({
    ...basePage(`${eventId}-${suffix}`, name, thing, restingAction),
    commands,
  });
  const used = (suffix: string, name: string): EventPage => ({
    ...basePage(`${eventId}-${suffix}`, name, thing, activeAction),
    conditions: structuredClone(IS_USED),
  });

  switch (thing.role) {
    case "door":
      return [
        first("shut", "Shut", [turnOn()]),
        { ...used("open", "Open"), priority: "below", collision: false },
      ];
    case "container": {
      const { gold = 0 } = thing;
      const pay: EventCommand[] = gold > 0 ? [{ type: "changeGold", operation: "add", amount: gold }] : [];
      // Turning on the switch leads to a page without commands, so the gold isn't paid a second
      // time.
      return [first("shut", "Closed", [...pay, ...speech, turnOn()]), used("open", "Opened")];
    }
    case "rest":
      return [first("rest", "Rest", [...speech, { type: "fullRecover", target: { kind: "party" } }])];
    case "switch": {
      // With `activates`, two switches are turned on: first that of the other event, then this
      // one's own. Without it, the object still changes to its thrown page.
      const target = thing.activates ? [turnOn(thing.activates)] : [];
      return [first("idle", "Ready", [...speech, ...target, turnOn()]), used("thrown", "Thrown")];
    }
    case "decor":
      return [first("page", "Page 1", [])];
    case "readable":
    case "person":
      return [first("page", "Page 1", speech)];
  }
}

export const stampEvent = (thing: GenreStampThing, eventId: string, x: number, y: number): MapEvent => ({
  id: eventId,
  name: thing.name,
  x,
  y,
  ...(thing.spriteAssetId && { spriteAssetId: thing.spriteAssetId }),
  facing: "down",
  movement: "stationary",
  interactionRange: thing.reach ?? REACH,
  pages: pagesFor(eventId, thing),
});

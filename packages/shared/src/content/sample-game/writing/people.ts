import type { EventCommand } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import { eventPage, mapEvent } from "../../event-builders";
import { ifInParty, says, turnOn } from "./commands";

const WATCH_LIGHT = "asset-object-torch";

/** Everybody who can join the hero, by name. */
export const FOLLOWERS = ["Lyra", "Orin", "Rosa", "Mateo", "Nadia"] as const;

export const actorIdOf = (name: string) => `actor-${name.toLowerCase()}`;

interface Recruit {
  key: string;
  name: string;
  facing?: MapEvent["facing"];
  /** The character's text when joining the party. */
  joins: string;
  /** The text of the light that replaces the character on the map. */
  looksBack: string;
}

/** A character who can join the party. A light then appears in the character's place. */
export function recruit(x: number, y: number, { key, name, facing, joins, looksBack }: Recruit): MapEvent {
  const recruited = `switch-${key}-recruited`;
  return mapEvent(
    `event-recruit-${key}`,
    `Recruit ${name}`,
    x,
    y,
    [
      eventPage(`page-recruit-${key}`, [
        says(name, joins, key),
        { type: "addActor", actorId: `actor-${key}` },
        turnOn(recruited),
      ]),
      {
        ...eventPage(`page-${key}-recruited`, [says(name, looksBack, key)], {
          name: "Joined",
          conditions: [{ type: "switch", switchId: recruited, value: true }],
          spriteAssetId: WATCH_LIGHT,
          animationAction: "lit",
          // Doesn't block, because the player is still standing next to it.
          collision: false,
        }),
        animationSetId: WATCH_LIGHT,
      },
    ],
    {
      spriteAssetId: `asset-sprite-${key}-idle`,
      animationSetId: key,
      animationAction: "idle",
      ...(facing && { facing }),
    },
  );
}

/** A villager with one text, who can also walk around. */
export function villager(
  id: string,
  name: string,
  x: number,
  y: number,
  sprite: string,
  text: string,
  { portrait, ...options }: Pick<Partial<MapEvent>, "facing" | "movement"> & { portrait?: string } = {},
): MapEvent {
  return mapEvent(`event-${id}`, name, x, y, [eventPage(`page-${id}`, [says(name, text, portrait)])], {
    spriteAssetId: `asset-sprite-${sprite}`,
    animationAction: "idle",
    ...options,
  });
}

type Remark = readonly [name: string, text: string];

/** Comments by the party members when the player enters a place for the first time. */
export function firstArrival(
  place: string,
  lines: Readonly<Record<string, Remark>> = {},
  finds: readonly EventCommand[] = [],
): MapEvent {
  const page = eventPage(
    `page-${place}-first-arrival`,
    [
      { type: "setSelfSwitch", key: "A", value: true },
      ...finds,
      ...Object.entries(lines).map(([key, [name, text]]) =>
        ifInParty(`actor-${key}`, [says(name, text, key)]),
      ),
    ],
    {
      trigger: "map-enter",
      collision: false,
      conditions: [{ type: "self-switch", key: "A", value: false }],
    },
  );
  return mapEvent(`event-${place}-first-arrival`, "First Arrival", 0, 0, [page]);
}

/**
 * Adds a thought of the hero for players who arrive without followers, in a place that is hard for one. The followers'
 * comments still wait for the first arrival with them.
 */
export function withThoughtAlone(arrival: MapEvent, thought: string): MapEvent {
  const page = eventPage(
    `${arrival.pages[0]!.id}-alone`,
    [{ type: "setSelfSwitch", key: "B", value: true }, says("Tobble", thought, "tobble")],
    {
      name: "Alone",
      trigger: "map-enter",
      collision: false,
      conditions: [
        { type: "self-switch", key: "B", value: false },
        ...FOLLOWERS.map((name) => ({
          type: "actor-in-party" as const,
          actorId: actorIdOf(name),
          inParty: false,
        })),
      ],
    },
  );
  return { ...arrival, pages: [...arrival.pages, page] };
}

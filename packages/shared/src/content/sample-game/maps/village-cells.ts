import type { ProjectBundle } from "../../../model/bundle";
import { ownValue } from "../../../model/own-value";

type Cell = readonly [x: number, y: number];

/** Cells of the village's people, doors and objects between its painted houses. */
export const VILLAGE_CELLS = {
  "event-home-door": [6, 10],
  "event-shop-door": [18, 7],
  "event-healer-door": [32, 13],
  "event-forge-door": [9, 24],
  "event-meeting-hall-door": [30, 25],
  "event-elder": [23, 13],
  "event-merchant": [18, 9],
  "event-healer": [30, 15],
  "event-village-save": [24, 17],
  "prop-village-banner": [20, 8],
  "prop-village-board": [15, 10],
  "prop-village-poster": [4, 11],
  "prop-village-aid": [35, 16],
  "prop-village-soup": [26, 24],
  "prop-village-dummy": [13, 22],
  "prop-village-barricade": [36, 12],
  "prop-village-workshop": [7, 25],
  "prop-village-memorial": [29, 19],
} as const satisfies Record<string, Cell>;

/** Cells in front of the doors, where the player arrives when leaving a house: old and new. */
const ARRIVALS: readonly (readonly [from: Cell, to: Cell])[] = [
  [
    [7, 8],
    [6, 11],
  ],
  [
    [19, 8],
    [18, 8],
  ],
  [
    [32, 8],
    [32, 14],
  ],
  [
    [8, 24],
    [9, 25],
  ],
  [
    [31, 24],
    [30, 26],
  ],
];

interface Transfer {
  type: "transferPlayer";
  mapId: string;
  x: number;
  y: number;
}

const isTransfer = (value: object): value is Transfer => "type" in value && value.type === "transferPlayer";

/** Searches all nested values, because pages, branches and choices contain lists of commands. */
function redirectArrivals(value: unknown): void {
  if (typeof value !== "object" || value === null) return;
  if (isTransfer(value) && value.mapId === "map-village") {
    const arrival = ARRIVALS.find(([[x, y]]) => value.x === x && value.y === y);
    if (arrival) [value.x, value.y] = arrival[1];
    return;
  }
  for (const inner of Object.values(value)) redirectArrivals(inner);
}

/** Moves the village's events to their cells between the painted houses. */
export function relocateVillageEvents(bundle: ProjectBundle): void {
  const village = bundle.maps.find(({ id }) => id === "map-village");
  if (!village) return;
  for (const event of village.events) {
    const cell = ownValue<Cell>(VILLAGE_CELLS, event.id);
    if (cell) [event.x, event.y] = cell;
  }
  for (const map of bundle.maps) redirectArrivals(map.events);
  redirectArrivals(bundle.commonEvents);
}

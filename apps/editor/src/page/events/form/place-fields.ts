import { mapIndex } from "@halvane/shared/maps/cells";
import { arrivalPlace, destinationOf } from "../arrival-place";
import { type CommandFormValues, type FormField, mainRecord, number, switchValue } from "./form-field";

const X = number("x", "Tile X");
const Y = number("y", "Tile Y");

/** A cell on the event's own map. A new command starts with the event's cell. */
export const CELL_FIELDS: readonly FormField[] = [
  { ...X, begin: (_values, _lists, { home }) => (home ? { x: home.event.x, y: home.event.y } : {}) },
  Y,
];

const MAP = mainRecord("mapId", "Map", "maps");

/**
 * The destination of a transfer. A new command starts with a map other than the event's own, if there is one. Choosing
 * a map also suggests a safe arrival cell.
 */
export const DESTINATION_FIELDS: readonly FormField[] = [
  {
    ...MAP,
    begin(_values, { maps }, { settings, home }) {
      const map = (home && destinationOf(home, maps)) ?? maps[0];
      return map ? { mapId: map.id, ...arrivalPlace(map, settings, home) } : {};
    },
    View({ set, ...props }) {
      const { values, lists, context } = props;
      const choose = ({ mapId }: Record<string, unknown>) => {
        const map = lists.maps.find(({ id }) => id === mapId);
        const previousMap = lists.maps.find(({ id }) => id === values.mapId);
        const previous = previousMap && { map: previousMap, x: Number(values.x), y: Number(values.y) };
        const place = map && arrivalPlace(map, context.settings, context.home, previous);
        set({ mapId, ...(place && switchPlace(values, map.id, place)) });
      };
      return MAP.View!({ ...props, set: choose });
    },
  },
  X,
  Y,
];

function switchPlace(values: CommandFormValues, mapId: string, place: { x: number; y: number }) {
  const x = switchValue(values, "x", `x on ${values.mapId}`, `x on ${mapId}`, place.x);
  const y = switchValue({ ...values, ...x }, "y", `y on ${values.mapId}`, `y on ${mapId}`, place.y);
  return { ...x, ...y };
}

const LAYER = mainRecord("layerId", "Layer", "mapLayers");

/** A tile on the event's own map. A new command starts with the tile that is already there. */
export const TILE_FIELDS: readonly FormField[] = [
  {
    ...LAYER,
    begin(values, lists, context) {
      const { home } = context;
      const [layer] = home?.map.layers ?? [];
      if (!home || !layer) return LAYER.begin!(values, lists, context);
      return { layerId: layer.id, tileId: layer.data[mapIndex(home.map, home.event.x, home.event.y)] ?? 0 };
    },
  },
  ...CELL_FIELDS,
  number("tileId", "Tile", { help: "The tile's number in the tileset. -1 clears the cell." }),
];

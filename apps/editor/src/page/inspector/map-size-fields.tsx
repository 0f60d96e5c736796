import { MAX_MAP_SIZE, MIN_MAP_SIZE, resizeMapOnGround } from "@halvane/shared/maps/resize-map";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { type FocusEvent, useRef } from "react";
import { NumberInput } from "../form/controls";
import { Field } from "../form/field";
import { reportLostEvents } from "../map/painting/report-lost-events";
import { useEditorStore } from "../store/editor-store";
import { replaceMap } from "../store/replace-map";

/** The state while the size fields have the keyboard focus. */
interface Visit {
  id: string;
  /** The map before resizing, and the latest result. */
  whole: GameMap;
  resized: GameMap;
}

/**
 * Width and height fields that resize the map with every keystroke. Each resize starts from the map as it was when
 * the fields got the focus: otherwise, typing "50" would first crop the map to 5 columns. Lengths below the minimum,
 * such as the "1" of an unfinished "18", keep the original length.
 */
export function MapSizeFields({ map, tileset }: { map: GameMap; tileset: Tileset | undefined }) {
  const fields = useRef<HTMLDivElement>(null);
  const visit = useRef<Visit | null>(null);

  function resize(side: "width" | "height", typed: string) {
    // If another edit has changed the map since the last resize, this starts from the edited map.
    const isOurs = visit.current?.resized === map;
    const { id, whole } = visit.current && isOurs ? visit.current : { id: createId("map-size"), whole: map };
    const length = Number(typed) >= MIN_MAP_SIZE ? Number(typed) : whole[side];
    const size = { width: map.width, height: map.height, [side]: length };
    const isSameSize = size.width === map.width && size.height === map.height;
    const resized = isSameSize ? map : resizeMapOnGround(whole, size.width, size.height, "top-left", tileset);
    visit.current = { id, whole, resized };
    if (isSameSize) return;
    useEditorStore
      .getState()
      .mutateBundle("Resize map", (bundle) => replaceMap(bundle, resized), `${id} ${side}`);
  }

  function leave({ target, relatedTarget }: FocusEvent<HTMLInputElement>, side: "width" | "height") {
    // When the whole window loses the focus, the field also gets `blur`, but stays the active element.
    if (target === document.activeElement) return;
    if (target.value && Number(target.value) < MIN_MAP_SIZE) {
      const message = `Maps are at least ${MIN_MAP_SIZE} × ${MIN_MAP_SIZE} cells, so the ${side} of ${map.name} is still ${map[side]}.`;
      useEditorStore.getState().addOutput("info", message);
    }
    if (fields.current?.contains(relatedTarget)) return;
    if (visit.current?.resized === map) reportLostEvents(visit.current.whole, map);
    visit.current = null;
  }

  return (
    <div className="form-grid" ref={fields}>
      {(["width", "height"] as const).map((side) => (
        <Field key={side} label={side === "width" ? "Width" : "Height"}>
          <NumberInput
            whole
            min={MIN_MAP_SIZE}
            max={MAX_MAP_SIZE}
            value={map[side]}
            onChange={({ target }) => resize(side, target.value)}
            onBlur={(event) => leave(event, side)}
          />
        </Field>
      ))}
    </div>
  );
}

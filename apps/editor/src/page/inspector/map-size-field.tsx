import { MAX_MAP_SIZE, MIN_MAP_SIZE, resizeMap } from "@halvane/shared/maps/resize-map";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { type ChangeEvent, useRef } from "react";
import { NumberInput } from "../form/controls";
import { Field } from "../form/field";
import { useEditorStore } from "../store/editor-store";
import { replaceMap } from "../store/replace-map";

interface MapSizeFieldProps {
  map: GameMap;
  side: "width" | "height";
  label: string;
}

/**
 * Resizes with every keystroke, but always from the map as it was when the field got the focus: typing 50
 * over 30 passes through 5 and must not cut what lies beyond it. Nor must an undo stop at the cut map.
 */
export function MapSizeField({ map, side, label }: MapSizeFieldProps) {
  const whole = useRef(map);
  const resized = useRef(map);
  const visit = useRef("");

  function resize({ target }: ChangeEvent<HTMLInputElement>) {
    // Another edit since then counts: go on from its result.
    if (resized.current !== map) whole.current = map;
    const size = { width: map.width, height: map.height, [side]: Number(target.value) };
    const next = resizeMap(whole.current, size.width, size.height);
    resized.current = next;
    useEditorStore.getState().mutateBundle("Resize map", (bundle) => replaceMap(bundle, next), visit.current);
  }

  return (
    <Field label={label}>
      <NumberInput
        min={MIN_MAP_SIZE}
        max={MAX_MAP_SIZE}
        value={map[side]}
        onFocus={() => {
          whole.current = map;
          resized.current = map;
          visit.current = createId("map-size");
        }}
        onChange={resize}
      />
    </Field>
  );
}

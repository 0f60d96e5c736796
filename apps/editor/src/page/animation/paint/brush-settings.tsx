import { Checkbox, ColorInput } from "../../form/controls";
import { Field } from "../../form/field";
import { NumberField } from "../../form/number-field";
import { SliderField } from "../../form/slider-field";
import { PAINT_ZOOM, usePaintSettings } from "./paint-settings";

export function BrushSettings() {
  const { color, tolerance, zoom, fillsShapes } = usePaintSettings();
  return (
    <div className="brush-settings">
      <Field inline label="Colour">
        <ColorInput
          data-action="paint-color"
          value={color}
          onPick={(picked) => usePaintSettings.setState({ color: picked })}
        />
      </Field>
      <SliderField
        inline
        label="Zoom"
        data-action="paint-zoom"
        {...PAINT_ZOOM}
        value={zoom}
        onChange={(zoom) => usePaintSettings.setState({ zoom })}
      />
      <NumberField
        inline
        label="Fill tolerance"
        data-action="paint-tolerance"
        asTyped
        min={0}
        max={1}
        step={0.05}
        value={tolerance}
        onChange={(typed) => usePaintSettings.setState({ tolerance: typed })}
      />
      <Checkbox
        label="Shapes filled"
        data-action="paint-filled"
        checked={fillsShapes}
        onChange={(fillsShapes) => usePaintSettings.setState({ fillsShapes })}
      />
    </div>
  );
}

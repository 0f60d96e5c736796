import { Checkbox, ColorInput, Slider } from "../../form/controls";
import { Field } from "../../form/field";
import { NumberField } from "../../form/number-field";
import { usePaintSettings } from "./paint-settings";

export function BrushSettings() {
  const { color, tolerance, zoom, fillsShapes } = usePaintSettings();
  return (
    <div className="brush-settings">
      <Field inline label="Color">
        <ColorInput
          data-action="paint-color"
          value={color}
          onPick={(picked) => usePaintSettings.setState({ color: picked })}
        />
      </Field>
      <Field inline label="Zoom">
        <Slider
          data-action="paint-zoom"
          min={2}
          max={16}
          step={1}
          value={zoom}
          onChange={({ target }) => usePaintSettings.setState({ zoom: Number(target.value) })}
        />
      </Field>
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
        onChange={({ target }) => usePaintSettings.setState({ fillsShapes: target.checked })}
      />
    </div>
  );
}
